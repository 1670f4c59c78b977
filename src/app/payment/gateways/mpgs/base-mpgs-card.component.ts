import { Directive, ElementRef, type OnDestroy, type OnInit, inject } from '@angular/core';
import { withoutSession } from '../../../model/links';
import type { PaymentCharge, PostedAnswer } from '../../../model/order/payment';
import type { PaymentStarted } from '../../framework/base/host-contract';
import { BaseMpgsComponent } from './base-mpgs.component';
import { type CardField, describeRefusal, securityCode } from './card-fields';
import { hostFields } from './hosted-session';
import type { FieldKey, PaymentSession, SessionUpdate } from './payment-session';

/** The card is typed into the gateway's own fields; the order carries only the id of the session that holds it. */
@Directive()
export abstract class BaseMpgsCardComponent extends BaseMpgsComponent implements OnInit, OnDestroy {
  readonly hideMpgsCreditCardCvvInput = !!this.settingManager.get('hideMpgsCreditCardCvvInput', false);
  /** True for a field whose check has failed, false for one that has passed. */
  readonly mpgsFormErrMap: Partial<Record<FieldKey, boolean>> = {};

  protected abstract readonly fields: CardField[];
  /** Else the texts stand inside the fields. */
  protected abstract readonly hasLabels: boolean;
  /** The 3-D Secure page reads the order from it. */
  protected override readonly keepsAnswer = true;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private session?: PaymentSession;
  private isTyping = false;
  private payclickCallbackIncheckoutPage?: (sessionId: string | undefined) => void;

  override ngOnInit(): void {
    super.ngOnInit();
    this.ready = this.loadFields();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.payclickCallbackIncheckoutPage = undefined;
  }

  startPayment(ok: PaymentStarted): void {
    const pay = (card: PaymentCharge) => {
      const redirectHost = withoutSession(location.href);
      ok({ async: false, charge: this.makeCharge({ ...card, redirectHost, ...this.closePages() }) });
    };
    if (this.savedCard) return pay({ cardToken: this.savedCard.id });
    if (!this.session) return this.showUnavailable();
    this.payclickCallbackIncheckoutPage = (mpgsSession) => pay({ mpgsSession, tokenize: this.isSavedCard });
    this.session.updateSessionFromForm('card');
  }

  /** Loads the gateway's script and has it host the fields. */
  protected abstract loadFields(): Promise<void>;

  protected abstract initialized(): void;

  /** The card for which the final price was worked out stands in place of the fields. */
  protected showsDiscountCard(): boolean {
    return false;
  }

  protected withSecurityCode(fields: CardField[], more: Partial<CardField> = {}): CardField[] {
    return this.hideMpgsCreditCardCvvInput ? fields : [...fields, { ...securityCode, ...more }];
  }

  protected numberChanged(): void {
    this.isTyping = true;
  }

  protected override hasTypedCard(): boolean {
    return this.isTyping;
  }

  /** Who turns from a saved card to a new one may come before its fields. */
  protected override isNewCardValid(): boolean {
    return !!this.session && super.isNewCardValid();
  }

  protected closePages(query = 'v=445'): { returnUrl: string; cancelUrl: string } {
    const pages = `${this.configService.getApi() || location.origin}/api/v1/asset/close`;
    return { returnUrl: `${pages}/success.html?${query}`, cancelUrl: `${pages}/failed.html?${query}` };
  }

  protected configure(session: PaymentSession, id?: string): void {
    const initialized = this.inZone((failure?: string) => {
      if (failure) return this.giveUp(new Error(failure));
      this.session = session;
      this.initialized();
    });
    const updated = this.inZone((answer: SessionUpdate) => this.formSessionUpdate(answer));
    hostFields(session, this.element, this.fields, { initialized, updated }, id);
    session.onChange(
      ['card.number'],
      this.inZone(() => this.numberChanged()),
    );
  }

  protected formSessionUpdate(answer: SessionUpdate): void {
    const goOn = this.payclickCallbackIncheckoutPage;
    this.payclickCallbackIncheckoutPage = undefined;
    if (answer.status === 'ok') return goOn?.(answer.session?.id);
    this.dialogService.superloading(false);
    if (answer.status) this.orderContext.clearResponsePostedOrderJson();
    const message = describeRefusal(answer, (key) => this.t.instant(key) as string);
    if (message) this.dialogService.showAlert('', message);
  }

  /** Without a page of the bank, the card has already paid, or never will. */
  protected verifySecureHandle(page: unknown, { data, charge }: Partial<PostedAnswer>): void {
    if (page && this.secureVerifyCallback) return this.secureVerifyCallback(String(page));
    if (data?.paid || charge?.['paid']) return this.goDetailHandle(data);
    this.orderContext.clearResponsePostedOrderJson();
    this.showUnavailable();
  }

  protected giveUp(error: unknown): void {
    console.warn('The card fields are not available:', (error as Error | undefined)?.message);
    this.mpgsV2FormLoading = false;
    this.loadFailed.set(true);
  }
}
