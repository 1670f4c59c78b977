import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import type { Category } from '../../../model/items/category';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';

/** A category's name and description on its picture. */
@Component({
  selector: 'app-category-banner',
  imports: [LocaleStringPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let lang = context.userLang;
    <div
      class="category-banner relative mb-[15px] h-60 max-h-[165px] bg-cover bg-center text-white"
      [style.background-image]="bannerUrl() && 'url(' + quoted(bannerUrl()) + ')'"
    >
      <div class="dim-bg absolute inset-0 bg-black/55"></div>
      <div class="cate-info absolute inset-0 center flex-col gap-2 p-4">
        <h2
          class="cat-banner-name line-clamp-2 text-[2rem]/[1.2] font-semibold tracking-widest mobile:text-[1.4rem]"
        >
          {{ cat() | i18n: lang }}
        </h2>
        @if (cat() | i18n: lang : 'desc'; as desc) {
          <p class="cat-banner-desc line-clamp-3 mobile:text-[0.8rem]">{{ desc }}</p>
        }
      </div>
    </div>
  `,
})
export class CategoryBannerComponent {
  readonly cat = input<Category | null>();
  /** The guest's language, so that the picture follows it. */
  readonly locale = input<string | null>();

  readonly bannerUrl = computed(() => {
    this.locale();
    const banner = this.cat()?.images?.['banner'] as Record<string, string | undefined> | undefined;
    return banner?.[`url_${this.context.userLang}`] ?? banner?.['url'] ?? '';
  });

  protected readonly context = inject(AppContext);
  protected readonly quoted = JSON.stringify;
}
