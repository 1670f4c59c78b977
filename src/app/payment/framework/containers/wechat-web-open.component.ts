import { Component, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom, timer } from 'rxjs';
import { gateways } from '../../../core/config/gateways';
import { withoutSession } from '../../../model/links';
import type { PostedAnswer } from '../../../model/order/payment';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { BasePaymentComponent } from '../base/base-payment.component';
import type { PaymentStarted } from '../base/host-contract';
import { loadOutsideGlobal } from '../base/outside-script';
import { serializeParams } from '../base/return-addresses';
import { GuestInfoComponent } from '../guest/guest-info.component';
import { JS_API_LIST, type WechatSdk } from './wechat-sdk';

type PageSignature = Record<'timestamp' | 'nonceStr' | 'signature', string>;

const BEFORE_REGISTERING = 200;

const loadSdk = () => loadOutsideGlobal<WechatSdk>(gateways.scripts.wechat, 'wx');

/** WeChat Pay inside WeChat: in the browser's own sheet, or on the payment page of the mini-program around the app. */
@Component({
  selector: 'app-wechat-web-open',
  imports: [GuestInfoComponent],
  template: '<app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />',
})
export default class WechatWebOpenComponent extends BasePaymentComponent implements OnInit {
  static preloadScript_static = loadSdk;

  private isRegisteredWithSdk = false;

  override ngOnInit(): void {
    super.ngOnInit();
    timer(BEFORE_REGISTERING)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => void this.configWechatJssdk());
  }

  override isValid(): boolean {
    return true;
  }

  async startPayment(ok: PaymentStarted): Promise<void> {
    // No order is posted that the SDK could not pay.
    if (!this.isRegisteredWithSdk && !(await this.configWechatJssdk())) return;
    const pair = location.search.split('&').find((part) => part.includes('openId'));
    this.paymentConfig['openid'] = pair?.split('=')[1] ?? '';
    ok({ async: false, charge: this.makeCharge() });
  }

  override paymentUniqueHandle(response: PostedAnswer): void {
    this.pay(response).catch(() => this.showUnavailable());
  }

  /** False when it has failed; the guest is told. */
  private async configWechatJssdk(): Promise<boolean> {
    // WeChat checks the signature against the whole address.
    const [url] = location.href.split('#');
    const { store } = this.orderContext;
    const request = this.dataService.getRaw('/api/v1/pay/wechatsession.json', {
      url,
      type: 'jsapi',
      storeId: store?.id,
    });
    try {
      const [sdk, answer] = await Promise.all([loadSdk(), firstValueFrom(request)]);
      // The signature may come without the usual envelope.
      const data = ('signature' in answer ? answer : answer.data) as PageSignature;
      const open = store?.brand?.payments?.find(
        ({ method, sub, type }) => method === 'wechat' && sub === 'open' && type === 'payment',
      );
      this.isRegisteredWithSdk = true;
      sdk.ready(() => (this.isRegisteredWithSdk = true));
      sdk.error(() => (this.isRegisteredWithSdk = false));
      sdk.config({
        debug: !this.configService.isPrd(),
        appId: (this.paymentConfig['appId'] || open?.['appId']) as string | undefined,
        timestamp: parseInt(data.timestamp, 10),
        nonceStr: data.nonceStr,
        signature: data.signature,
        jsApiList: JS_API_LIST,
      });
      return true;
    } catch (error) {
      if (!this.destroyRef.destroyed) this.dialogService.showError(error);
      return false;
    }
  }

  private async pay({ data: order, charge }: PostedAnswer): Promise<void> {
    const sdk = await loadSdk();
    const read = (name: string) => String(charge?.paymentInfo?.[name] ?? '');
    const [appId, timestamp, nonceStr] = ['appId', 'timestamp', 'nonceStr'].map(read);
    const signed = { signType: read('signType'), paySign: read('paySign') };
    const successUrl = charge?.successUrl ?? '';

    if (this.browserService.isWeChatMiniProgramWebview()) {
      const query = serializeParams({
        appId,
        timestamp,
        nonceStr,
        packageValue: read('package'),
        ...signed,
        successUrl,
        currentHref: withoutSession(location.href),
      });
      return sdk.miniProgram.navigateTo({ url: `/pages/payment/payment?${query}` });
    }

    const refusal = await new Promise<{ errMsg?: string } | null>((resolve) => {
      const refused = (error?: { errMsg?: string }) => resolve(error ?? {});
      sdk.chooseWXPay({
        appId,
        timestamp: parseInt(timestamp, 10),
        nonceStr,
        package: read('package'),
        ...signed,
        success: () => resolve(null),
        fail: refused,
        cancel: refused,
      });
    });
    if (!refusal) return this.paymentCallbackHandler(successUrl, order);
    this.showFailure(refusal.errMsg, '');
    this.closeOrderWhenPaymentFailed(order.session, order.id);
  }

  /** The guest has paid, whatever the success address answers. */
  private async paymentCallbackHandler(successUrl: string, order: PlacedOrder): Promise<void> {
    this.dialogService.superloading(true);
    if (successUrl) await firstValueFrom(this.dataService.getRaw(successUrl)).catch(() => null);
    this.dialogService.superloading(false);
    if (this.destroyRef.destroyed) this.paidedCallback?.(order);
    else this.orderContext.setCheckoutPageHandleParams({ order });
  }

  private closeOrderWhenPaymentFailed(session: unknown, orderId: PlacedOrder['id']): void {
    this.dataService.postWithBody('/api/v1/menu/close.json', { orderId }, { session }).subscribe({
      error: (error: { status?: number }) => console.warn('The order stays open:', error?.status),
    });
  }
}
