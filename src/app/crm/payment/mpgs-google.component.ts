import { Component, type ElementRef, type OnInit, signal, viewChild } from '@angular/core';
import { GatewayTroubleComponent } from '../../payment/framework/cards/gateway-trouble.component';
import { GooglePayClient } from '../../payment/gateways/google-pay/google-pay-client';
import {
  DEFAULT_NETWORKS,
  cardMethod,
  listOf,
  parseToken,
} from '../../payment/gateways/google-pay/google-pay-request';
import type { MpgsConfig } from '../../payment/gateways/mpgs/hosted-session';
import { MembershipPaymentPage } from './membership-payment';
import { PaymentFrameComponent } from './payment-frame.component';

/** Google's script only draws the button; the host app shows the sheet. */
@Component({
  selector: 'app-mpgs-google',
  imports: [GatewayTroubleComponent, PaymentFrameComponent],
  template: `
    <app-payment-frame>
      @if (loadFailed()) {
        <app-gateway-trouble class="mt-4" (retry)="drawButton()" />
      }
      <div #place id="pay-button" class="text-center"></div>
    </app-payment-frame>
  `,
})
export default class CrmMpgsGoogleComponent extends MembershipPaymentPage implements OnInit {
  static getPage = () => 'mpgs-google';
  static isAvailable = () => true;
  static preloadScript = () => GooglePayClient.load('PRODUCTION');

  protected readonly loadFailed = signal(false);

  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  private readonly config = this.findConfig<MpgsConfig>({ method: 'google', gateway: 'mpgs' });
  private readonly allowedPaymentMethods = this.describeCards();

  override ngOnInit(): void {
    super.ngOnInit();
    if (this.config) this.askHost();
    this.drawButton();
  }

  protected drawButton(): void {
    this.loadFailed.set(false);
    const onClick = this.inZone(() => this.pay());
    CrmMpgsGoogleComponent.preloadScript()
      .then(this.inZone((client) => client.drawButton(this.place().nativeElement, onClick)))
      .catch(() => this.loadFailed.set(true));
  }

  private describeCards(): object[] {
    const { config } = this;
    if (!config) return [];
    const methods = listOf(config['allowedAuthMethods'], ['CRYPTOGRAM_3DS']);
    const networks = listOf(config['allowedCardNetworks'], DEFAULT_NETWORKS);
    Object.assign(config, { allowedAuthMethods: methods, allowedCardNetworks: networks });
    return [cardMethod(methods, networks, { gateway: 'mpgs', gatewayMerchantId: config.merchantId ?? '' })];
  }

  private askHost(): void {
    this.host.externalService?.isGooglePayable?.(
      { allowedPaymentMethods: this.allowedPaymentMethods },
      this.inZone((answer) => {
        if (answer?.result !== true) this.showAlert('crm.payment.payment-error', 'crm.payment.no-google-pay');
      }),
    );
  }

  private pay(): void {
    const { config, host, country: countryCode, currency, allowedPaymentMethods } = this;
    if (this.isPaying) return;
    if (!config || !host.externalService?.requestGooglePay) return this.tellFailure();
    if (!countryCode || !currency)
      return void this.showAlert('crm.payment.error', 'crm.payment.incorrect-currency');
    const total = this.order.grandTotal ?? 0;
    host.externalService.requestGooglePay(
      { total, gateway: 'mpgs', merchantId: config.merchantId, countryCode, currency, allowedPaymentMethods },
      this.inZone((answer) => this.charge(answer?.tokenizationData?.token)),
    );
  }

  private charge(token: string | undefined): void {
    if (!token || this.isPaying) return;
    const session = parseToken(token);
    if (session) this.post({ ...this.config, session });
    else this.tellFailure();
  }
}
