/*
 * Turns a typed card into a token with Global Blue's script and posts that token as the charge.
 * `ngOnInit` stores the load as `ready`; once the script is there, `initPaymentJs` places its
 * number and code fields in the page, and its callback fills `fields`. `startPayment` depends on
 * that callback having run: it sends the holder's data to `tokenize` and posts the order when a
 * token comes back. The backend's answer then either sends the guest to a payment page or shows
 * the order.
 */
import { Component, type OnInit, signal } from '@angular/core';
import { gateways } from '../../../core/config/gateways';
import { withoutSession } from '../../../model/links';
import type { PaymentConfig, PostedAnswer } from '../../../model/order/payment';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { BasePaymentComponent } from '../../framework/base/base-payment.component';
import type { PaymentFailed, PaymentStarted } from '../../framework/base/host-contract';
import { LeaveApp } from '../../framework/base/leave-app';
import { loadOutsideGlobal } from '../../framework/base/outside-script';
import { withParameter } from '../../framework/base/return-addresses';
import { cardParts } from '../../framework/cards/card-parts';
import type { CardHolder, HostedFields } from './global-blue-script';

/**
 * An empty `apiHost` or `integrationKey` falls back to the value in `gateways`. `apikey` has no
 * fallback: without it the fields are not set up.
 */
interface GlobalBlueConfig extends PaymentConfig {
  apiHost?: string;
  apikey?: string;
  integrationKey?: string;
}

/** The script judges the card; these only have the guest's keyboard and browser help. */
const HOLDER_FIELDS: {
  key: keyof CardHolder;
  id: string;
  label: string;
  autocomplete: AutoFill;
  digits?: number;
}[] = [
  { key: 'first_name', id: 'first_name', label: 'first-name', autocomplete: 'cc-given-name' },
  { key: 'last_name', id: 'last_name', label: 'last-name', autocomplete: 'cc-family-name' },
  { key: 'month', id: 'exp_month', label: 'month', autocomplete: 'cc-exp-month', digits: 2 },
  { key: 'year', id: 'exp_year', label: 'year2', autocomplete: 'cc-exp-year', digits: 4 },
];

const FIELD_STYLE = { border: 0, outline: 'none', height: '90%' };

/**
 * Drops a lone `?` at the end before the pair is added, so `checkout?` is passed on as `checkout`,
 * while `checkout?a=1` stays as it is.
 */
const spliceParams = (address: string, pair: string) => withParameter(address.replace(/\?$/, ''), pair);

/** The number and the security code are typed into Global Blue's own fields, and its script judges the whole card. */
@Component({
  selector: 'app-global-blue',
  imports: [cardParts, fieldParts],
  templateUrl: './global-blue.component.html',
})
export default class GlobalBlueComponent extends BasePaymentComponent implements OnInit {
  override paymentConfig: GlobalBlueConfig = this.orderContext.currentPayment ?? {};

  /** The gateway takes no charge with a saved card. */
  protected override readonly loadsSavedCards = false;
  protected readonly loadFailed = signal(false);
  protected readonly holderFields = HOLDER_FIELDS;
  protected readonly holder: CardHolder = { first_name: '', last_name: '', month: '', year: '' };

  /** A top-up may stand over a checkout that has the same fields. */
  protected readonly page = this.orderContext.memberSale ? '_sale' : '';

  private readonly leaveApp = new LeaveApp();
  /**
   * Undefined until the script reports its fields ready; `startPayment` takes that as the sign
   * that the card cannot be charged yet.
   */
  private fields?: HostedFields;

  override ngOnInit(): void {
    super.ngOnInit();
    this.ready = this.preloadScript();
  }

  startPayment(ok: PaymentStarted, fail: PaymentFailed): void {
    if (!this.fields) return this.showUnavailable();
    const post = this.inZone((token: string, cardData: object) => {
      const card = { token, cardData, tokenize: this.isSavedCard };
      ok({ async: false, charge: this.makeCharge({ ...card, ...this.addresses() }) });
    });
    try {
      // The script gets a copy of the holder, so later typing does not change what was sent. Of
      // several refusals the first is reported, and an empty list reports undefined. The `catch`
      // is for what `tokenize` throws at once, not for refusals that arrive later.
      this.fields.tokenize({ ...this.holder }, post, (errors) => fail(errors?.[0]));
    } catch (error) {
      this.showFailure(String(error), '');
    }
  }

  /** The cart stays while the guest is away: the return address empties it. */
  override paymentUniqueHandle({ data, charge }: PostedAnswer): void {
    if (charge?.paymentUrl) this.leaveApp.redirectToUrl(charge.paymentUrl);
    else this.goDetailHandle(data);
  }

  protected async preloadScript(): Promise<void> {
    const { hosts, globalBlueScriptPath } = gateways;
    const address = (this.paymentConfig.apiHost || hosts.globalBlue) + globalBlueScriptPath;
    // Reset before the load, so that a new try does not start with the failure of the last one.
    this.loadFailed.set(false);
    try {
      const PaymentJs = await loadOutsideGlobal<new () => HostedFields>(address, 'PaymentJs', {
        'data-main': 'payment-js',
      });
      // The component may be gone by the time the script arrives, and its field containers with
      // it. An error from the constructor or from `initPaymentJs` ends in the same `catch` as a
      // failed load.
      if (!this.destroyRef.destroyed) this.initPaymentJs(new PaymentJs());
    } catch {
      this.loadFailed.set(true);
    }
  }

  private initPaymentJs(script: HostedFields): void {
    const { apikey, integrationKey } = this.paymentConfig;
    // `fields` stays undefined after this, so an attempt to pay ends in `showUnavailable`.
    if (!apikey) return void this.dialogService.showAlert('', 'pls set the apiKey in payment config');
    // The two ids must match the template's elements: `number_div` and `cvv_div`, or
    // `number_div_sale` and `cvv_div_sale` during a member sale.
    script.init(
      integrationKey || gateways.globalBlueKey,
      `number_div${this.page}`,
      `cvv_div${this.page}`,
      this.inZone((fields: HostedFields) => {
        this.fields = fields;
        // Valid as soon as the fields exist, because the card itself is judged when it is
        // tokenized.
        this.paymentInfoIsValid = true;
        fields.setNumberStyle(FIELD_STYLE);
        fields.setCvvStyle(FIELD_STYLE);
        fields.setNumberPlaceholder(
          this.t.instant('pay.components.mpgs.credit-card-payment.credit-card-number'),
        );
        fields.setCvvPlaceholder(this.t.instant('pay.components.mpgs.credit-card-payment.cvv'));
      }),
    );
  }

  private addresses(): Record<'returnUrl' | 'cancelUrl' | 'successUrl', string> {
    const order = this.orderPlace();
    const returnUrl = spliceParams(this.getRedirectPrefix(order), 'clearOrder=true');
    // Cancelling leads back to the order's source page, or to the current page when it has none,
    // marked with `cancel=true`. Success and return share one address, marked with
    // `clearOrder=true`.
    const cancelUrl = spliceParams(withoutSession(order.sourceUrl || location.href), 'cancel=true');
    return { returnUrl, cancelUrl, successUrl: returnUrl };
  }
}
