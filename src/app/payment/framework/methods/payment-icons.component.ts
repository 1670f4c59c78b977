import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { PaymentManager } from './payment-manager';

/** The icons of a payment method. They stand beside its name, so they have no text of their own. */
@Component({
  selector: 'app-payment-icons',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-none items-center justify-center gap-1' },
  template: `
    @for (path of paths(); track $index) {
      <img
        class="min-w-0 object-contain"
        alt=""
        [src]="lacksOwnCash() && isCash(path) ? plainCash : path"
        [style.height.px]="height()"
        [style.width.px]="height() * 1.5"
        (error)="isCash(path) && lacksOwnCash.set(true)"
      />
    }
  `,
})
export class PaymentIconsComponent {
  readonly names = input.required<readonly string[]>();
  readonly height = input(24);

  private readonly paymentManager = inject(PaymentManager);

  protected readonly paths = computed(() =>
    this.names()
      .map((name) => this.paymentManager.getPaymentIconWithPath(name))
      .filter(Boolean),
  );
  /** For a brand that has brought no picture of cash. */
  protected readonly plainCash = 'assets/icons/svg/ios-payment-cashpay.svg';
  protected readonly lacksOwnCash = signal(false);

  protected isCash(path: string): boolean {
    return path.endsWith('ios-payment-cash.svg');
  }
}
