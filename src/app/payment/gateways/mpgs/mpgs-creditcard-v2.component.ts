import { Component } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, timer } from 'rxjs';
import type { PostedAnswer, PostedCharge } from '../../../model/order/payment';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { GatewaySession } from '../../framework/base/gateway-session';
import { cardParts } from '../../framework/cards/card-parts';
import { BaseMpgsCardComponent } from './base-mpgs-card.component';
import { cardNumber, expiryMonth, expiryYear, nameOnCard } from './card-fields';
import { loadPaymentSession } from './hosted-session';
import type { CardCheck, FieldKey, PaymentSession, SessionUpdate } from './payment-session';

/** The gateway's script needs a moment before it takes a session. */
const BEFORE_CONFIGURE = 1000;

interface Authentication {
  data?: PlacedOrder[];
  charge?: PostedCharge;
}

/** The backend opens the session, and authenticates the card in two steps. */
@Component({
  selector: 'app-mpgs-creditcard-v2',
  imports: [cardParts],
  templateUrl: './mpgs-card.component.html',
})
export default class MpgsCreditcardV2Component extends BaseMpgsCardComponent {
  protected readonly fields = this.withSecurityCode(
    [
      nameOnCard,
      cardNumber,
      { ...expiryMonth, ariaLabel: 'two digit expiry month' },
      {
        ...expiryYear,
        label: 'pay.components.mpgs.credit-card-payment.year2',
        ariaLabel: 'four digit expiry year',
        minLength: 4,
        maxLength: 4,
      },
    ],
    { ariaLabel: 'three digit CCV security code' },
  );
  protected readonly hasLabels = false;

  private readonly gatewaySession = new GatewaySession();

  override paymentUniqueHandle(posted: PostedAnswer): void {
    const { paid, paymentInfo } = posted.charge ?? {};
    const { initAuthHtml, afterInitAuthUrl, redirectHtml } = paymentInfo ?? {};
    if (paid !== true && initAuthHtml) this.authenticatePayer(String(afterInitAuthUrl));
    else this.verifySecureHandle(redirectHtml, posted);
  }

  protected async loadFields(): Promise<void> {
    this.loadFailed.set(false);
    const opened = await this.gatewaySession.open<{ sessionId?: string }, PaymentSession>(
      this.paymentConfig,
      loadPaymentSession(this.paymentConfig, this.getPostPrice()),
      this.ewalletOrder,
    );
    if (!opened) return this.loadFailed.set(true);
    timer(BEFORE_CONFIGURE)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(this.inZone(() => this.initSession(opened.script, opened.answer?.sessionId)));
  }

  protected initialized(): void {
    // On a phone the guest may tap "Pay" without ever leaving the last field.
    if (this.platformService.isMobile()) this.paymentInfoIsValid = true;
    this.mpgsV2FormLoading = false;
  }

  protected override savedCardGateway(): string {
    return 'mpgs';
  }

  protected override showsDiscountCard(): boolean {
    return this.creditcardDiscountService.showEditIcon(this.isValid());
  }

  protected override numberChanged(): void {
    super.numberChanged();
    this.paymentInfoIsValid = true;
    this.creditcardDiscountService.setCalFinalPriceCount(0);
  }

  protected override closePages() {
    const pages = super.closePages('v=445&format=json');
    return { ...pages, successUrl: pages.returnUrl };
  }

  protected override formSessionUpdate(answer: SessionUpdate): void {
    this.dialogService.superloading(false);
    super.formSessionUpdate(answer);
  }

  /** The id stays off the configuration, which is stored: once filled, the session stands for the card. */
  private initSession(session: PaymentSession, id: string | undefined): void {
    this.gatewaySession.hideOverlay();
    this.mpgsV2FormLoading = true;
    try {
      this.configure(session, id);
      session.onBlur(
        this.fields.map(({ key }) => `card.${key}`),
        (_, key) =>
          session.validate(
            'card',
            this.inZone((result) => this.showCheck(key, result)),
          ),
      );
    } catch (error) {
      this.giveUp(error);
    }
  }

  private showCheck(key: FieldKey, { card }: CardCheck): void {
    // The tap that leaves the field may have chosen a saved card.
    if (!this.savedCard) this.paymentInfoIsValid = !!card?.isValid;
    if (this.settingManager.get(`mpgs.${key}Check`, false)) this.mpgsFormErrMap[key] = !card?.[key]?.isValid;
  }

  private authenticatePayer(address: string): void {
    this.dialogService.superloading(true);
    this.dataService
      .getRaw(address)
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.dialogService.superloading(false)),
      )
      .subscribe({
        next: (answer) => {
          const { data, charge } = (answer ?? {}) as Authentication;
          this.verifySecureHandle(charge?.paymentInfo?.['authPayerHtml'], { data: data?.[0], charge });
        },
        error: (error: unknown) => {
          this.dialogService.showError(error);
          this.orderContext.clearResponsePostedOrderJson();
        },
      });
  }
}
