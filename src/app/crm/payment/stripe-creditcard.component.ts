import {
  Component,
  type ElementRef,
  type OnDestroy,
  type OnInit,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Stripe, StripeCardElement } from '@stripe/stripe-js';
import { GatewayTroubleComponent } from '../../payment/framework/cards/gateway-trouble.component';
import { StripeClients } from '../../payment/gateways/stripe/stripe-clients';
import { MembershipPaymentPage } from './membership-payment';
import { PaymentFrameComponent } from './payment-frame.component';

@Component({
  selector: 'app-stripe-creditcard',
  imports: [GatewayTroubleComponent, PaymentFrameComponent, TranslatePipe],
  template: `
    <app-payment-frame [showsMember]="false">
      <form class="mt-4" (submit)="$event.preventDefault(); pay()">
        @if (loadFailed()) {
          <app-gateway-trouble (retry)="loadCard()" />
        }
        <div
          class="ui-field-box px-0.5"
          [hidden]="!config || loadFailed()"
          [attr.aria-invalid]="!!cardError()"
        >
          <div #cardPlace id="card-element" class="m-2.5 min-w-0 flex-1"></div>
        </div>
        <p id="card-errors" class="min-h-5 px-4 pt-0.5 text-xs text-bad" role="alert">{{ cardError() }}</p>
        <button
          class="ui-btn ui-btn-primary mt-2 w-full"
          data-pays
          [attr.aria-busy]="!!config && !field() && !loadFailed()"
        >
          {{ 'crm.payment.pay' | translate }}
        </button>
      </form>
    </app-payment-frame>
  `,
})
export default class CrmStripeCreditcardComponent extends MembershipPaymentPage implements OnInit, OnDestroy {
  static getPage = () => 'stripe-creditcard';
  static isAvailable = () => true;

  protected readonly config = this.findConfig({ method: 'creditcard', gateway: 'stripe' });
  protected readonly cardError = signal('');
  protected readonly loadFailed = signal(false);
  protected readonly field = signal<{ stripe: Stripe; card: StripeCardElement } | null>(null);

  private readonly clients = inject(StripeClients);
  private readonly cardPlace = viewChild.required<ElementRef<HTMLElement>>('cardPlace');

  override ngOnInit(): void {
    super.ngOnInit();
    if (this.config) void this.loadCard();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.field()?.card.destroy();
  }

  protected async loadCard(): Promise<void> {
    this.loadFailed.set(false);
    try {
      const stripe = await this.clients.get(this.config?.key ?? '');
      if (this.destroyRef.destroyed) return;
      const base = { fontSize: '16px', color: '#32325d', margin: '10px' };
      const card = stripe.elements().create('card', { style: { base } });
      card.mount(this.cardPlace().nativeElement);
      this.field.set({ stripe, card });
    } catch {
      this.loadFailed.set(true);
    }
  }

  protected pay(): void {
    const { config } = this;
    const field = this.field();
    if (this.isPaying) return;
    if (!config || !field) return this.tellFailure();
    this.isPaying = true;
    this.superloading(true);
    const { method, id, gateway } = config;
    field.stripe.createToken(field.card).then(
      this.inZone(({ token, error }) => {
        this.cardError.set(error?.message ?? '');
        if (token) return this.post({ method, id, gateway, token: token.id });
        this.isPaying = false;
        this.superloading(false);
      }),
      this.inZone(() => this.tellFailure()),
    );
  }
}
