import { Injectable, inject } from '@angular/core';
import { SettingManager } from '../../../core/config/setting-manager';
import { BrowserService } from '../../../core/platform/browser.service';
import { PlatformService } from '../../../core/platform/platform.service';
import type { Order } from '../../../model/order/order';
import { BridgeService } from '../../../payment/framework/containers/bridge.service';
import { createMiniAppOrder } from '../../../payment/gateways/google-pay/mini-app';
import { CheckoutState } from '../state/checkout-state';

const CONSENT_TIMEOUT = 10_000;

/** What the checkout owes the wallet apps in which it may run. */
@Injectable()
export class MiniApps {
  private readonly state = inject(CheckoutState);
  private readonly platformService = inject(PlatformService);
  private readonly browserService = inject(BrowserService);
  private readonly settingManager = inject(SettingManager);
  private readonly bridgeService = inject(BridgeService);

  needsAlipayConsent(): boolean {
    const { selectedConfig, orderManager } = this.state;
    return (
      this.platformService.isAliApp() &&
      this.platformService.getContainer() === 'alipay-cn' &&
      !!this.settingManager.get('enableAlipayCnNotificationSubscribe', false) &&
      selectedConfig?.method === 'adyen' &&
      selectedConfig.gateway === 'adyen' &&
      !orderManager.alipayCnNotify
    );
  }

  /** Asks for leave to send notifications. The payment goes on whatever comes of it. */
  async subscribeAlipayCnNotify(): Promise<void> {
    const answer = await new Promise<{ authCode?: string } | undefined>((resolve) =>
      this.bridgeService.invokeMethod('getAuthCode', [{ scopes: 'auth_base' }], resolve, CONSENT_TIMEOUT),
    ).catch(() => null);
    if (answer?.authCode) this.state.orderManager.alipayCnAuthCode = answer.authCode;
  }

  isGPaymini(): boolean {
    return this.browserService.isGPaymini();
  }

  createGPayOrder(order: Order): Promise<string> {
    return createMiniAppOrder(order, order.grandTotal);
  }
}
