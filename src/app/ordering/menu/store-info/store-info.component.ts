import { ChangeDetectionStrategy, Component, OnInit, input } from '@angular/core';
import { BaseOrderComponent } from '../../../engine/flow/base-order-component';
import type { Store } from '../../../model/store/store';
import { SafeHtmlPipe } from '../../../ui/formatters/safe-html.pipe';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';

/** A text that a brand has published, in markup. */
export interface Article {
  title?: string;
  body?: string;
}

/** What the brand says about a restaurant. */
@Component({
  selector: 'app-store-info',
  imports: [ImgComponent, SafeHtmlPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block min-h-full bg-surface' },
  template: `
    @if (restaurantInfo()?.length) {
      <article class="mx-auto max-w-panel p-8 mobile:p-4">
        <h2
          class="mb-6 text-[2rem]/tight font-[300] text-[#a18d59] contain-content"
          [innerHTML]="title | safeHtml"
        ></h2>
        <div class="prose max-w-none" [innerHTML]="aboutUs | safeHtml"></div>
      </article>
    } @else {
      <div class="center min-h-100 flex-col gap-6 p-8">
        <app-img
          class="w-3/5 max-w-80"
          src="assets/images/no-restaurant-info.svg"
          [ratio]="1.3"
          constrain="contain"
        />
        <p class="text-base font-semibold text-primary-ink uppercase">No Restaurant Information Available</p>
      </div>
    }
  `,
})
export class StoreInfoComponent extends BaseOrderComponent implements OnInit {
  /** Without effect. */
  readonly store = input<Store | null>();
  readonly restaurantInfo = input<Article[] | null>();

  title?: string;
  aboutUs?: string;

  ngOnInit(): void {
    const article = this.restaurantInfo()?.[0];
    this.title = article?.title;
    this.aboutUs = article?.body;
  }
}
