import { type ShownTax, type TaxType, positiveTaxes, taxTypeOf } from '../../../model/order/tax-summary';

export interface ShownPromotion {
  name?: string;
  amount?: number;
  benefits?: readonly { type?: string }[] | null;
}

/** The server's figures of an order, whether it is only calculated or already placed. */
export interface PricedOrder {
  type?: string;
  total?: number;
  taxes?: readonly ShownTax[] | null;
  tax?: number;
  handling?: number;
  service?: number;
  shipping?: number;
  promotions?: readonly ShownPromotion[] | null;
  tips?: number;
  grandTotal?: number;
  payments?: readonly object[] | null;
  chargeAmount?: number;
  usedPointsForItem?: number;
  subs?: readonly unknown[] | null;
}

export const priceRows = [
  'points',
  'subtotal',
  'inclusiveTax',
  'pickupCharge',
  'serviceCharge',
  'exclusiveTax',
  'deliveryFee',
  'promos',
  'tips',
  'grandTotal',
  'waivePayments',
  'chargeAmount',
] as const;

export type PriceRow = (typeof priceRows)[number];

/** These benefits take nothing off the price. */
const otherBenefits = ['gift', 'unlock', 'cashcoupon', 'stamp', 'bonusPoint', 'offer', 'unlockItem'];

export function getPromos({ promotions }: PricedOrder): ShownPromotion[] {
  return (promotions ?? []).filter(
    ({ benefits }) => !benefits?.length || benefits.some(({ type = '' }) => !otherBenefits.includes(type)),
  );
}

/** Where the taxes come to nothing, the prices are all that there is to pay. */
export function taxesHasInclusive({ taxes }: PricedOrder): TaxType {
  if (!taxes) return 'none';
  const levied = positiveTaxes(taxes);
  return levied.length ? taxTypeOf(levied) : 'inclusive';
}
