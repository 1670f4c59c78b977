import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { testSettings } from '../test-settings';

/** A hosting page may bring a script that lets frames grow with their content. */
const hostingPage = window as { iFrameResize?: (options: object, frame: HTMLIFrameElement) => void };

@Component({
  selector: 'app-embed-page',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <main class="test-sheet">
      <button type="button" class="ui-btn ui-btn-secondary ui-btn-small" (click)="showSecond(frame)">
        SWITCH
      </button>
      <iframe
        #frame
        id="analytic-dashboard"
        title="Dashboard"
        class="min-h-dvh w-full border-0 bg-transparent"
        [src]="address()"
        (load)="resize(frame)"
      ></iframe>
    </main>
  `,
})
export class EmbedPageComponent {
  private readonly sanitizer = inject(DomSanitizer);
  private readonly dashboards = testSettings.dashboards.map((url) =>
    this.sanitizer.bypassSecurityTrustResourceUrl(url),
  );

  protected readonly address = signal(this.dashboards[0]);

  protected showSecond(frame: HTMLIFrameElement): void {
    console.log(frame);
    this.address.set(this.dashboards[1]);
  }

  protected resize(frame: HTMLIFrameElement): void {
    hostingPage.iFrameResize?.({}, frame);
  }
}
