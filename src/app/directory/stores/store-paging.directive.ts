import { Directive, ElementRef, afterRenderEffect, inject, input, untracked } from '@angular/core';
import { NearEndDirective } from '../../ui/behaviours/near-end.directive';
import { scrollerOf } from '../../ui/behaviours/scroller';
import type { StoreSearch } from './store-search';

/** So many cards are longer than any screen. */
const SURELY_SCROLLS = 40;

/** On what scrolls around the stores of a search: asks for further pages, and shows a new search from its top. */
@Directive({ selector: '[appStorePaging]', hostDirectives: [NearEndDirective] })
export class StorePagingDirective {
  readonly appStorePaging = input.required<StoreSearch>();

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    inject(NearEndDirective).appNearEnd.subscribe(() => this.appStorePaging().onScroll());

    afterRenderEffect(() => {
      if (this.appStorePaging().round() > 1) scrollerOf(host).scrollTop = 0;
    });

    // On a screen that is taller than the list, nobody could scroll for more.
    afterRenderEffect(() => {
      const search = this.appStorePaging();
      const count = search.stores()?.length ?? 0;
      if (!count || count >= SURELY_SCROLLS || search.wasPageShort) return;
      const { scrollHeight, clientHeight } = scrollerOf(host);
      if (host.clientHeight && scrollHeight <= clientHeight) untracked(() => search.onScroll());
    });
  }
}
