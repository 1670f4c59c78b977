import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ViewEncapsulation,
  afterNextRender,
  inject,
  signal,
} from '@angular/core';
import { DialogService } from '../../core/dialog/dialog.service';
import { inShell } from '../../core/platform/shell';
import { RoutingService } from '../../core/routing/routing.service';
import { CameraService } from '../../device/camera.service';
import { AnswerOnce } from '../../ui/behaviours/answer-once';
import { screenParts } from '../../ui/widgets/screen-parts';

interface ScannerInput {
  submitRegex?: RegExp | string;
  /** The opener explains a refused camera itself: it gets an answer without a result. */
  answersRefusal?: boolean;
}

/** Answers with the text of the first code that fits the opener's pattern. */
@Component({
  selector: 'app-qr-code-scanner',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  encapsulation: ViewEncapsulation.None,
  host: { class: 'ui-page', '[class.see-through]': 'isInShell' },
  template: `
    <app-sub-bar [back]="false" [title]="'directory.pages.qr-code-scanner.title' | translate" />
    <div class="relative center min-h-0 flex-1 overflow-hidden" [class.bg-black]="!isInShell">
      <div id="qr-code-reader" class="absolute inset-0 *:size-full *:object-cover"></div>
      <div class="relative size-62.5 rounded-lg border-2 border-white shadow-[0_0_0_100vmax_#0008]"></div>
      <p class="absolute inset-x-6 bottom-10 text-center text-base text-white">
        {{ 'directory.pages.qr-code-scanner.hint' | translate }}
      </p>
      @if (problem(); as problem) {
        <app-state
          class="absolute inset-0 bg-surface"
          kind="failed"
          [text]="problem | translate"
          (retried)="scan()"
        />
      }
    </div>
  `,
  styleUrl: '../../device/see-through.css',
})
export default class QrCodeScannerComponent {
  protected readonly isInShell = inShell();
  /** The key of the text that tells why nothing is scanned. */
  protected readonly problem = signal<string | null>(null);

  private readonly cameraService = inject(CameraService);
  private readonly dialogService = inject(DialogService);
  private readonly answer = new AnswerOnce();
  private readonly input = inject(RoutingService).getAuxInput<ScannerInput>() ?? {};

  constructor() {
    afterNextRender(() => this.scan());
    inject(DestroyRef).onDestroy(() => this.cameraService.stopScan());
  }

  protected scan(): void {
    this.problem.set(null);
    this.cameraService.startScan(
      ({ content }) => {
        if (content && content.search(this.input.submitRegex ?? '') >= 0)
          this.answer.give({ result: content });
        // The shell stops at every code.
        else if (this.isInShell) this.scan();
      },
      () => {
        if (this.input.answersRefusal) return this.answer.give({});
        this.problem.set('directory.pages.qr-code-scanner.no-camera-permission-msg');
        this.dialogService.showAlert(
          'directory.pages.qr-code-scanner.no-camera-permission',
          'directory.pages.qr-code-scanner.no-camera-permission-msg',
        );
      },
      () => this.problem.set('global.network-error'),
    );
  }
}
