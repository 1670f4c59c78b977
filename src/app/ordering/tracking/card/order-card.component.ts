import { Component, type DoCheck, Input, type OnChanges, type SimpleChanges, inject } from '@angular/core';
import type { LayoutElement } from '../../../core/config/settings';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';
import type { PlacedBrand, PlacedOrder } from '../../../model/order/placed-order';
import { TaxLists } from '../../../model/order/tax-summary';
import { SafeHtmlPipe } from '../../../ui/formatters/safe-html.pipe';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { layoutOf, rowsOf } from '../layout';
import { GiftLinesComponent } from '../receipt/gift-lines.component';
import { OrderDetailsComponent } from '../receipt/order-details.component';
import { OrderTotalsComponent } from '../receipt/order-totals.component';
import { SubOrdersComponent } from '../receipt/sub-orders.component';
import type { PaymentFacts } from '../receipt/total-rows';
import { OrderStatusHeaderComponent } from '../status/order-status-header.component';
import { ByodQrcodeComponent } from './byod-qrcode.component';
import { CardActions } from './card-actions';
import { CardView } from './card-view';
import { OrderInfoComponent } from './order-info.component';
import { paymentFacts } from './payment-facts';
import { SurveyBoxComponent } from './survey-box.component';

/** One placed order as a receipt with its status. Folded, it draws only its information section. */
@Component({
  selector: 'app-order-card',
  imports: [
    ByodQrcodeComponent,
    GiftLinesComponent,
    OrderDetailsComponent,
    OrderInfoComponent,
    OrderStatusHeaderComponent,
    OrderTotalsComponent,
    SafeHtmlPipe,
    SubOrdersComponent,
    SurveyBoxComponent,
    screenParts,
  ],
  providers: [CardActions],
  host: { class: 'ui-card' },
  templateUrl: './order-card.component.html',
})
export class OrderCardComponent extends CardView implements OnChanges, DoCheck {
  @Input() panelOpenState = true;
  /** The guest can fold the card. */
  @Input() expanable = true;
  @Input() fromHistoryPage = false;

  protected readonly actions = inject(CardActions);
  protected readonly rowsOf = rowsOf;
  protected readonly taxes = new TaxLists(this.settingManager.get('taxCollapse', true));
  protected customLayout: LayoutElement[] = [];
  protected payment!: PaymentFacts;
  protected showSurveyBox = false;

  private readonly crmRoutingService = inject(CrmRoutingService);
  private brand?: PlacedBrand;
  private seen?: Pick<PlacedOrder, 'taxes' | 'payment' | 'payments'>;

  /** On wide screens the order's page has them beside the card. */
  protected get showOrderDetails(): boolean {
    return this.fromHistoryPage || !this.platformService.isDesktop();
  }

  /** A food court's order has no lines of its own, also where its address names no court. */
  protected get showsSubOrders(): boolean {
    return this.court || (!!this.order.subs?.length && !this.order.orderitems?.length);
  }

  protected get firstDetails(): LayoutElement | undefined {
    return this.customLayout.find(({ title }) => this.matchElement(title, 'details'));
  }

  ngOnChanges({ order: change }: SimpleChanges): void {
    if (!change) return;
    const { order } = this;
    if ((change.previousValue as PlacedOrder | undefined)?.id !== order.id) {
      const setting = this.settingManager.get('customLayout.order_card', 'old');
      this.customLayout = layoutOf(setting, order.type);
      this.actions.reset();
    }
    this.brand = order.brand ?? this.orderContext.brand;
    this.showSurveyBox = !!this.brand?.extra?.surveyUrl;
    this.seen = undefined;
  }

  /** A live update may replace the taxes or tell how the order was paid, in the same record. */
  ngDoCheck(): void {
    const { order, seen } = this;
    const { taxes, payment, payments } = order;
    if (seen && seen.taxes === taxes && seen.payment === payment && seen.payments === payments) return;
    this.seen = { taxes, payment, payments };
    this.taxes.groupTax(order);
    this.payment = paymentFacts(order, this.settingManager.get('form.receiptOptionFields') ?? null);
  }

  isShowQrCode(): boolean {
    const statuses = this.settingManager.get('customDisplayQrModes', []);
    const { displayQr, status = '' } = this.order;
    return !!displayQr && !this.isVirtualWebStore() && (!statuses.length || statuses.includes(status));
  }

  protected get opensSurveyOutside(): boolean {
    return !!this.brand?.extra?.surveyExtBrowser;
  }

  getSurveyUrl(): string {
    return `${this.brand?.extra?.surveyUrl}?orderId=${this.order.id}&storeId=${this.order.storeId}`;
  }

  createSurvey(): void {
    const title = this.t.instant('byod.components.order-card.survey-btn') as string;
    this.crmRoutingService.goWebview({ title, link: this.getSurveyUrl() });
  }

  doneSurvey(): void {
    this.showSurveyBox = false;
  }
}
