import { Component, NgZone, inject } from '@angular/core';
import type { ApplepayAnswer } from '../../device/native/payment-plugins';
import { listOf } from '../../payment/gateways/google-pay/google-pay-request';
import { parseApplepayResult } from '../../payment/gateways/mpgs/apple-token';
import { ThrottleClickDirective } from '../../ui/behaviours/throttle-click.directive';
import { MembershipPaymentPage } from './membership-payment';
import { PaymentFrameComponent } from './payment-frame.component';

/** The host app shows Apple's sheet, which stays open until the order is answered. */
@Component({
  selector: 'app-mpgs-apple',
  imports: [PaymentFrameComponent, ThrottleClickDirective],
  styleUrl: './apple-pay-button.css',
  template: `
    <app-payment-frame>
      <button
        type="button"
        class="apple-pay-button ui-btn mt-6 max-h-16 w-full min-w-50 rounded-md bg-black text-white"
        aria-label="Apple Pay"
        data-pays
        (throttleClick)="pay()"
      >
        <img class="h-7" src="assets/icons/svg/ios-payment-apple.svg" alt="" />
        <span>Apple Pay Dummy Text</span>
      </button>
    </app-payment-frame>
  `,
})
export default class CrmMpgsAppleComponent extends MembershipPaymentPage {
  static getPage = () => 'mpgs-apple';
  static isAvailable = () => true;

  private readonly ngZone = inject(NgZone);
  private readonly config = this.findConfig({ method: 'apple', gateway: 'mpgs', sub: 'direct' });

  protected pay(): void {
    const { config, host } = this;
    if (this.isPaying) return;
    if (!config || !host.externalService?.requestApplePay) return this.tellFailure();
    host.externalService.requestApplePay(
      {
        items: [{ label: this.context.brand?.name ?? '', amount: this.order.grandTotal ?? 0 }],
        merchantIdentifier:
          (config['merchantIdentifier'] as string | undefined) ||
          this.configService.get('applePayMerchantId'),
        countryCode: this.country,
        currencyCode: this.currency,
        billingAddressRequirement: 'none',
        shippingAddressRequirement: 'none',
        shippingType: 'store',
        merchantCapabilities: listOf(config['merchantCapabilities'], ['3ds', 'debit', 'credit']),
        supportedNetworks: listOf(config['supportedNetworks'], ['visa', 'masterCard']),
      },
      // Heard also when the page has gone: the sheet waits for its end.
      (answer) => this.ngZone.run(() => this.charge(answer)),
    );
  }

  private charge(answer: ApplepayAnswer | undefined): void {
    const complete = (result: 'success' | 'failure') => this.host.externalService?.completeApplePay?.(result);
    const session = parseApplepayResult(answer);
    if (!session) return this.loading(false);
    if (this.isPaying || this.destroyRef.destroyed) return complete('failure');
    this.post({ ...this.config, session }, (isPaid) => complete(isPaid ? 'success' : 'failure'));
  }
}
