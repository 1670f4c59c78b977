/*
 * Lets the order be posted first and opens the wallet with the answer. The start ends at once with
 * the charge; paymentUniqueHandle then takes the posted order down one of two paths, chosen by the
 * component's selector. Both read the wallet's result through tradeOutcome, and a code that is
 * neither paid nor failed leaves the guest where they are.
 */
import { Component } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { PostedAnswer } from '../../../model/order/payment';
import type { PaymentStarted } from '../base/host-contract';
import { GuestInfoComponent } from '../guest/guest-info.component';
import { BaseMiniWalletComponent } from './base-mini-wallet.component';
import { MiniAppService, tradeOutcome } from './mini-app.service';

/** AlipayHK and Chope. Both open the order's page as soon as the wallet has paid. */
@Component({
  selector: 'app-mini-wallet',
  imports: [GuestInfoComponent],
  template: '<app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />',
})
export default class MiniWalletComponent extends BaseMiniWalletComponent {
  /**
   * Decided once, when the component is created.
   */
  private readonly isChope = this.selector === 'app-chope-mini';

  startPayment(ok: PaymentStarted): void {
    const { browserService: browser } = this;
    if (this.isChope)
      this.paymentConfig['channel'] = browser.isIos() ? 'ios' : browser.isAndroid() ? 'android' : 'web';
    // The channel is set above, before the charge is made.
    ok({ async: false, charge: this.makeCharge() });
  }

  override paymentUniqueHandle(response: PostedAnswer): void {
    void (this.isChope ? this.payWithChope(response) : this.payWithAlipay(response));
  }

  private async payWithChope(response: PostedAnswer): Promise<void> {
    const result = await this.tradePay(response);
    const outcome = tradeOutcome(result);
    this.miniAppService.echoLog([response.data.id]);
    if (outcome === 'failed') this.showFailure(result?.message);
    if (outcome !== 'paid') return;
    const successUrl = response.charge?.successUrl;
    // The guest does not wait for this answer, and an error in it is swallowed.
    if (successUrl) this.dataService.get(successUrl).subscribe({ error: () => undefined });
    this.goDetailHandle(response.data);
  }

  private async payWithAlipay(response: PostedAnswer): Promise<void> {
    const { paymentInfo, successUrl } = response.charge ?? {};
    // Must come before tradePay, which prefers orderStr to the payment address. An orderStr that
    // is already there is kept.
    if (paymentInfo) paymentInfo['orderStr'] ||= paymentInfo['payPackage'];
    const outcome = tradeOutcome(await this.tradePay(response));
    if (outcome === 'failed') this.alertInContainer();
    if (outcome !== 'paid') return;
    // Not awaited: the overlay goes up at once, then the order's page opens while the request
    // still runs.
    if (successUrl) void this.paySuccessHandler(successUrl);
    this.goDetailHandle(response.data);
  }

  private async paySuccessHandler(successUrl: string): Promise<void> {
    const showWait = (on: boolean) => {
      this.dialogService.superloading(on);
      MiniAppService.myMiniLoading(on);
    };
    showWait(true);
    // An error becomes null, so the waiting signs still come off and the alert below covers it
    // like an empty list.
    const orders = await firstValueFrom(this.dataService.get<unknown[]>(successUrl)).catch(() => null);
    showWait(false);
    if (!orders?.length) this.alertInContainer();
  }

  private alertInContainer(): void {
    const content = this.t.instant('byod.pages.checkout-page.payment-failed') as string;
    MiniAppService.myMiniAlert({ title: '', content });
  }
}
