import { ChangeDetectionStrategy, Component, computed, effect, input, output, signal } from '@angular/core';
import { screenParts } from '../../../../ui/widgets/screen-parts';
import { BlockPictures, followWideScreen } from '../splash-pictures';

/** A large button on or beside the brand's picture. */
@Component({
  selector: 'app-order-block',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    class: 'order-now flex items-center overflow-hidden rounded-lg bg-primary-50 bg-size-[100%_100%]',
    '[class.full-image]': 'pictures()?.full',
    '[style.background-image]': 'background()',
  },
  template: `
    <div
      class="order-now-img w-1/2 min-w-0 mobile:w-2/5"
      [class.no-visible]="pictures()?.full"
      [class.invisible]="!pictures()?.side"
      [class.hidden]="pictures() && !pictures()?.full && !pictures()?.side"
    >
      <app-img constrain="contain" [src]="pictures()?.side" [ratio]="isDesktop() ? 2.5 : 4 / 3" />
    </div>
    <div class="center min-w-min flex-1 p-3">
      <button
        type="button"
        class="btn-order-now ui-btn min-h-14 w-full max-w-72 px-2 text-lg mobile:text-base"
        [class]="secondary() ? 'ui-btn-secondary' : 'ui-btn-primary'"
        [class.ui-btn-muted]="!ready()"
        [attr.aria-disabled]="!ready()"
        (throttleClick)="ordered.emit()"
      >
        {{ text() | translate }}
      </button>
    </div>
  `,
})
export class OrderBlockComponent {
  /** How the names of the brand's full pictures begin. */
  readonly picture = input.required<string>();
  /** Text key of the button once the page has loaded. */
  readonly label = input.required<string>();
  readonly ready = input(true);
  readonly failed = input<boolean>();
  readonly secondary = input(false);
  readonly ordered = output();

  protected readonly isDesktop = followWideScreen();
  /** Nothing until it is known, so that one picture doesn't flash up before the other. */
  protected readonly pictures = signal<{ full?: string; side?: string } | undefined>(undefined);
  protected readonly background = computed(() => this.pictures()?.full && `url("${this.pictures()?.full}")`);
  protected readonly text = computed(() => {
    if (!this.ready()) return 'home.brand-page.loading-menu';
    return this.failed() ? 'home.brand-page.retry-loading' : this.label();
  });

  private readonly ofBrand = new BlockPictures();

  constructor() {
    effect(() => void this.findPictures(this.picture(), this.isDesktop()));
  }

  private async findPictures(name: string, isWide: boolean): Promise<void> {
    const found = await this.ofBrand.find(name, isWide);
    if (isWide === this.isDesktop()) this.pictures.set(found);
  }
}
