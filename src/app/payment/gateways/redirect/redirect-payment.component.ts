import { Component, type OnDestroy, type OnInit, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { KolvexSdk } from '../../../core/platform/kolvex-sdk';
import type { CheckoutPageHandleParams, PostedAnswer } from '../../../model/order/payment';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { BasePaymentComponent } from '../../framework/base/base-payment.component';
import type { PaymentStarted } from '../../framework/base/host-contract';
import { LeaveApp } from '../../framework/base/leave-app';
import { returnAddresses } from '../../framework/base/return-addresses';
import { NativeOEPayService } from '../../framework/containers/host-bridges';
import { SpecicalPayService } from '../../framework/containers/specical-pay.service';
import { GuestInfoComponent } from '../../framework/guest/guest-info.component';
import type { GuestInputOptions } from '../../framework/guest/guest-options';
import { EwalletChooserComponent } from './ewallet-chooser.component';
import { redirectHandle } from './redirect-dispatch';
import { type RedirectMethod, redirectMethods } from './redirect-table';

/** Every payment that is finished outside the app: on a gateway's page or in a wallet app. The table says what each does differently. */
@Component({
  selector: 'app-redirect-payment',
  imports: [TranslatePipe, GuestInfoComponent, EwalletChooserComponent],
  template: `
    @if (title) {
      <h3 class="mb-3 text-sm text-ink-soft">{{ title | translate }}</h3>
    }
    @if (method.choosesEwallet) {
      <app-ewallet-chooser
        class="mb-3"
        [channels]="ewalletMethods"
        [chosen]="paymentConfig['ewalletMethod']"
        (chose)="chooseEwallet($event)"
      />
    }
    <app-guest-info [guestInfoFormGroup]="guestInputForm" [options]="guestInputOptions" />
  `,
})
export default class RedirectPaymentComponent extends BasePaymentComponent implements OnInit, OnDestroy {
  readonly leaveApp = new LeaveApp();
  readonly deepLinkService = inject(DeepLinkService);
  readonly specicalPayService = inject(SpecicalPayService);
  readonly sdkNativeOepayService = inject(NativeOEPayService);

  addresses = returnAddresses(this.orderPlace());
  /** Takes the place of the configuration's. */
  pendingUrl?: string;

  protected readonly method: RedirectMethod = redirectMethods[this.selector] ?? {};
  protected readonly title =
    this.method.hideable && this.settingManager.get('disappearPaymentTitleAtComponent', false)
      ? ''
      : this.method.title;
  protected readonly ewalletMethods = (this.paymentConfig['ewalletMethods'] as string[] | undefined) ?? [];
  protected override readonly loadsSavedCards = false;
  private showsCode = false;

  override ngOnInit(): void {
    this.paymentInfoIsValid = true;
    this.method.prepare?.(this);
    if (this.method.choosesEwallet) this.chooseEwallet(this.ewalletMethods[0]);
    super.ngOnInit();
    void this.checkAvailable();
  }

  override ngOnDestroy(): void {
    // The page with the code is built afterwards, and reads the posted answer.
    if (this.showsCode) this.unsubScribeorderJsonResponse(false);
    else super.ngOnDestroy();
  }

  override getContextGuestInfo(given: GuestInputOptions): GuestInputOptions {
    const options = super.getContextGuestInfo(given);
    if (this.method.needsWholeContact)
      for (const field of ['name', 'email', 'phone'] as const)
        options[field] = { ...options[field], show: true, required: true };
    return options;
  }

  startPayment(ok: PaymentStarted): void {
    const config = this.paymentConfig;
    const openid = location.search
      .split('&')
      .find((pair) => pair.includes('openId'))
      ?.split('=')[1];
    const storeName = this.orderManager.store?.name;
    const subject = storeName ? `${storeName}-Charge` : 'Food_Charge';
    Object.assign(
      config,
      { goodsSubject: subject, goodsBody: subject, subject, body: subject },
      openid !== undefined && { openid },
    );

    const { pendingUrl } = this;
    const qrCodeId: unknown = config.gateway === 'mpgsqrlinktopay' && this.navParams.get('qrcodeid');
    ok({
      async: false,
      charge: this.makeCharge({
        ...this.addresses,
        ...(pendingUrl && { pendingUrl }),
        ...(!!qrCodeId && { qrCodeId }),
      }),
    });
  }

  override paymentUniqueHandle({ data, charge = {} }: PostedAnswer): void {
    (this.method.answer ?? redirectHandle)(this, data, charge);
  }

  // For the table

  handToHost(order: PlacedOrder, page: Omit<CheckoutPageHandleParams, 'order'> = {}): void {
    // A page that has closed would leave the record for the next checkout to find.
    if (this.destroyRef.destroyed) return;
    this.showsCode = !!page.isShowQrcodePage;
    this.dialogService.superloading(false);
    this.orderContext.setCheckoutPageHandleParams({ ...page, order });
  }

  alert(message: string, title = ''): void {
    this.showFailure(message, title);
  }

  later(delay: number, step: () => void): void {
    const timer = setTimeout(step, delay);
    this.destroyRef.onDestroy(() => clearTimeout(timer));
  }

  protected chooseEwallet(channel: string | undefined): void {
    if (channel) this.paymentConfig['ewalletMethod'] = channel;
    this.paymentInfoIsValid = !!channel;
  }

  /** Until the phone has answered, and where it can't, the wallet app counts as installed. */
  private async checkAvailable(): Promise<void> {
    const app = this.method.walletApp?.(this);
    if (!app) return;
    const key = this.platformService.getNativePlatform() === 'ios' ? app.ios : app.android;
    const answer = await KolvexSdk.isInstalledApp({ key }).catch(() => null);
    this.inZone(() => {
      if (answer && !answer.install) {
        this.paymentInfoIsValid = false;
        this.dialogService.showAlert('', app.missing);
      }
      this.method.afterCheck?.(this, !!answer);
    })();
  }
}
