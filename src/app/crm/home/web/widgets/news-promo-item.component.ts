import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { AdRecord } from '../../../../ui/services/ad-rules';
import { screenParts } from '../../../../ui/widgets/screen-parts';

@Component({
  selector: 'app-news-promo-item',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block', '[class]': "isMobile() ? 'w-36' : 'w-48'" },
  template: `
    <app-img constrain="contain" background="var(--sunken)" [content]="data()" />
    <span class="block p-3">
      <span class="line-clamp-2 font-semibold wrap-break-word">{{ data() | i18n: language() }}</span>
      @if (data() | i18n: language() : 'subtitle'; as subtitle) {
        <span class="mt-0.5 line-clamp-2 text-xs text-ink-soft">{{ subtitle }}</span>
      }
    </span>
  `,
})
export class NewsPromoItemComponent {
  readonly data = input.required<AdRecord>();
  readonly language = input<string | null>();
  readonly isMobile = input(false);
}
