import { Directive, type ElementRef, signal, viewChild } from '@angular/core';
import type { StripeCardElement, StripeCardElementChangeEvent, Token } from '@stripe/stripe-js';
import type { PaymentFailed } from '../../framework/base/host-contract';
import { BaseStripeComponent } from './base-stripe.component';

/** Stripe's card field beside the member's saved cards. */
@Directive()
export abstract class BaseStripeCardComponent extends BaseStripeComponent {
  testCard = false;

  protected abstract readonly gateway: string;
  protected readonly hasTestCard: boolean = false;
  protected readonly card = signal<StripeCardElement | undefined>(undefined);
  protected readonly cardError = signal('');

  private readonly cardPlace = viewChild.required<ElementRef<HTMLElement>>('cardPlace');
  private isCardComplete = false;
  private isCardEmpty = true;

  override ngOnInit(): void {
    this.paymentConfig = this.findPaymentConfig({ gateway: this.gateway, method: 'creditcard' });
    super.ngOnInit();
    if (this.paymentConfig.gateway) this.ready = this.preloadScript();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.card()?.destroy();
  }

  async preloadScript(): Promise<void> {
    this.loadFailed.set(false);
    try {
      const stripe = await this.loadStripeJs();
      if (this.destroyRef.destroyed) return;
      const card = stripe.elements().create('card', {
        hidePostalCode: !this.needPostal(),
        style: { base: { fontSize: '16px', color: '#32325d' } },
      });
      card.on(
        'change',
        this.inZone((event) => this.cardOnChange(event)),
      );
      card.mount(this.cardPlace().nativeElement);
      this.card.set(card);
    } catch {
      this.loadFailed.set(true);
    }
  }

  needPostal(): boolean {
    return (this.context.country || this.context.store?.country) !== 'HK';
  }

  testClicked(isOn: boolean): void {
    this.testCard = isOn;
    if (isOn) this.paymentInfoIsValid = true;
  }

  /** The gateway says itself what the card lacks. */
  override touchFields(): void {
    super.touchFields();
    if (this.card() && !this.savedCard && !this.isNewCardValid()) void this.createToken(() => undefined);
  }

  protected override isNewCardValid(): boolean {
    return this.isCardComplete || this.testCard;
  }

  protected override hasTypedCard(): boolean {
    return !this.isCardEmpty;
  }

  /** Gives nothing when the card is refused; `fail` has then been called. */
  protected async createToken(fail: PaymentFailed): Promise<Token | undefined> {
    const card = this.card();
    if (!card) return void fail(this.gatewayError());
    const { token, error } = await (await this.loadStripeJs()).createToken(card);
    this.cardError.set(error?.message ?? '');
    if (error) fail(error);
    return token;
  }

  private cardOnChange({ complete, empty, error }: StripeCardElementChangeEvent): void {
    this.isCardComplete = complete;
    this.isCardEmpty = empty;
    this.cardError.set(error?.message ?? '');
    // The field also reports when it is hidden behind a saved card.
    if (this.savedCard) return;
    this.paymentInfoIsValid = complete;
    this.creditcardDiscountService.setCalFinalPriceCount(0);
  }
}
