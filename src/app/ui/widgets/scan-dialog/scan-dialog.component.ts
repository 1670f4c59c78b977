/*
 * Starts either scanner of the camera service and prints what it hands back as JSON. Both scans
 * report through the same callback, `show()`, which keeps the result for the view and its
 * `content` for the link button.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { CameraService, ScanResult } from '../../../device/camera.service';
import { ContainerService } from '../../../device/container.service';

/** A page for developers: tries the two scanners of a device and opens the scanned address. */
@Component({
  selector: 'app-scan-dialog',
  template: `
    <p>scan-dialog works!</p>
    <pre class="whitespace-pre-wrap">RES: {{ resultText() }}</pre>
    <div class="flex flex-wrap gap-2">
      <button type="button" class="ui-btn ui-btn-secondary" (click)="testLink()">Test Link</button>
      <button type="button" class="ui-btn ui-btn-secondary" (click)="scan1()">Scan1 (Kolvex)</button>
      <button type="button" class="ui-btn ui-btn-secondary" (click)="scan2()">Scan2 (Lib)</button>
    </div>
  `,
  host: { class: 'flex h-full flex-col gap-4 bg-surface p-4' },
})
export class ScanDialogComponent {
  /**
   * This value is on the screen until the first scan replaces it.
   */
  protected readonly result = signal<ScanResult>({ HELLO: 'WORLD' });
  /** The framework's pipe would join the first download. */
  protected readonly resultText = computed(() => JSON.stringify(this.result(), null, 2));
  /**
   * Undefined until a scan brings a content. The template does not read it, so it need not be a
   * signal.
   */
  protected content?: string;

  private readonly cameraService = inject(CameraService);
  private readonly containerService = inject(ContainerService);

  scan1(): void {
    this.cameraService.scan((result) => this.show(result));
  }

  scan2(): void {
    this.cameraService.startScan((result) => this.show(result));
  }

  /**
   * Does nothing as long as the last result had no content.
   */
  testLink(): void {
    if (this.content) this.containerService.openBrowser({ url: this.content });
  }

  /**
   * Sets both fields from the same result: one without `content` also clears the earlier address,
   * so the link button cannot open that of a former scan.
   */
  private show(result: ScanResult): void {
    this.result.set(result);
    this.content = result.content;
  }
}
