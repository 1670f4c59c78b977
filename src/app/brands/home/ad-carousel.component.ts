import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, booleanAttribute, input, output } from '@angular/core';
import { ThrottleClickDirective } from '../../ui/behaviours/throttle-click.directive';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import type { AdRecord } from '../../ui/services/ad-rules';
import { BannerCarouselComponent } from '../../ui/widgets/lists/banner-carousel.component';
import { ImgComponent } from '../../ui/widgets/pictures/img.component';

/** The banner pictures of ads: nothing, one picture, or a carousel. */
@Component({
  selector: 'app-ad-carousel',
  imports: [
    BannerCarouselComponent,
    ImgComponent,
    LocaleStringPipe,
    NgTemplateOutlet,
    ThrottleClickDirective,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block', '[hidden]': '!ads().length' },
  template: `
    @if (ads().length > 1) {
      @defer (on immediate) {
        <app-banner-carousel
          [class.dots-below]="dots() === 'below'"
          [banners]="ads()"
          [slide]="slide"
          [arrows]="arrows()"
          [dots]="!!dots()"
          [perViewFrom]="perViewFrom()"
        />
      } @placeholder {
        <div [class.pb-6]="dots() === 'below'" [class]="perViewFrom() ? placeholderWidth() : ''">
          <ng-container *ngTemplateOutlet="slide; context: { $implicit: ads()[0] }" />
        </div>
      }
    } @else if (ads().length) {
      <ng-container *ngTemplateOutlet="slide; context: { $implicit: ads()[0] }" />
    }

    <ng-template #slide let-ad>
      <div class="relative">
        <app-img
          class="rounded-md"
          imgName="banner"
          constrain="contain"
          background="var(--sunken)"
          [content]="ad"
          [ratio]="ratio()"
          [pw]="pw()"
          [locale]="locale()"
          [alt]="tappable() ? '' : (ad | i18n: locale())"
        />
        @if (tappable()) {
          <button
            type="button"
            class="absolute inset-0 rounded-md -outline-offset-2"
            [attr.aria-label]="ad | i18n: locale()"
            (throttleClick)="picked.emit(ad)"
          ></button>
        }
      </div>
    </ng-template>
  `,
})
export class AdCarouselComponent {
  readonly ads = input.required<readonly AdRecord[]>();
  readonly locale = input<string>();
  /** Width over height. */
  readonly ratio = input(2);
  /** Pixels of width to ask for. */
  readonly pw = input(1000);
  readonly arrows = input(false, { transform: booleanAttribute });
  readonly dots = input<'inside' | 'below' | null>(null);
  /** Slides in view, by the width of the screen from which it holds. */
  readonly perViewFrom = input<Record<number, number>>();
  /** Classes that make the first picture as wide as its slide will be. */
  readonly placeholderWidth = input('');
  readonly tappable = input(false, { transform: booleanAttribute });

  readonly picked = output<AdRecord>();
}
