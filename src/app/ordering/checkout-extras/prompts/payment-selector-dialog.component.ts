/*
 * Looks up the payment methods for the order's mode at the start and again each time the payment
 * manager reports regained, and keeps the list and the marked choice in signals. Tapping an entry
 * without a label goes straight to the checkout, while one with a label is only marked until a sub
 * payment is chosen. The choice reaches the checkout through the payment manager and not through
 * the URL, so it is set before the navigation.
 */
import { Component, type OnInit, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EwalletService } from '../../../core/member/ewallet.service';
import { normalCheckout } from '../../../core/routing/normal-checkout';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import {
  type PaymentDescriptor,
  getSubPaymentLabel,
  isSameMethod,
} from '../../../payment/framework/methods/payment-descriptor';
import { PaymentIconsComponent } from '../../../payment/framework/methods/payment-icons.component';
import { PaymentManager } from '../../../payment/framework/methods/payment-manager';
import { EwalletPipe } from '../../../ui/formatters/ewallet.pipe';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** Asks how the guest wants to pay, and opens the checkout with that method. */
@Component({
  selector: 'app-payment-selector-dialog',
  imports: [EwalletPipe, PaymentIconsComponent, screenParts],
  host: { class: 'ui-page bg-surface' },
  templateUrl: './payment-selector-dialog.component.html',
  styleUrl: './payment-selector-dialog.component.css',
})
export default class PaymentSelectorDialogComponent extends BaseOrderPage implements OnInit {
  protected readonly supportedConfigs = signal<PaymentDescriptor[]>([]);
  protected readonly selectedConfig = signal<PaymentDescriptor | null>(null);
  protected readonly ewalletService = inject(EwalletService);
  protected readonly getSubPaymentLabel = getSubPaymentLabel;

  private readonly paymentManager = inject(PaymentManager);
  /** Set for a table's bill. */
  private readonly overrideMode = this.navParams.input?.['overrideMode'] as boolean | undefined;
  /**
   * Set once and not reset, so a double tap navigates and tracks a single time.
   */
  private isLeaving = false;

  constructor() {
    super();
    // Without an argument takeUntilDestroyed needs an injection context, which the constructor has
    // and ngOnInit has not.
    this.paymentManager.regained.pipe(takeUntilDestroyed()).subscribe(() => void this.findMethods());
  }

  override ngOnInit(): void {
    super.ngOnInit();
    void this.findMethods();
  }

  protected select(entry: PaymentDescriptor): void {
    if (this.isLeaving) return;
    this.selectedConfig.set(entry);
    this.analyticsService.trackSelectedPaymentMethod(entry.method, entry.gateway, this.orderManager.order);
    if (!entry.label) this.goCheckout(entry, null);
  }

  protected goCheckout(config: PaymentDescriptor, subPayment: string | null): void {
    if (this.isLeaving) return;
    this.isLeaving = true;
    this.paymentManager.preSelectPayment = { config, subPayment };
    const { overrideMode } = this;
    const key: unknown = this.navParams.input?.['key'];
    // Later entries win: overrideMode and key replace the defaults only when overrideMode is
    // truthy, as spreading undefined or false adds nothing. A key without overrideMode is left
    // out.
    this.routingService.navigate(`/order/store/${this.orderContext.storeId}/checkout`, {
      queryParams: { ...normalCheckout, back: true, ...(overrideMode && { overrideMode, key }) },
    });
  }

  protected showSubPayments(group: Event): void {
    // With 'nearest' the page scrolls no further than needed, and not at all if the group is
    // already in view.
    (group.target as HTMLElement).scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }

  /**
   * Replaces the whole list on each run, then points the mark at the new record of the same
   * method. If that method is no longer in the list, the earlier record stays chosen.
   */
  private async findMethods(): Promise<void> {
    const { paymentManager, orderContext } = this;
    const configs = orderContext.payments;
    const methods = await paymentManager.getSupportedPayments(configs, orderContext.mode, null);
    // Both are needed: the feature in the brand's CRM and a member who is logged in. A guest gets
    // no wallet even where the brand has one.
    const hasWallet = this.context.crm?.features?.includes('ecredit') && this.isLoggedIn();
    // The wallet goes before the other methods.
    const offered = hasWallet ? [paymentManager.initEwalletPayment(), ...methods] : methods;
    this.supportedConfigs.set(offered);
    // Each search makes new records, and the choice stays marked.
    this.selectedConfig.update((chosen) => offered.find((entry) => isSameMethod(entry, chosen)) ?? chosen);
  }
}
