import { Component } from '@angular/core';
import { type FeaturedCategory, arrangeCategories } from '../../../../model/store/featured-categories';
import { screenParts } from '../../../../ui/widgets/screen-parts';
import { BaseOrderingWidget } from './base-ordering-widget';
import { ScrollRowComponent } from './scroll-row.component';

/** Short cuts into the menu. */
@Component({
  selector: 'app-home-category-select',
  imports: [ScrollRowComponent, screenParts],
  template: `
    @if (featuredCategories.length > 1) {
      <app-scroll-row class="mt-4" [arrows]="platformService.isDesktop()">
        @for (category of featuredCategories; track category.id) {
          <button
            type="button"
            class="flex w-32 flex-none flex-col items-center gap-2 text-center font-medium first:ml-auto last:mr-auto mobile:w-26"
            (throttleClick)="goToCategory(category)"
          >
            <span class="w-24 mobile:w-20">
              <app-img class="rounded-full" background="var(--sunken)" [content]="category" [pw]="200" />
            </span>
            <span class="line-clamp-2">{{ category | i18n: context.userLang }}</span>
          </button>
        }
      </app-scroll-row>
    }
  `,
})
export class HomeCategorySelectComponent extends BaseOrderingWidget {
  protected readonly featuredCategories = arrangeCategories(
    (this.context as { featuredCategories?: FeaturedCategory[] | null }).featuredCategories ?? [],
    this.settingManager.get('featuredCategoriesOrder'),
  );

  goToCategory({ id, backendId }: FeaturedCategory): void {
    this.startOrdering(() => this.deepLinkService.addPendingEnterCategory(id, backendId));
  }
}
