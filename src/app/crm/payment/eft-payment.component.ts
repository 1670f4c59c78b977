import { Component, type OnDestroy, inject } from '@angular/core';
import { isOpenable } from '../../core/platform/outside-links';
import type { PostedCharge } from '../../model/order/payment';
import { CHANGE_LOCATION } from '../../payment/framework/base/leave-app';
import { screenParts } from '../../ui/widgets/screen-parts';
import { MembershipPaymentPage } from './membership-payment';
import { PaymentFrameComponent } from './payment-frame.component';

const SUBJECT = 'Food_Charge';

/** Sends the member to the gateway's own page, from which they come back to the result page. */
@Component({
  selector: 'app-eft-payment',
  imports: [PaymentFrameComponent, screenParts],
  template: `
    <app-payment-frame #frame>
      <button type="button" class="ui-btn ui-btn-primary mt-6 w-full" data-pays (throttleClick)="pay()">
        {{ frame.action() | translate }}
      </button>
    </app-payment-frame>
  `,
})
export default class EftPaymentComponent extends MembershipPaymentPage implements OnDestroy {
  static getPage = () => 'eft-alipay';

  private readonly changeLocation = inject(CHANGE_LOCATION);
  private readonly config = this.findConfig({
    method: this.navParams.get('payment'),
    gateway: this.navParams.get('gateway'),
  });
  private readonly resultPath = `brand/${this.context.brandId}/payment/status`;
  private readonly listenerId = this.host.appListenerService?.setAppLinkListener(this);

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.host.appListenerService?.unsubscribe(this.listenerId);
  }

  onAppLinkChanged(link: string): void {
    if (link.includes(`${this.resultPath}/success`)) this.routingService.goPaymentResult('success');
    else if (link.includes(`${this.resultPath}/failed`)) this.routingService.goPaymentResult('faild');
  }

  protected pay(): void {
    if (this.isPaying) return;
    if (!this.config) return this.tellFailure();
    const { isAndroid, isiOS } = this.host.externalService ?? {};
    const base = `${isAndroid || isiOS ? this.context.appName : ''}${location.origin}/${this.resultPath}`;
    const charge = {
      ...this.config,
      goodsSubject: SUBJECT,
      goodsBody: SUBJECT,
      subject: SUBJECT,
      body: SUBJECT,
      returnUrl: `${base}/success?redirect=true`,
      cancelUrl: `${base}/failed?redirect=true`,
      wallet: this.navParams.get('wallet'),
      appPay: this.navParams.get('appPay'),
    };
    this.post(charge);
  }

  protected override goOn(): void {
    this.routingService.goPaymentResult('success');
  }

  protected override followCharge({ paymentUrl: address }: PostedCharge): void {
    if (this.destroyRef.destroyed) return;
    if (typeof address === 'string' && address && isOpenable(address)) this.changeLocation(address, true);
    else this.tellFailure();
  }
}
