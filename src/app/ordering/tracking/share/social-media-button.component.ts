import { Clipboard } from '@angular/cdk/clipboard';
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { type ShareName, type ShareTarget, shareTargets } from './share-targets';
import { copyText } from './take-along';

const TOLD_FOR = 2000;

/** Hands a link to one service. */
@Component({
  selector: 'app-social-media-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let icon = outcome() === 'copied' ? 'check' : target().icon;
    <button
      type="button"
      class="flex w-full flex-col items-center gap-2 rounded-md py-1 -outline-offset-2"
      (click)="share()"
    >
      <span
        class="center size-12 rounded-full text-xl font-semibold text-white"
        aria-hidden="true"
        [style.background]="target().colour"
      >
        @if (icon) {
          <app-icon source="mat" size="26" [name]="icon" />
        } @else if (target().letters) {
          {{ target().letters }}
        } @else {
          <svg class="size-6 fill-current"><use [attr.href]="'assets/icons/share.svg#' + type()" /></svg>
        }
      </span>
      <span class="text-xs font-semibold" aria-live="polite" [class.sr-only]="!showText()">{{
        label() | translate
      }}</span>
    </button>
  `,
})
export class SocialMediaButtonComponent {
  readonly url = input.required<string>();
  readonly type = input.required<ShareName>();
  readonly showText = input(true);

  protected readonly target = computed<ShareTarget>(() => shareTargets[this.type()]);
  protected readonly outcome = signal<'copied' | 'refused' | null>(null);
  protected readonly label = computed(() => {
    if (!this.outcome()) return this.target().label;
    return this.outcome() === 'copied' ? 'global.copy-successful' : 'global.copy-failed';
  });

  private readonly clipboard = inject(Clipboard);
  private isCopying = false;

  protected share(): void {
    const { address } = this.target();
    if (!address) return void this.copy();
    // A window that is opened for another app would stay behind empty.
    const target = address.startsWith('https:') ? '_blank' : '_self';
    window.open(address + encodeURIComponent(this.url()), target, 'noopener');
  }

  private async copy(): Promise<void> {
    if (this.isCopying) return;
    this.isCopying = true;
    this.outcome.set((await copyText(this.url(), this.clipboard)) ? 'copied' : 'refused');
    setTimeout(() => {
      this.isCopying = false;
      this.outcome.set(null);
    }, TOLD_FOR);
  }
}
