import { Component, DestroyRef, type OnInit, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize } from 'rxjs';
import { OrderContext } from '../../core/context/order-context';
import { EwalletService } from '../../core/member/ewallet.service';
import type { CheckoutPageHandleParams, PostedAnswer } from '../../model/order/payment';
import type { PlacedOrder } from '../../model/order/placed-order';
import {
  type PendingParams,
  PendingPaymentComponent,
} from '../../ordering/tracking/pending/pending-payment.component';
import type { CalculatedAmounts } from '../../payment/framework/base/host-contract';
import { PaymentMethodHostDirective } from '../../payment/framework/base/payment-method-host.directive';
import type { PaymentDescriptor } from '../../payment/framework/methods/payment-descriptor';
import { PaymentSelectorComponent } from '../../payment/framework/methods/payment-selector.component';
import { screenParts } from '../../ui/widgets/screen-parts';
import { CrmCheckout } from '../payment/crm-checkout';
import { AuthGuardService } from '../shell/auth-guard.service';
import { BaseCrmPage } from '../shell/base-crm-page';
import { TitleBarComponent } from '../shell/title-bar.component';
import { type TopUpItem, createTopUpBody, insertAdditionalDetails } from './top-up-order';
import { TopUpWays } from './top-up-ways';
import { WalletAmountComponent } from './wallet-amount.component';

/** Pays for the chosen top-up. */
@Component({
  selector: 'app-ewallet-checkout-page',
  imports: [
    PaymentMethodHostDirective,
    PaymentSelectorComponent,
    PendingPaymentComponent,
    TitleBarComponent,
    WalletAmountComponent,
    screenParts,
  ],
  host: { class: 'ui-page bg-page' },
  templateUrl: './ewallet-checkout-page.component.html',
  styleUrl: '../payment/apple-pay-button.css',
})
export default class EwalletCheckoutPageComponent extends BaseCrmPage implements OnInit {
  /** Never from the address: a link must not choose the amount. */
  protected readonly topUpItem = this.navParams.input?.['topUpItem'] as TopUpItem | undefined;
  protected ewalletOrder?: CalculatedAmounts;
  protected paymentMethodsExpanded = true;
  /** The order is posted, and is paid by a code or a transfer. */
  protected pending?: { answer: PostedAnswer; params: PendingParams };

  private readonly guard = inject(AuthGuardService);
  private readonly orderContext = inject(OrderContext);
  private readonly ewalletService = inject(EwalletService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly ways = new TopUpWays();
  private readonly paymentHost = viewChild(PaymentMethodHostDirective);
  private readonly successUrl: string | undefined = this.navParams.get('successUrl');
  private isCalculating = false;

  protected readonly checkout = new CrmCheckout({
    place: () => this.paymentHost()?.viewContainerRef,
    hooks: () => ({ isEwalletCheckoutPage: true, ewalletOrder: this.ewalletOrder }),
    bought: () => this.purchase(),
    orderWith: (charge, contact) =>
      insertAdditionalDetails(
        { ...this.purchase(), grandTotal: this.ewalletOrder?.grandTotal, charge },
        contact,
      ),
    successUrl: this.successUrl,
    paid: (order) => this.goTopUpStatusPage(order),
    follow: (record) => this.followUnpaid(record),
  });

  override ngOnInit(): void {
    super.ngOnInit();
    if (!this.topUpItem) return this.ways.chooseAmount();
    this.ewalletService.setEwalletTopUpItem(this.topUpItem);
    void this.checkout.start().then(() => this.caculateEwalletDiscount());
  }

  protected paymentMethodSelected(method: PaymentDescriptor): void {
    if (this.ewalletOrder) this.checkout.paymentMethodSelected(method);
    else this.caculateEwalletDiscount(method);
  }

  /** The member pays only a total that they have seen. */
  protected topUpClick(): void {
    if (this.ewalletOrder) this.checkout.payClicked();
    else this.caculateEwalletDiscount();
  }

  protected offerOtherWays(): void {
    this.pending = undefined;
    this.showAlert('', 'pay.components.mpgs.credit-card-alert.payment-cancelled');
  }

  protected isShowGooglePayDiv(): boolean {
    const { gateway, method } = this.checkout.slot.component()?.paymentConfig ?? {};
    return method === 'google' && (gateway === 'mpgs' || gateway === 'omise');
  }

  private caculateEwalletDiscount(method?: PaymentDescriptor): void {
    if (!this.checkout.supportedConfigs() || this.isCalculating || this.destroyRef.destroyed) return;
    this.isCalculating = true;
    this.superloading(true);
    this.dataService
      .postWithBody<CalculatedAmounts | null>('/api/v1/menu/order.json?calculate=true', this.purchase())
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => {
          this.isCalculating = false;
          this.superloading(false);
        }),
      )
      .subscribe({
        next: (order) => {
          if (!order) return void this.showAlert('', 'global.network-error');
          this.ewalletOrder = { ...this.purchase(), ...order };
          this.checkout.paymentMethodSelected(method);
          this.checkout.chooseFirst();
          this.checkout.lookAgain();
        },
        error: (error: unknown) => this.checkout.asksForLogin(error) || this.showError(error),
      });
  }

  private purchase() {
    const { ewalletService } = this;
    return createTopUpBody(
      ewalletService.getTopUpPoints(),
      ewalletService.getEcreditRatio(),
      this.context.brand?.id,
    );
  }

  private followUnpaid({ order, params, isShowQrcodePage, isXenditDetail }: CheckoutPageHandleParams): void {
    if (!isShowQrcodePage && !isXenditDetail) {
      this.ewalletService.updateMember();
      this.checkout.askWhetherPaid();
      this.showToast('byod.pages.order-detail-page.in-progress', 5000);
      return this.ways.leave();
    }
    // Shown here: the ordering's page for it would close the food checkout beneath, and empty the cart.
    const answer = { ...this.orderContext.responsePostedOrderJson, data: order };
    this.pending = { answer, params: { ...params, isXenditDetail } };
    this.destroyRef.onDestroy(() => {
      this.orderContext.clearResponsePostedOrderJson();
      // The money may have arrived just before the member left.
      if (!order.paid) this.ewalletService.updateMember();
    });
  }

  private goTopUpStatusPage(ewalletTopUpOrder: PlacedOrder): void {
    const isMember = this.context.isMember();
    if (isMember && (!this.destroyRef.destroyed || this.successUrl))
      return this.routingService.goEwalletTopUpStatusPage({ ewalletTopUpOrder, topUpItem: this.topUpItem });
    // The member has gone elsewhere meanwhile, or has logged out in another tab, and must not pay again.
    if (!isMember) this.guard.closePages();
    this.showToast('crm.ewallet.ewallet-top-up-status-page.top-uo-success', 5000);
  }
}
