import { Component, type OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PaymentRequest, PaymentRequestTokenEvent, Stripe } from '@stripe/stripe-js';
import { HostButton } from '../../framework/base/host-button';
import { GatewayTroubleComponent } from '../../framework/cards/gateway-trouble.component';
import { GuestInfoComponent } from '../../framework/guest/guest-info.component';
import { BaseStripeComponent } from './base-stripe.component';
import { toMinorUnits } from './minor-units';
import { walletOf, walletTitles } from './stripe-wallets';

/** Apple Pay or Google Pay in the browser: Stripe's button takes the place of the host's. */
@Component({
  selector: 'app-stripe-wallet-button',
  imports: [GatewayTroubleComponent, GuestInfoComponent, TranslatePipe],
  template: `
    <h3 class="mb-3 text-sm text-ink-soft">{{ title | translate }}</h3>
    @if (loadFailed()) {
      <app-gateway-trouble (retry)="ready = preloadScript()" />
    }
    <app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />
  `,
})
export default class StripeWalletButtonComponent extends BaseStripeComponent implements OnInit {
  private readonly wallet = walletOf(this.selector);
  protected readonly title = walletTitles[this.wallet];
  protected override readonly loadsSavedCards = false;

  private readonly button = new HostButton(this.getBtnId(), this);
  /** The one with the current total, once Stripe has said that it can be paid. */
  private request?: PaymentRequest;
  private lastRun = 0;

  override ngOnInit(): void {
    this.paymentConfig = this.findPaymentConfig({ gateway: 'stripe', method: this.wallet });
    super.ngOnInit();
    if (!this.paymentConfig.gateway) return;
    this.ready = this.preloadScript();
    this.listenCalculateJson(() => {
      this.ready = this.preloadScript();
    });
  }

  /** Browsers open the sheet only within a tap, and this one may have waited too long: the wallet's button takes the next. */
  startPayment(): void {
    this.dialogService.superloading(false);
  }

  protected async preloadScript(): Promise<void> {
    const run = ++this.lastRun;
    const isOutdated = () => run !== this.lastRun || this.destroyRef.destroyed;
    // The old button would ask for the old total.
    this.offer();
    this.loadFailed.set(false);
    try {
      const stripe = await this.loadStripeJs();
      if (isOutdated()) return;
      this.paymentInfoIsValid = true;
      const request = this.listenToken(stripe);
      const canPay = !!(await request.canMakePayment());
      if (isOutdated()) return;
      this.paymentInfoIsValid = canPay;
      if (canPay) this.offer(request, stripe);
      else this.loadFailed.set(true);
    } catch {
      if (isOutdated()) return;
      this.paymentInfoIsValid = false;
      this.loadFailed.set(true);
    }
  }

  private listenToken(stripe: Stripe): PaymentRequest {
    const store = this.getPostStore();
    const currency = (this.context.currency || store?.currency || '').toLowerCase();
    const request = stripe.paymentRequest({
      country: (this.context.country || store?.country || '').toUpperCase(),
      currency,
      total: { label: this.getPostPayName(), amount: toMinorUnits(this.getPostPrice(), currency) },
    });
    request.on('token', (event) => {
      // The guest must have approved the total that is due now.
      if (this.destroyRef.destroyed || request !== this.request) event.complete('fail');
      else this.tokenCB(event);
    });
    return request;
  }

  private offer(paymentRequest?: PaymentRequest, stripe?: Stripe): void {
    this.request = paymentRequest;
    if (!paymentRequest || !stripe) return this.button.show();
    this.button.show((place) => {
      const element = stripe.elements().create('paymentRequestButton', {
        paymentRequest,
        style: { paymentRequestButton: { height: '48px' } },
      });
      element.on(
        'click',
        this.inZone((tap) => {
          if (this.mayOpenSheet?.() === false) tap.preventDefault();
        }),
      );
      element.mount(place);
      return () => element.destroy();
    });
  }

  private tokenCB(event: PaymentRequestTokenEvent): void {
    const token = event.token?.id;
    const post = this.payClickCallback;
    if (!token || !post || !this.isValid()) return event.complete('fail');
    let isOpen = true;
    const close = (status: 'success' | 'fail') => () => {
      if (isOpen) event.complete(status);
      isOpen = false;
    };
    post({
      async: false,
      charge: this.makeCharge({ token }),
      successCallback: close('success'),
      failCallback: close('fail'),
    });
  }
}
