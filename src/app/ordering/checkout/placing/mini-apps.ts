import { Injectable, inject } from '@angular/core';
import { edition } from '../../../core/config/edition';
import { SettingManager } from '../../../core/config/setting-manager';
import { BrowserService } from '../../../core/platform/browser.service';
import { PlatformService } from '../../../core/platform/platform.service';
import type { Order } from '../../../model/order/order';
import { loadOutsideScript } from '../../../payment/framework/base/outside-script';
import { BridgeService } from '../../../payment/framework/containers/bridge.service';
import { CheckoutState } from '../state/checkout-state';

/** What the script of Google Pay's container adds to the page, as far as the checkout uses it. */
interface GooglePayPage {
  microapps: { createOrder(order: object): Promise<{ orderId: string }> };
}

const CONSENT_TIMEOUT = 10_000;

const price = (amount = 0) => ({ currency: 'SGD', value: amount.toFixed(2) });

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

  /** Enters the order into Google Pay's own list, and answers its id there. */
  async createGPayOrder({ orderitems, grandTotal }: Order): Promise<string> {
    await loadOutsideScript(edition.payment.scripts.googleMiniApp);
    const items = orderitems.flatMap((line) =>
      line.groups
        .flatMap((group) => group.items)
        .map((item) => ({
          title: item.name,
          quantity: item.quantity * line.quantity,
          price: price(item.price),
        })),
    );
    const { orderId } = await (window as unknown as GooglePayPage).microapps.createOrder({
      title: 'Your Order',
      imageUrl: `https://${location.host}/img/logo.jpg`,
      items,
      total: price(grandTotal),
      status: { type: 'PENDING', label: 'Processing...' },
    });
    return orderId;
  }
}
