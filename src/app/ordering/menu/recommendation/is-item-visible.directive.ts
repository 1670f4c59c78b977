import { AfterViewInit, Directive, ElementRef, Injectable, NgZone, OnDestroy, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import { AnalyticsService } from '../../../device/analytics/analytics.service';

/** Every step of 5 percent. */
const threshold = Array.from({ length: 21 }, (_, step) => step / 20);

/** Tells analytics of the items that a guest has seen. One observer serves the cards of all sections. */
@Injectable({ providedIn: 'root' })
export class ItemViews {
  private readonly orderContext = inject(OrderContext);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly zone = inject(NgZone);
  /** The places that a card has reported. */
  private readonly reported = new WeakMap<Element, Set<string>>();
  private observer?: IntersectionObserver;

  observe(card: Element): void {
    this.zone.runOutsideAngular(() => {
      this.observer ??= new IntersectionObserver(
        (entries) => entries.forEach((entry) => this.report(entry)),
        {
          threshold,
        },
      );
      this.observer.observe(card);
    });
  }

  unobserve(card: Element): void {
    this.observer?.unobserve(card);
  }

  private report({ target, intersectionRatio }: IntersectionObserverEntry): void {
    const places = this.reported.get(target) ?? new Set();
    if (intersectionRatio <= 0.5 || places.has(target.id)) return;
    const category = this.orderContext.availableCategories?.[Number(target.getAttribute('data-cat-id'))];
    const group = category?.groups?.[0];
    const item = group?.parentItems?.[Number(target.id)];
    if (!item) return;
    this.reported.set(target, places.add(target.id));
    this.analyticsService.trackViewItem(item, category, group);
  }
}

/**
 * On the card of an item. Its id is the item's place in `parentItems`, its `data-cat-id` the category's place in
 * `availableCategories`.
 */
@Directive({ selector: '[isItemVisible]' })
export class IsItemVisibleDirective implements AfterViewInit, OnDestroy {
  private readonly card = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly views = inject(ItemViews);

  ngAfterViewInit(): void {
    this.views.observe(this.card);
  }

  ngOnDestroy(): void {
    this.views.unobserve(this.card);
  }
}
