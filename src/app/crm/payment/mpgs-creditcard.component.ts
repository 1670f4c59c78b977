import { Component, ElementRef, type OnInit, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PostedCharge } from '../../model/order/payment';
import { GatewayTroubleComponent } from '../../payment/framework/cards/gateway-trouble.component';
import {
  cardNumber,
  describeRefusal,
  expiryMonth,
  expiryYear,
  securityCode,
} from '../../payment/gateways/mpgs/card-fields';
import {
  type MpgsConfig,
  challengeOf,
  hostFields,
  loadPaymentSession,
} from '../../payment/gateways/mpgs/hosted-session';
import type { PaymentSession, SessionUpdate } from '../../payment/gateways/mpgs/payment-session';
import { MembershipPaymentPage } from './membership-payment';
import { PaymentFrameComponent } from './payment-frame.component';
import { sampleChallenge } from './sample-challenge';
import { openSecureVerify } from './secure-verify';

/** The card is typed into the gateway's own fields; the order carries only the id of the session that holds it. */
@Component({
  selector: 'app-mpgs-creditcard',
  imports: [GatewayTroubleComponent, PaymentFrameComponent, TranslatePipe],
  templateUrl: './mpgs-creditcard.component.html',
})
export default class CrmMpgsCreditcardComponent extends MembershipPaymentPage implements OnInit {
  static getPage = () => 'mpgs-creditcard';
  static isAvailable = () => true;

  /** Always the first merchant, whatever the amount. */
  static preloadScript({ APIHost, merchantId, gateway, method }: MpgsConfig): Promise<PaymentSession> {
    return loadPaymentSession({ APIHost, merchantId, gateway, method }, 0);
  }

  protected readonly fields = [
    { ...cardNumber, label: 'crm.credit-card-payment.credit-card-number', type: 'text' },
    { ...expiryMonth, label: 'crm.credit-card-payment.month', type: 'tel' },
    { ...expiryYear, label: 'crm.credit-card-payment.year', type: 'tel' },
    { ...securityCode, label: 'crm.credit-card-payment.cvv', type: 'text' },
  ];
  protected readonly loadFailed = signal(false);
  protected readonly session = signal<PaymentSession | null>(null);
  protected readonly config = this.findConfig<MpgsConfig>({ sub: 'session', gateway: 'mpgs' });
  private readonly api = this.configService.getApi() || location.origin;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private awaitsSession = false;

  override ngOnInit(): void {
    super.ngOnInit();
    this.loadFields();
  }

  protected loadFields(): void {
    if (!this.config) return;
    this.loadFailed.set(false);
    CrmMpgsCreditcardComponent.preloadScript(this.config)
      .then(this.inZone((session) => this.configure(session)))
      .catch(() => this.loadFailed.set(true));
  }

  protected pay(): void {
    if (this.isPaying) return;
    const session = this.session();
    if (!session) return this.tellFailure();
    this.isPaying = this.awaitsSession = true;
    this.superloading(true);
    session.updateSessionFromForm('card');
  }

  protected debug(): void {
    openSecureVerify(this.dialogService, sampleChallenge(this.api), undefined, {
      panelClass: 'full-screen-modal',
    });
  }

  private configure(session: PaymentSession): void {
    const initialized = this.inZone((failure?: string) => {
      this.loading(false);
      if (failure) this.loadFailed.set(true);
      else this.session.set(session);
    });
    const updated = this.inZone((answer: SessionUpdate) => this.formSessionUpdate(answer));
    hostFields(session, this.element, this.fields, { initialized, updated });
  }

  private formSessionUpdate(answer: SessionUpdate): void {
    if (!this.awaitsSession) return;
    this.awaitsSession = false;
    if (answer.status !== 'ok') {
      this.isPaying = false;
      this.loading(false);
      this.superloading(false);
      const message = describeRefusal(answer, (key) => this.t.instant(key) as string);
      if (message) this.showAlert('', message);
      return;
    }
    const charge = {
      ...this.config,
      mpgsSession: answer.session?.id,
      tokenize: true,
      returnUrl: `${this.api}/api/v1/asset/close/success.html?v=445`,
      cancelUrl: `${this.api}/api/v1/asset/close/failed.html?v=445`,
    };
    this.post(charge);
  }

  protected override followCharge(charge: PostedCharge): void {
    const body = challengeOf(charge);
    if (!body) return this.tellFailure();
    if (this.destroyRef.destroyed) return;
    this.isPaying = true;
    const dialog = openSecureVerify(this.dialogService, String(body), (result) => {
      if (result === 'success') this.finish();
      else this.showAlert('crm.payment.verify-failed', 'crm.payment.verify-failed-msg');
    });
    dialog.afterClosed().subscribe((result) => (this.isPaying = result === 'success'));
  }
}
