import { Component, computed, inject, input } from '@angular/core';
import { PlatformService } from '../../../../core/platform/platform.service';
import type { AdRecord } from '../../../../ui/services/ad-rules';
import type { Id } from '../base-home-component';
import { BestSellerComponent, NewsComponent, PromosComponent } from './ad-rows';
import { HomeCategorySelectComponent } from './home-category-select.component';

const firstFive = (ads: AdRecord[]) => ads.slice(0, 5);

/** What a brand or a store features below its splash. Its content stands after the categories. */
@Component({
  selector: 'app-feature-column',
  imports: [BestSellerComponent, HomeCategorySelectComponent, NewsComponent, PromosComponent],
  host: { class: 'block' },
  template: `
    @let isMobile = platformService.isMobile();
    <app-home-category-select [mode]="mode()" [storeId]="storeId()" />
    <ng-content />
    @for (row of rows(); track row) {
      @if (row === 'news' && news().length) {
        <app-news [newsData]="news()" [isMobile]="isMobile" [mode]="mode()" [storeId]="storeId()" />
      } @else if (row === 'best' && bestSellers().length) {
        <app-best-seller
          [bestSellerData]="bestSellers()"
          [isMobile]="isMobile"
          [mode]="mode()"
          [storeId]="storeId()"
        />
      }
    }
    @if (promos().length) {
      <app-promos [promoData]="promos()" [isMobile]="isMobile" [mode]="mode()" [storeId]="storeId()" />
    }
  `,
})
export class FeatureColumnComponent {
  readonly news = input.required({ transform: firstFive });
  readonly bestSellers = input.required({ transform: firstFive });
  readonly promos = input.required({ transform: firstFive });
  readonly mode = input<string | null>();
  readonly storeId = input<Id | null>();
  readonly bestSellersFirst = input(false);

  protected readonly platformService = inject(PlatformService);
  protected readonly rows = computed(() => (this.bestSellersFirst() ? ['best', 'news'] : ['news', 'best']));
}
