/*
 * Pays through Adyen's drop-in, which runs in a dialog while this component talks to the host and
 * the backend. On init the return addresses and the channel go into `paymentConfig` and the SDK
 * starts to load; `startPayment` waits for the load, then hands the config and the post callback
 * to the dialog. The backend's answer comes back to `paymentUniqueHandle`, which passes its action
 * to the drop-in through `AdyenService`, or shows the order when there is none. Inside Alipay's
 * container, an Alipay redirect is paid by the container instead.
 */
import { Component, type OnInit, inject } from '@angular/core';
import { gateways } from '../../../core/config/gateways';
import { isOpenable } from '../../../core/platform/outside-links';
import { navigationEnd } from '../../../core/routing/navigation-end';
import type { PostedAnswer } from '../../../model/order/payment';
import { BasePaymentComponent } from '../../framework/base/base-payment.component';
import type { PaymentStarted } from '../../framework/base/host-contract';
import { LeaveApp } from '../../framework/base/leave-app';
import { loadOutsideGlobal, loadOutsideScript, loadOutsideStyles } from '../../framework/base/outside-script';
import { returnAddresses } from '../../framework/base/return-addresses';
import { MiniAppService, tradeOutcome } from '../../framework/containers/mini-app.service';
import { GuestInfoComponent } from '../../framework/guest/guest-info.component';
import type { AdyenAction } from './adyen-sdk';
import { type AdyenConfig, type AdyenDialogInput, AdyenService } from './adyen.service';

/**
 * Goes into the path of both the script and the stylesheet when the config names no version.
 * Configured integrity hashes must belong to the version that is loaded, or the browser refuses
 * the files.
 */
const DEFAULT_VERSION = '3.10.1';
const BEFORE_CONTAINER_ALERT = 1000;

/** Loads Adyen's SDK, opens the dialog with its drop-in, and finishes a posted order with the action that the backend names. */
@Component({
  selector: 'app-adyen-credit-card',
  imports: [GuestInfoComponent],
  template: '<app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />',
})
export default class AdyenCreditCardComponent extends BasePaymentComponent implements OnInit {
  override paymentConfig: AdyenConfig = this.findPaymentConfig({ gateway: 'adyen', method: 'adyen' });
  override readonly answersEachTry = true;

  protected override readonly loadsSavedCards = false;

  private readonly adyenService = inject(AdyenService);
  private readonly miniAppService = inject(MiniAppService);
  private readonly leaveApp = new LeaveApp();
  private readonly inAlipay = this.platformService.getContainer() === 'alipay-cn';

  override ngOnInit(): void {
    super.ngOnInit();
    // The cart is emptied there, so that the back button still finds it.
    const page = returnAddresses(this.orderPlace()).returnUrl;
    const channel = !this.inAlipay ? 'web' : this.browserService.isIos() ? 'ios' : 'android';
    // The config is changed in place, and the same object later goes to the dialog, so these
    // values must be there before `startPayment` runs.
    Object.assign(this.paymentConfig, { returnUrl: page, cancelUrl: page, pendingUrl: page, channel });
    this.paymentInfoIsValid = true;
    // Not awaited: a failed load resolves to false instead of rejecting, so nothing is left
    // unhandled here.
    void this.preloadScript();
  }

  /** The host's overlay stays until the drop-in is there. */
  async startPayment(postOrder: PaymentStarted): Promise<void> {
    const isLoaded = await this.preloadScript();
    const { paymentConfig, dialogService, ewalletOrder: topUp } = this;
    // The guest may have left during the wait; then no dialog may open, and the overlay still has
    // to be taken down.
    if (this.destroyRef.destroyed) return dialogService.superloading(false);
    if (!isLoaded) return this.showUnavailable();
    const input: AdyenDialogInput = { postOrder, paymentConfig, dialogService, topUp };
    if (this.openDropIn) return this.openDropIn(input);
    this.routingService.navigateModal('order/dialog/adyen-payment', input, {
      queryParams: { disableClose: true },
    });
    // The dialog's route has to settle before `isAux` can tell whether the dialog has opened.
    await navigationEnd(this.router);
    // The dialog's code is out of reach.
    if (!this.routingService.isAux()) dialogService.superloading(false);
  }

