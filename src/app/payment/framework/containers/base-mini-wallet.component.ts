import { Directive, inject } from '@angular/core';
import type { PaymentConfig, PostedAnswer } from '../../../model/order/payment';
import { BasePaymentComponent } from '../base/base-payment.component';
import { MiniAppService, type TradeResult } from './mini-app.service';

interface MiniWallet {
  fallback: Pick<PaymentConfig, 'gateway' | 'method' | 'sub'>;
  /** The container names itself by one of these two. */
  app: string;
  miniContainer: string;
}

const wallets: Record<string, MiniWallet> = {
  'app-alipay-hk-mini': { fallback: { gateway: 'eft-hk' }, app: 'hk', miniContainer: 'alipay-hk' },
  'app-chope-mini': { fallback: { gateway: 'chope' }, app: 'chope', miniContainer: 'chope' },
  'app-gcash-mini': {
    fallback: { gateway: 'gcash', method: 'gcash', sub: 'mini' },
    app: 'gcash',
    miniContainer: 'gcash',
  },
};

/** Base of the wallets in whose mini-program the app runs: the order is posted first, and paid in the wallet's own sheet. */
@Directive()
export abstract class BaseMiniWalletComponent extends BasePaymentComponent {
  static override async isAvailable(_: PaymentConfig, selector: string): Promise<boolean> {
    const { app, miniContainer } = wallets[selector];
    const info = await MiniAppService.getSystemInfoStatic();
    return info?.app === app || info?.miniContainer === miniContainer;
  }

  override paymentConfig = this.findPaymentConfig(wallets[this.selector].fallback);

  protected readonly miniAppService = inject(MiniAppService);

  override isValid(): boolean {
    return true;
  }

  protected tradePay(response: PostedAnswer): Promise<TradeResult | undefined> {
    return new Promise((resolve) => this.miniAppService.tradePay(response, resolve));
  }
}
