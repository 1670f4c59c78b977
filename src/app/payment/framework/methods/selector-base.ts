import { Directive, input, output, signal, type OnInit } from '@angular/core';
import { type PaymentDescriptor, getSubPaymentLabel } from './payment-descriptor';

/** What the two ways to choose a payment share. They only choose: the page keeps the choice and whether the list is open. */
@Directive({ host: { class: 'block' } })
export abstract class SelectorBase implements OnInit {
  readonly supportedConfigs = input<readonly PaymentDescriptor[]>([]);
  readonly selectedConfig = input<PaymentDescriptor | null | undefined>();
  readonly selectedSubPayment = input<string | null | undefined>();
  readonly expanded = input(true);
  readonly selected = output<PaymentDescriptor>();
  readonly subPaymentSelected = output<string | null>();
  readonly expansionChanged = output<boolean>();

  /** The entry tapped last. One with sub-payments is not chosen until one of those is. */
  protected readonly tempSelectedConfig = signal<PaymentDescriptor | null | undefined>(null);
  protected readonly getSubPaymentLabel = getSubPaymentLabel;

  abstract canSelectPayment(): boolean;

  ngOnInit(): void {
    this.tempSelectedConfig.set(this.selectedConfig());
  }

  protected isOpen(): boolean {
    return this.expanded() && this.canSelectPayment();
  }

  protected expansionClicked(): void {
    if (this.canSelectPayment()) this.expansionChanged.emit(!this.expanded());
  }

  /** There is something to tap while the page has chosen nothing, even with one method. */
  protected offersChoice(entry: PaymentDescriptor | null | undefined): boolean {
    const count = this.supportedConfigs().length;
    return count > 1 || !!entry?.label || (count > 0 && !this.selectedConfig());
  }
}
