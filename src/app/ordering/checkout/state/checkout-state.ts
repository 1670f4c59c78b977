import { Injectable, type OnDestroy, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { Subject, skip } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { MemberContext } from '../../../core/context/member-context';
import { OrderContext } from '../../../core/context/order-context';
import { PlatformService } from '../../../core/platform/platform.service';
import { NavParams } from '../../../core/routing/nav-params';
import type { HotelRoom } from '../../../engine/choices/hotel.service';
import { PhDiscountCardService } from '../../../engine/choices/ph-discount-card.service';
import { OrderManager } from '../../../engine/order/order-manager';
import { Data } from '../../../model/data';
import type { Offer } from '../../../model/discounts/offer';
import type { Category } from '../../../model/items/category';
import { ecreditOf } from '../../../model/member/ewallet';
import { Order } from '../../../model/order/order';
import type { CalculatedOrder, PickupMethodChoice } from '../../../model/order/order-records';
import type { PaymentConfig, PostedAnswer } from '../../../model/order/payment';
import type { PlacedOrder } from '../../../model/order/placed-order';
import type { Menu, Store } from '../../../model/store/store';
import type { PickupPoint } from '../../../model/store/store-records';
import type { BasePaymentComponent } from '../../../payment/framework/base/base-payment.component';
import { CreditcardDiscountService } from '../../../payment/framework/cards/creditcard-discount.service';
import { type PaymentDescriptor, isSameMethod } from '../../../payment/framework/methods/payment-descriptor';
import type { AgreementRecord } from '../../../ui/services/agreement.service';
import { CheckoutContext } from './checkout-context';

/** What other pages and the payment components read from the order context, whichever context the checkout works on. */
type SharedFields = Partial<
  Pick<OrderContext, 'currentPayment' | 'threeSecureVerifyBody' | 'completedOrder'>
>;

/** All that one visit of the checkout knows. The page provides it, so every visit starts afresh. */
@Injectable()
export class CheckoutState implements OnDestroy {
  private readonly context = inject(AppContext);
  private readonly sharedContext = inject(OrderContext);
  private readonly memberContext = inject(MemberContext);
  private readonly phDiscountCardService = inject(PhDiscountCardService);
  private readonly creditcardDiscountService = inject(CreditcardDiscountService);
  private readonly platformService = inject(PlatformService);

  // What the page is for; fixed when it is made

  readonly navParams = new NavParams(null, inject(ActivatedRoute));
  readonly repaymentOrderId: string | undefined = this.navParams.get('repayment');
  /** An order whose payment failed is paid again. */
  readonly repaymentMode = !!this.repaymentOrderId;
  /** A table's open bill is paid. */
  readonly overrideMode = !this.repaymentMode && isOn(this.navParams.get('overrideMode'));
  /** The checkout's classes take the context from here and never inject it. */
  readonly orderContext: OrderContext = this.overrideMode ? inject(CheckoutContext) : this.sharedContext;
  /** Its `order` is null once a paid order has been posted, while the page still shows. */
  readonly orderManager = inject(OrderManager);
  readonly mode = (this.repaymentMode && this.orderManager.order?.type) || this.orderManager.mode;
  readonly store = this.context.store;
  readonly court = this.context.court;
  readonly isPayLater = this.mode === 'byod' || this.mode === 'preorder';
  readonly calculateInByod = !!this.context.brand?.features?.includes('byod-calculate');
  readonly accessories: Category[] = this.sharedContext.menu?.accessories ?? [];
  readonly additionalDetailsMaxLength = 300;
  readonly notesToRiderMaxLength = 300;

  /** A tablet may be turned at any step. */
  get isDesktop(): boolean {
    return this.platformService.isDesktop();
  }

  // Read when the page starts

  haveOrder = false;
  multiPromoCode = false;
  /** The menu has a discount for certain cards. */
  openCreditCardPrefixCondition = false;
  acceptMarketingInPaymentPage = false;
  canAdvanceOrder = false;
  showSpecialReceipt = false;
  showPickupMethodField = false;
  showPickupPointField = false;
  hidePrepTimeInCheckout = false;
  hideTotal = false;
  expandViewCart = false;
  /** 0 for no limit. */
  maxRemarkLength = 0;

  // The calculation

  displayOrder?: Order;
  calingOrder = false;
  /** The order has changed since the last calculation was sent; see `needsCalculation`. */
  figuresAreOld = false;
  /** How the order was to be paid when the last calculation was sent. */
  calculatedFor: PaymentDescriptor | null = null;
  /** What the e-wallet held then. An empty one gets no price. */
  calculatedCredit = 0;
  errorMsg: string | null = null;
  /**
   * The next calculation finds the alert of a refused post in view: it says on the page alone what it couldn't do. Only a refused time it
   * tells as well, unless that is what the alert is about.
   */
  followsRefusal: boolean | 'time' = false;
  canRetry = false;
  lockedByCalculation = false;
  lockedByReceipt = false;
  isAllItemPoints = false;
  tips = 0;
  redeemPoints = 0;
  usablePoints = 0;
  maxUsablePoints = 0;
  usedPoints = 0;
  redeemPointConfirm = false;
  redeemPointExpanded = false;
  /** The guest has tapped the order's button, which waits for them. */
  arePointsAwaited = false;
  /** What is chosen there is neither nothing nor less than the store takes. */
  canConfirmPoints = false;
  availableOffers?: Offer[];
  unavailableOffers?: Offer[];
  oldSelectedOffer?: Offer[];

  // The payment

  paymentConfigs?: PaymentConfig[];
  isFindingMethods = false;
  supportedConfigs: PaymentDescriptor[] = [];
  selectedConfig: PaymentDescriptor | null = null;
  selectedSubPayment: string | null = null;
  paymentInstance?: BasePaymentComponent;
  paymentMethodsExpanded = true;
  /** 2 while the guest chooses how to pay. */
  paymentStep: 1 | 2 = 1;
  isPaymentApplied = false;
  isPaymentFree = false;

  // Placing the order

  isOrderAsGuest = false;
  passiveAgreement: AgreementRecord[] = [];
  activeAgreement: AgreementRecord[] = [];
  passiveTickAgreement: AgreementRecord[] = [];
  paymayaCardactiveAgreement: AgreementRecord[] = [];
  passiveTickMap: Record<string, boolean> = {};
  postingOrder = false;
  preventOrdering = false;
  /** The last order that the backend has answered a post with. */
  tempSentOrder?: PlacedOrder;

  // What the guest has set on the page

  pickupMethod: PickupMethodChoice = {};
  pickupPoint?: PickupPoint;
  authHotelRoom: HotelRoom | null = null;
  isEditing = false;
  isBtnPlaceOrderVisible = false;

  /** Somebody has left during their payment, which relies on the page as they have filled it in. */
  isOfLeaver = false;

  /** The page is gone: timers and late answers must do nothing. */
  ended = false;

  /** Each answer of the calculation, nothing for a failure. Who listens later misses it. */
  readonly $calculateFinished = new Subject<CalculatedOrder | undefined>();
  /** For classes that the calculation and the edits depend on, and that can't call them. */
  readonly calculationWanted = new Subject<void>();
  readonly timeChangeWanted = new Subject<void>();

  private readonly orderChanges = this.sharedContext
    .listen('order')
    // The first value is that of a change before this visit.
    .pipe(skip(1))
    .subscribe(() => {
      this.figuresAreOld = true;
      if (this.displayOrder && !this.calculates) this.showCurrentOrder();
    });

  /** There is one overlay for all that the guest waits for. */
  get needsOverlay(): boolean {
    return this.postingOrder || this.calingOrder;
  }

  get lockCheckoutBtn(): boolean {
    return this.lockedByCalculation || this.lockedByReceipt;
  }

  /** Orders to a table go out with the app's own figures, unless the brand or a discount card asks for more. */
  get calculates(): boolean {
    if (this.repaymentMode) return false;
    const cards = this.phDiscountCardService;
    return (
      this.mode !== 'byod' || this.calculateInByod || (cards.hasPhDiscountFeature() && cards.hasPhCard())
    );
  }

  /** The sum on the button is not the one that the order would be charged. */
  get needsCalculation(): boolean {
    return (this.figuresAreOld && this.calculates) || this.isCalculatedForOtherPayment;
  }

  /** Also where the app's own figures would do: only the backend knows what these methods cost. */
  get isCalculatedForOtherPayment(): boolean {
    const { calculatedFor, selectedConfig, isPaymentFree, repaymentMode } = this;
    // "Free" comes of the figures themselves; each would call the other old.
    if (!selectedConfig || isPaymentFree || repaymentMode) return false;
    const hasBeenFilled = selectedConfig.name === 'ewallet' && !this.calculatedCredit && this.credit > 0;
    return hasBeenFilled || this.isCalOrderAfterChangedPayment(calculatedFor, selectedConfig);
  }

  /** Of the member's e-wallet, as the backend counts it. */
  get credit(): number {
    const { member, membership } = this.memberContext;
    return ecreditOf(member, membership)?.balance ?? 0;
  }

  /** The store with its menu; the context of a table's bill has none, or only that of the app's start. */
  get orderStore(): Store | null {
    const { orderContext, orderManager } = this;
    return this.overrideMode ? orderManager.store : (orderContext.store ?? orderManager.store);
  }

  get storeId(): number | string | undefined {
    return this.orderStore?.id;
  }

  get menu(): Menu | undefined {
    return this.orderContext.menu ?? this.orderStore?.menu;
  }

  /** A payment component is on its way to a gateway's page. */
  get submitingRedirectForm(): boolean {
    return this.sharedContext.submitingRedirectForm;
  }

  set submitingRedirectForm(value: boolean) {
    this.sharedContext.submitingRedirectForm = value;
  }

  /** A bill, or an order that is paid again, stands in for the cart. */
  get isCartSetAside(): boolean {
    return this.sharedContext.isCartSetAside;
  }

  /** A top-up is being paid for above the page: what its payment comes to is none of the page's business. */
  get hasSaleAbove(): boolean {
    return !!this.sharedContext.memberSale;
  }

  /** The cash that the guest will hand to the rider. */
  get codCashNumber(): number {
    return Number(this.sharedContext.codCashNumber) || 0;
  }

  share(fields: SharedFields): void {
    Object.assign(this.orderContext, fields);
    Object.assign(this.sharedContext, fields);
  }

  /** Hands an unpaid order to the payment component and to the page that waits for the payment. */
  setResponsePostedOrderJson(answer: PostedAnswer): void {
    this.sharedContext.responsePostedOrderJson = answer;
    this.orderContext.setResponsePostedOrderJson(answer);
  }

  /** The table or room that the order is for. A bill, or an order that is paid again, brings its own. */
  get spot(): string | undefined {
    const { orderContext, orderManager, overrideMode, repaymentMode } = this;
    return (overrideMode || repaymentMode ? orderManager.order?.spot : orderContext.spot) ?? undefined;
  }

  /** It outlives the page. */
  setSpot(spot: string): void {
    this.orderContext.nameTable(spot);
  }

  /** Shows the order with the figures that it has in the order manager. */
  showCurrentOrder(): void {
    const { order } = this.orderManager;
    if (!order) return;
    // A calculated order names the charge as the backend does.
    const service = order.serviceCharge ?? order.service;
    this.displayOrder = Object.assign(Data.toData(Order, order), { service });
  }

  ngOnDestroy(): void {
    this.ended = true;
    this.orderChanges.unsubscribe();
    this.$calculateFinished.complete();
    this.calculationWanted.complete();
    this.timeChangeWanted.complete();
  }

  private isCalOrderAfterChangedPayment(
    previous: PaymentDescriptor | null,
    next: PaymentDescriptor,
  ): boolean {
    if (isSameMethod(previous, next)) return false;
    return (
      [previous, next].some(
        (method) => method?.gateway === 'mpgsqrlinktopay' || method?.name === 'ewallet',
      ) || this.creditcardDiscountService.checkCreditCardDiscount(this.displayOrder?.promotions, 'cardprefix')
    );
  }
}

/** The address carries flags as texts. */
function isOn(flag: unknown): boolean {
  return !!flag && flag !== 'false';
}