  override paymentUniqueHandle(response: PostedAnswer): void {
    const { data: order, charge } = response;
    // Joined with `&`, so the address must already have a query. It is stored before the action is
    // looked at; without an action, `clear` drops it again together with the drop-in.
    if (charge?.verifyUrl) this.adyenService.setVerifyUrl(`${charge.verifyUrl}&shouldRedirect=false`);
    const action = (order.payInfo as { payments?: { action?: AdyenAction } } | undefined)?.payments?.action;
    if (!action) {
      this.adyenService.clear();
      return this.goDetailHandle(order);
    }
    if (action.type === 'redirect') {
      if (this.inAlipay && action.paymentMethodType?.startsWith('alipay'))
        return this.alipayMiniPayment(response);
      // A refused address does not reach the drop-in, which goes back to ready so that the guest
      // can try again.
      if (!this.leaveApp.accepts(action.url)) return this.adyenService.makeReady();
    }
    this.adyenService.updateFormStatus(action);
  }

  /** False when the SDK is out of reach; it is asked for again when the guest pays. */
  private async preloadScript(): Promise<boolean> {
    const { version, jsIntegrity, cssIntegrity } = this.paymentConfig;
    const { hosts, scripts } = gateways;
    const files = `${hosts.adyen}/checkoutshopper/sdk/${version || DEFAULT_VERSION}/adyen`;
    // The browser needs CORS to check the hash of a file from another origin, hence `crossorigin`.
    // Without a configured hash, `integrity` is left out altogether.
    const checkedBy = (integrity?: string) => ({ ...(integrity && { integrity }), crossorigin: 'anonymous' });
    try {
      // Either SDK file failing fails the whole load. In Alipay the third entry is plain `true`,
      // which `Promise.all` takes as done.
      await Promise.all([
        loadOutsideGlobal(`${files}.js`, 'AdyenCheckout', checkedBy(jsIntegrity)),
        loadOutsideStyles(`${files}.css`, checkedBy(cssIntegrity)),
        // The drop-in's other methods work without it.
        this.inAlipay || loadOutsideScript(scripts.googlePay).catch(() => undefined),
      ]);
    } catch {
      return false;
    }
    // The service's subject keeps the value, so a dialog that subscribes later still hears it.
    this.adyenService.setStartInitAdyenForm(true);
    return true;
  }

  private alipayMiniPayment(response: PostedAnswer): void {
    this.routingService.navigateCloseAllModal();
    MiniAppService.myMiniLoading(true);
    this.miniAppService.tradePay(response, (result) => {
      const outcome = tradeOutcome(result);
      // Without an outcome the posted order's answer is kept; a paid or failed trade clears it
      // below.
      if (!outcome) return MiniAppService.myMiniLoading(false);
      this.orderContext.clearResponsePostedOrderJson();
      if (outcome === 'paid') return this.complete(response);
      setTimeout(() => {
        MiniAppService.myMiniLoading(false);
        const content = this.t.instant('byod.pages.checkout-page.payment-failed') as string;
        MiniAppService.myMiniAlert({ title: '', content });
      }, BEFORE_CONTAINER_ALERT);
    });
  }

  private complete({ data: order, charge }: PostedAnswer): void {
    // A missing `orderStr` is read as empty text, so `get` gives null and the guest lands on the
    // order's page.
    const address = new URLSearchParams(String(charge?.paymentInfo?.['orderStr'] ?? '')).get('return_url');
    if (!address || !isOpenable(address)) {
      MiniAppService.myMiniLoading(false);
      return this.goDetailHandle(order);
    }
    // Comes before the redirect, because code after leaving the page may not run.
    this.orderManager.clear(order);
    this.leaveApp.redirectToUrl(address);
  }
}
