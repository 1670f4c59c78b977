import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SettingManager } from '../../../core/config/setting-manager';
import { BrowserService } from '../../../core/platform/browser.service';
import { FooterDirectoryComponent } from '../../../ui/widgets/footer/footer-directory.component';
import { SylvoMemberComponent } from '../../checkout-extras/sylvo/sylvo-member.component';
import { Benefits } from '../calculation/benefits';
import { CartEdit } from '../edits/cart-edit';
import { CartCheckoutComponent } from '../panels/cart-checkout.component';
import { CheckoutCartItemsComponent } from '../panels/checkout-cart-items.component';
import { CheckoutState } from '../state/checkout-state';
import { ActionBarComponent, type BarKind } from './action-bar.component';
import { DetailsBlockComponent } from './details-block.component';
import { PaymentSectionComponent } from './payment-section.component';
import { PaymentStepComponent } from './payment-step.component';
import { ViewCartPanelComponent } from './view-cart-panel.component';

/** The checkout of a cart: its sections, which scroll, and what stays in view below them. */
@Component({
  selector: 'app-normal-flow',
  imports: [
    ActionBarComponent,
    CartCheckoutComponent,
    CheckoutCartItemsComponent,
    DetailsBlockComponent,
    FooterDirectoryComponent,
    PaymentSectionComponent,
    PaymentStepComponent,
    SylvoMemberComponent,
    TranslatePipe,
    ViewCartPanelComponent,
  ],
  // Where the document scrolls, it is as long as the form or the open layer.
  host: { class: 'block h-full desktop:grid desktop:*:[grid-area:1/1]' },
  templateUrl: './normal-flow.component.html',
})
export class NormalFlowComponent {
  readonly isChoosingPayment = input.required<boolean>();

  protected readonly state = inject(CheckoutState);
  protected readonly benefits = inject(Benefits);
  protected readonly cartEdit = inject(CartEdit);
  protected readonly settingManager = inject(SettingManager);
  protected readonly isIOS = inject(BrowserService).isIos();
  /** On a turned tablet the bar stays the same: a wallet has put its button into it. */
  protected readonly hasOpenedWide = this.state.isDesktop;

  protected isBarPinned(): boolean {
    return this.hasOpenedWide || !!this.settingManager.get('isPlaceOrderSticky', false);
  }

  protected barKind(): BarKind | null {
    const { mode, orderContext } = this.state;
    if (mode === 'byod') return 'table';
    if (mode === 'preorder') return orderContext.store?.location ? 'save' : null;
    return this.isBarPinned() ? 'pinnedOrder' : 'order';
  }
}
