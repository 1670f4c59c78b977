import { TipChoice } from '../../payment/framework/price/tip-choice';
import { Benefits } from './calculation/benefits';
import { Calculation } from './calculation/calculation';
import { CalculationAnswer } from './calculation/calculation-answer';
import { CheckoutStart } from './checkout-start';
import { CartEdit } from './edits/cart-edit';
import { DetailEdits } from './edits/detail-edits';
import { HotelRoomCheck } from './edits/hotel-room';
import { PersonChange } from './edits/person-change';
import { Recommendations } from './edits/recommendations';
import { RiderNote } from './edits/rider-note';
import { MethodSearch } from './payment-host/method-search';
import { PaymentHost } from './payment-host/payment-host';
import { PaymentUnderWay } from './payment-host/payment-under-way';
import { CheckoutAgreements } from './placing/checkout-agreements';
import { MiniApps } from './placing/mini-apps';
import { OrderChecks } from './placing/order-checks';
import { OrderQuestions } from './placing/order-questions';
import { PayStep } from './placing/pay-step';
import { PlaceOrder } from './placing/place-order';
import { Repayment } from './placing/repayment';
import { TableOrder } from './placing/table-order';
import { AppLinkReturn } from './posting/app-link-return';
import { Landing } from './posting/landing';
import { OrderPosting } from './posting/order-posting';
import { RecentOrderCheck } from './posting/recent-order-check';
import { BenefitRules } from './state/benefit-rules';
import { CheckoutScroll } from './state/checkout-scroll';
import { CheckoutState } from './state/checkout-state';
import { ContactForm } from './state/contact-form';
import { MemberRefresh } from './state/member-refresh';
import { OrderBody } from './state/order-body';
import { PromoCodes } from './state/promo-codes';

/** The classes of one visit of the checkout. They end with the page, and its views inject them. */
export const checkoutProviders = [
  CheckoutState,
  ContactForm,
  BenefitRules,
  OrderBody,
  TipChoice,
  CheckoutScroll,
  MethodSearch,
  PaymentUnderWay,
  PaymentHost,
  PromoCodes,
  CalculationAnswer,
  Calculation,
  Benefits,
  HotelRoomCheck,
  DetailEdits,
  RiderNote,
  CartEdit,
  Recommendations,
  MemberRefresh,
  PersonChange,
  AppLinkReturn,
  Landing,
  RecentOrderCheck,
  OrderPosting,
  OrderChecks,
  OrderQuestions,
  CheckoutAgreements,
  MiniApps,
  PayStep,
  TableOrder,
  Repayment,
  PlaceOrder,
  CheckoutStart,
];
