import type { Json } from '../data';
import type { Offer } from '../discounts/offer';
import type { ReceiptOption } from '../member/member-records';
import type { PickupPoint } from '../store/store-records';
import type { MaskedCard } from './payment';
import type { TaxEntry } from './tax';

type Id = number | string;

/** Who brings a delivery. */
export interface Courier {
  name?: string;
  partner?: string;
  /** The least that an order must come to. */
  minimum?: number;
  fee?: number;
}

/** A discount that the backend has applied. */
export interface AppliedPromotion {
  id: number;
  name?: string;
  amount?: number;
  conditions?: { type?: string; code?: string }[];
  benefits?: { type?: string }[];
  /** The order may be placed although nothing is left to pay. */
  allowZeroTotal?: boolean;
}

/** Why an order with the status "failed" can't be placed as it is. */
export interface CalculationException {
  /** The text for the guest. */
  key?: string;
  code?: Id;
  needRetry?: boolean;
  extras?: { minDeliveryTotal?: number };
}

/** By discount id: the member's offers that carry the discount. */
type OffersByDiscount = Record<string, { offerIds?: Id[] | null } | undefined>;

/** What the guest has brought or typed to pay less. */
export interface OrderBenefits {
  promoCode: string | null;
  promoCodes: string[];
  couponSetKeyMap: Record<string, Id>;
  selectedOffers: Offer[];
  bundledOffer: Offer[];
  brought: unknown[];
}

/**
 * What the guest has said at the checkout for this cart, and for no other. It comes back with it: who has named an allergy once doesn't
 * look for it again. What they haven't touched is missing, and has its default.
 */
export interface CartWishes {
  /** Whom the order is for. */
  name?: string;
  email?: string;
  /** With its "+". */
  countryCode?: string;
  phone?: string;
  phoneNotify?: boolean | null;
  /** By e-mail. */
  receipt?: boolean | null;
  note?: string;
  additionalDetails?: string;
  notesToRider?: string;
  cutlery?: boolean;
  contactless?: boolean;
  marketing?: boolean;
  /** The order counts for the green points. */
  joinsGreenPoints?: boolean;
  /** By the id of the agreement. */
  agreed?: Record<string, boolean>;
  pickupMethod?: PickupMethodChoice;
  pickupPoint?: PickupPoint;
  receiptOption?: Pick<ReceiptOption, 'type' | 'subType' | 'value'>;
  /** As it was tapped: a share stays a share. */
  tip?: { value?: number; percentage?: number; isCustom?: boolean };
  /** Points that pay a part of it. */
  points?: number;
  /** Accessories that the store adds by itself have come. They come once: who takes one out doesn't want it. */
  givenAccessories?: Id[];
  phCards?: PhDiscountCard[];
  /** The diners who share the discount of those cards. */
  groupSize?: number;
}

/** The identity card of a senior citizen or a person with disability, as it is shown in the Philippines. */
export interface PhDiscountCard {
  role: 'elder' | 'disability';
  name: string;
  number: string;
  imageId?: number | string | null;
}

/** An order as the backend has worked it out. Its figures hold over the app's own. */
export interface CalculatedOrder {
  orderitems?: Json[];
  /** The orders of a food court's stores. */
  subs?: CalculatedOrder[];
  status?: string;
  exception?: CalculationException;

  /** Before discounts. */
  total?: number;
  discount?: number;
  /** What the promo codes would give if the order were large enough. */
  fullDiscount?: number;
  service?: number;
  handling?: number;
  shipping?: number;
  tips?: number;
  tax?: number;
  taxes?: TaxEntry[];
  grandTotal?: number;
  /** What is left to pay after points and coupons. */
  chargeAmount?: number;
  /** Parts that are paid already; the type "points" is points used as cash. */
  payments?: { type?: string; name?: string; amount?: number }[];
  courier?: Courier;

  promotions?: AppliedPromotion[];
  gifts?: unknown[];
  promoCode?: string | null;
  promoCodes?: string[] | null;
  failedPromos?: { id: Id; failedReason?: string }[];
  maskedCard?: MaskedCard;

  usablePoints?: number;
  maxUsablePoints?: number;
  usedPoints?: number;
  usedPointsAmt?: number;
  usedCashCouponAmt?: number;
  /** The amount in the units of the e-wallet. */
  eqvEcreditAmt?: number;

  offers?: { id: number; reward?: { extra?: { alone?: boolean } } }[];
  availableOffers?: Json[];
  unavailableOffers?: Json[];
  availableUnlockDiscountIds?: Id[] | null;
  availableUnlockDiscounts?: OffersByDiscount | null;
  availableUnlockItemDiscounts?: OffersByDiscount | null;
}

/** What is calculated and posted: the order's own JSON and what the guest has added at the checkout. */
export interface OrderPostBody {
  uuid?: string;
  type?: string;
  storeId?: Id;
  courtId?: Id;
  brandId?: Id;
  groupId?: Id;
  spot?: string;
  seats?: number;
  /** Only ever here: the order itself is stored, and must not keep a card's token. */
  charge?: object;
  passcode?: string;
  source?: string;
  extra?: Json;

  onpremise?: boolean;
  referral?: string | null;
  qrId?: string | null;
  version?: string;
  locale?: string;
  trackerUrl?: string;
  session?: string | null;
  deviceId?: string;
  fingerprint?: string;
  submit?: number;

  member?: object;
  memberCode?: string;
  username?: string;
  countryCode?: string;
  phone?: string;
  phoneNotify?: boolean;
  email?: string;
  emailReceipt?: boolean;
  marketing?: boolean;
  ageVerified?: boolean;
  programs?: string[];

  note?: string;
  cutlery?: boolean;
  contactless?: boolean;
  addressId?: Id;
  schedule?: number;
  pickupId?: Id;
  pickupTime?: number | null;
  pickupMethod?: string;
  pickupInfo?: object;
  pickupPointId?: Id;

  promoCode?: string | null;
  promoCodes?: string[] | null;
  offers?: object[];
  usedPoints?: number;
  identifications?: object[];
  groupSize?: number;
  tips?: number;
  codIntendedPayAmount?: number;
  canUseEcredit?: number;
  eqvEcreditAmt?: number;
  usedEcredit?: number;
  [field: string]: unknown;
}

/** How a takeaway order is handed over. */
export interface PickupMethodChoice {
  /** `label` is a text key. */
  method?: { label: string; code: string };
  info?: { vehicle?: string; plate?: string; vehicleColor?: string; note?: string } | null;
}
