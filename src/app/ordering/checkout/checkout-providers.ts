import { Benefits } from './calculation/benefits';
import { Calculation } from './calculation/calculation';
import { CalculationAnswer } from './calculation/calculation-answer';
import { PromoCodes } from './calculation/promo-codes';
import { CheckoutStart } from './checkout-start';
import { CartEdit } from './edits/cart-edit';
import { DetailEdits } from './edits/detail-edits';
import { HotelRoomCheck } from './edits/hotel-room';
import { MemberRefresh } from './edits/member-refresh';
import { Recommendations } from './edits/recommendations';
import { RiderNote } from './edits/rider-note';
import { PaymentHost } from './payment-host/payment-host';
import { AppLinkReturn } from './posting/app-link-return';
import { BenefitRules } from './state/benefit-rules';
import { CheckoutScroll } from './state/checkout-scroll';
import { CheckoutState } from './state/checkout-state';
import { ContactForm } from './state/contact-form';
import { OrderBody } from './state/order-body';

/** The classes of one visit of the checkout. They end with the page, and its views inject them. */
export const checkoutProviders = [
  CheckoutState,
  ContactForm,
  BenefitRules,
  OrderBody,
  CheckoutScroll,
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
  AppLinkReturn,
  CheckoutStart,
];
