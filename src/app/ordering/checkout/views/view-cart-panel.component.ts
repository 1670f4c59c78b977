import { Component, ElementRef, inject, viewChild } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { Benefits } from '../calculation/benefits';
import { CartCheckoutComponent } from '../panels/cart-checkout.component';
import { CheckoutScroll } from '../state/checkout-scroll';
import { CheckoutState } from '../state/checkout-state';

/** Folds the order's summary away, so that a phone can show it once more right above the button. */
@Component({
  selector: 'app-view-cart-panel',
  imports: [CartCheckoutComponent, screenParts],
  host: { class: 'block' },
  template: `
    <div class="ui-card">
      <button type="button" class="ui-row font-semibold" [attr.aria-expanded]="expanded" (click)="toggle()">
        <span class="ui-row-text">
          {{
            (state.mode === 'byod'
              ? 'byod.pages.checkout-page.hide-cart'
              : 'byod.pages.checkout-page.view-cart'
            ) | translate
          }}
        </span>
        <app-icon
          class="transition-transform"
          source="mat"
          name="expand_more"
          [class.rotate-180]="expanded"
        />
      </button>
    </div>
    <div
      #body
      class="-mx-edge grid transition-[grid-template-rows,visibility] duration-200"
      [class]="expanded ? 'grid-rows-[1fr]' : 'invisible grid-rows-[0fr]'"
      (transitionend)="$event.target === body && expanded && scroll.scrollToBottom()"
    >
      <div class="overflow-hidden px-edge">
        @if (wasOpened) {
          <app-cart-checkout
            class="pb-1"
            [selectedConfig]="state.selectedConfig"
            [displayOrder]="state.displayOrder"
            (addCartTips)="benefits.addingTips($event)"
          />
        }
      </div>
    </div>
  `,
})
export class ViewCartPanelComponent {
  protected readonly state = inject(CheckoutState);
  protected readonly scroll = inject(CheckoutScroll);
  protected readonly benefits = inject(Benefits);
  protected expanded = this.state.mode === 'byod' || this.state.expandViewCart;
  /** A long order is not drawn a second time for nothing. */
  protected wasOpened = this.expanded;
  private readonly body = viewChild<ElementRef<Element>>('body');

  constructor() {
    this.scroll.openCartPanel = () => (this.expanded ? this.body()?.nativeElement : null);
  }

  protected toggle(): void {
    this.expanded = !this.expanded;
    this.wasOpened = true;
  }
}
