import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  type OnDestroy,
  type OnChanges,
  type SimpleChanges,
  inject,
  input,
  output,
} from '@angular/core';
import { OrderManager } from '../../../engine/order/order-manager';
import { type PlacedPayment, getWaivePayments } from '../../../model/order/placed-order';
import { TaxLists, type TaxType } from '../../../model/order/tax-summary';
import { BaseView } from '../../../ui/bases/base-view';
import { PointDisplayPipe } from '../../../ui/formatters/point-display.pipe';
import { SubStoreNamePipe } from '../../../ui/formatters/sub-store-name.pipe';
import { screenParts } from '../../../ui/widgets/screen-parts';
import {
  type PriceRow,
  type PricedOrder,
  type ShownPromotion,
  getPromos,
  priceRows,
  taxesHasInclusive,
} from './price-rows';
import { TipChoice } from './tip-choice';
import { TipSelectorComponent } from './tip-selector.component';

/** What an order costs, row by row, as the server has worked it out; and the choice of a tip. */
@Component({
  selector: 'app-order-price-details',
  imports: [NgTemplateOutlet, PointDisplayPipe, SubStoreNamePipe, TipSelectorComponent, screenParts],
  host: { class: 'block' },
  templateUrl: './order-price-details.component.html',
})
export class OrderPriceDetailsComponent extends BaseView implements OnChanges, OnDestroy {
  readonly order = input<PricedOrder | null>();
  readonly selectedConfig = input<{ method?: string; selector?: string } | null>();
  /** The tip that is now chosen; 0 for none. */
  readonly addTips = output<number>();

  private readonly orderManager = inject(OrderManager);

  protected readonly rows = this.readLayout();
  protected readonly isPointsOrder = this.orderManager.isAllItemPoints();
  protected readonly showTotalExclusiveTaxOnly = this.settingManager.get('showTotalExclusiveTaxOnly', false);
  protected readonly taxLists = new TaxLists(this.settingManager.get('taxCollapse', true));
  /** Only a page that has the order calculated with the guest's tip provides one. */
  protected readonly tipChoice = inject(TipChoice, { optional: true });
  protected taxType: TaxType = 'none';
  protected isMultiStore = false;
  protected promos: ShownPromotion[] = [];
  protected waivePayments: PlacedPayment[] = [];
  protected showsTips = false;

  private wasOffered = false;
  private readonly tell = (amount: number) => this.addTips.emit(amount);

  ngOnChanges(changes: SimpleChanges): void {
    const order = this.order();
    if (!order) return;
    if (changes['order']) {
      this.taxType = taxesHasInclusive(order);
      this.taxLists.groupTax(order);
      this.isMultiStore ||= !!order.subs?.length;
      this.promos = getPromos(order);
      this.waivePayments = getWaivePayments(order);
    }
    const { tipChoice } = this;
    if (!tipChoice) return;
    tipChoice.listeners.add(this.tell);
    const config = this.selectedConfig();
    if (config?.selector !== 'app-payment-free') tipChoice.method = config?.method;
    this.showsTips = this.acceptsTips(tipChoice);
    if (tipChoice.waits) return tipChoice.subtotal.set(order.total ?? 0);
    if (changes['order']) tipChoice.follow(order);
    this.settleTip(tipChoice);
  }

  ngOnDestroy(): void {
    this.tipChoice?.listeners.delete(this.tell);
  }

  private settleTip(tipChoice: TipChoice): void {
    const { showsTips, wasOffered } = this;
    this.wasOffered = showsTips;
    // Nobody pays a tip that they can neither see nor remove.
    if (!showsTips && (wasOffered || !tipChoice.hasStarted)) tipChoice.withdraw();
    if (showsTips && !wasOffered) tipChoice.begin(this.orderManager.order?.wishes?.tip);
    tipChoice.hasStarted = true;
  }

  private acceptsTips({ options, method = '' }: TipChoice): boolean {
    const isEnabled = this.settingManager.get('enableTipping', false);
    const isCash = ['cash', 'cod'].includes(method);
    return (
      this.rows.includes('tips') &&
      ['takeaway', 'delivery', 'dinein'].includes(this.orderManager.mode ?? '') &&
      (isEnabled || options.length > 0) &&
      (!isCash || (isEnabled && this.settingManager.get('cashPaymentAcceptTips', false)))
    );
  }

  private readLayout(): PriceRow[] {
    const layout = this.settingManager.get('customLayout.order_price_details', 'old');
    const entries = (typeof layout === 'object' && layout[this.orderManager.mode ?? '']) || [
      { title: 'old' },
    ];
    return entries.flatMap(({ title }) => priceRows.filter((row) => this.matchElement(title, row)));
  }
}
