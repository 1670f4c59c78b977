import type { Switch } from '../../../core/config/settings';
import { Component, type OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CheckoutPageHandleParams, PaymentConfig, PostedAnswer } from '../../../model/order/payment';
import { BasePaymentComponent } from '../base/base-payment.component';
import type { PaymentStarted } from '../base/host-contract';
import { GuestInfoComponent } from '../guest/guest-info.component';
import { type GuestInputOptions, hideGuestFields } from '../guest/guest-options';

/** How one method differs from the others that ask for nothing but the guest's contact. */
interface PlainMethod {
  /** The configuration to take where the host chose none. */
  fallback?: Pick<PaymentConfig, 'gateway' | 'method' | 'sub'>;
  /** A text key. */
  title?: string;
  /** The setting that leaves out the contact form. */
  hideGuestInfoBy?: Switch;
  /** The page that the guest pays on, which then reads the posted answer. Without it the order's own page follows. */
  pendingPage?: (
    answer: PostedAnswer,
    component: PlainPaymentComponent,
  ) => Omit<CheckoutPageHandleParams, 'order'>;
}

const methods: Record<string, PlainMethod | undefined> = {
  'app-cash-payment': {
    fallback: { gateway: 'cash', method: 'cash' },
    hideGuestInfoBy: 'cashOrderHideGuestInfo',
  },
  'app-pos-cash-payment': { fallback: { gateway: 'pos', method: 'cash' } },
  'app-pay-now-qrcode-payment': {
    title: 'pay.components.dbsmax.paynow.title',
    pendingPage: ({ charge }, { paymentConfig }) => ({
      isShowQrcodePage: true,
      params: {
        qrData: charge?.paymentUrl,
        qrCodeLogo: paymentConfig['qrlogo'] as string | undefined,
        isShowPaynowQrcode: true,
      },
    }),
  },
  'app-xendit-qrcode-payment': {
    fallback: { gateway: 'xendit', method: 'xendit', sub: 'qrcode' },
    title: 'pay.components.xendit.xendit-qrcode.title',
    pendingPage: ({ charge }, { t }) => ({
      isShowQrcodePage: true,
      params: {
        qrData: charge?.paymentUrl,
        qrCodeTitle: t.instant('byod.pages.byod-qrcode-dialog.xendit-qr-code-title') as string,
        isShowStandardQrcode: true,
      },
    }),
  },
  'app-xendit-virtual-account-payment': {
    fallback: { gateway: 'xendit', method: 'xendit', sub: 'virtualaccount' },
    title: 'pay.components.xendit.xendit-virtual-account.title',
    pendingPage: () => ({ isXenditDetail: true }),
  },
};

/** Payments that are settled after the order is placed. The charge is the configuration as it is. */
@Component({
  selector: 'app-plain-payment',
  imports: [GuestInfoComponent, TranslatePipe],
  template: `
    @if (method.title) {
      <h3 class="mb-3 text-sm text-ink-soft">{{ method.title | translate }}</h3>
    }
    @if (method.title || isShowGuestInfoForm()) {
      <app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />
    }
  `,
})
export default class PlainPaymentComponent extends BasePaymentComponent implements OnInit {
  protected readonly method: PlainMethod = methods[this.selector] ?? {};
  protected override readonly loadsSavedCards = false;
  protected override readonly keepsAnswer: boolean = !!this.method.pendingPage;

  override ngOnInit(): void {
    if (this.method.fallback) this.paymentConfig = this.findPaymentConfig(this.method.fallback);
    super.ngOnInit();
    this.paymentInfoIsValid = true;
  }

  override getContextGuestInfo(options: GuestInputOptions): GuestInputOptions {
    const { hideGuestInfoBy } = this.method;
    const isHidden = hideGuestInfoBy && this.settingManager.get(hideGuestInfoBy, false);
    return isHidden ? hideGuestFields() : super.getContextGuestInfo(options);
  }

  startPayment(ok: PaymentStarted): void {
    ok({ async: false, charge: this.makeCharge() });
  }

  override paymentUniqueHandle(response: PostedAnswer): void {
    const page = this.method.pendingPage?.(response, this);
    if (page?.isShowQrcodePage && !page.params?.qrData) {
      this.orderContext.clearResponsePostedOrderJson();
      return this.showUnavailable();
    }
    this.orderContext.setCheckoutPageHandleParams({ ...page, order: response.data });
  }
}
