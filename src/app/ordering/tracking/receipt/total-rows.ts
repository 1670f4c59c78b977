import type { Named, PlacedOrder, PlacedPayment } from '../../../model/order/placed-order';
import { type TaxType, positiveTaxes } from '../../../model/order/tax-summary';

/** What the totals tell about the payment, worked out once for an order. */
export interface PaymentFacts {
  /** A text key or a plain label; empty when the method has none. */
  paymentString: string;
  pointDisplay?: number;
  pointPayAmount?: number;
  receiptOptionString?: object;
  receiptOptionValue?: object | false;
  waivePayments: PlacedPayment[];
}

export interface Totals {
  order: PlacedOrder;
  payment: PaymentFacts;
  taxType: TaxType;
  showsPrices: boolean;
  showsRemark: boolean;
}

export interface TotalRow {
  /** Its name in a brand's layout. */
  title: string;
  when?(totals: Totals): unknown;
  /** Shows also where the figures are hidden. */
  isBesideFigures?: boolean;
  /** A row without these two has a look of its own. The tax has both. */
  labels?(order: PlacedOrder): string[];
  amount?(order: PlacedOrder): number | undefined;
  /** For the brands' style sheets. */
  hooks?: string;
}

type Figure = 'shipping' | 'handling' | 'service' | 'rounding' | 'tips';

const isPositive = (amount: number | undefined) => (amount ?? 0) > 0;

function charge(title: string, field: Figure, labels: string | TotalRow['labels'], hooks?: string): TotalRow {
  return {
    title,
    hooks,
    when: ({ order }) => isPositive(order[field]),
    labels: typeof labels === 'string' ? () => [labels] : labels,
    amount: (order) => order[field],
  };
}

function shippingLabels({ type, address, takeout, pickupStore }: PlacedOrder): string[] {
  const isCatering = type === 'catering';
  return [
    ...(type === 'delivery' || (isCatering && address) ? ['byod.components.order-card.delivery-charge'] : []),
    ...(takeout || (isCatering && pickupStore) ? ['byod.components.order-card.pick-up-charge'] : []),
  ];
}

/** Without the name of a method the row says "Paid", which an order that still waits for its money must not. */
function tellsPayment({ order, payment }: Totals): boolean {
  const isAtTill = order.type === 'byod' || order.type === 'pos';
  return !isAtTill && isPositive(order.total) && (!!payment.paymentString || order.paid !== false);
}

/** In the order in which they show where a brand names none. */
export const totalRows: TotalRow[] = [
  {
    title: 'receiptOption',
    isBesideFigures: true,
    when: ({ order, payment }) => order.receiptOption && payment.receiptOptionString,
  },
  {
    title: 'paymentMethod',
    when: tellsPayment,
  },
  { title: 'points', when: ({ order }) => order.usedPointsForItem },
  { title: 'subtotal' },
  { title: 'inclusiveTax', when: ({ showsPrices }) => showsPrices },
  {
    title: 'exclusiveTax',
    when: ({ showsPrices, taxType }) => showsPrices && (taxType === 'exclusive' || taxType === 'mixed'),
    labels: () => ['byod.components.order-card.tax'],
    amount: ({ tax }) => tax,
  },
  charge('shipping', 'shipping', shippingLabels),
  charge('pickUpCharge', 'handling', 'byod.components.order-card.pick-up-charge', 'item-takeout-box'),
  charge('serviceCharge', 'service', 'byod.components.order-card.service-charge-amount'),
  { title: 'discount', when: ({ order }) => isPositive(order.discount) },
  charge('rounding', 'rounding', 'byod.components.order-card.rounding'),
  charge('tips', 'tips', 'byod.components.order-card.tips'),
  { title: 'total' },
  // Below the total, which they pay a part of.
  { title: 'totalPoints', when: ({ payment }) => payment.pointDisplay },
  { title: 'waivePayments' },
  { title: 'createdAt' },
  {
    title: 'note',
    when: ({ order, showsRemark }) =>
      order.note && showsRemark && order.type !== 'dinein' && order.type !== 'takeaway',
  },
  { title: 'chargeDesc', isBesideFigures: true },
];

/** What comes on top of the dishes. */
export const chargesOf = (order: PlacedOrder): TotalRow[] =>
  totalRows.filter(({ amount }) => isPositive(amount?.(order)));

/** The till's own receipt has the figures; and a menu that hides totals still owes the guest any fee or tax. */
export function showsFigures(order: PlacedOrder, hideTotal?: boolean): boolean {
  const hasMore =
    isPositive(order.shipping) || isPositive(order.tax) || positiveTaxes(order.taxes).length > 0;
  return !order.posReceipt && (!hideTotal || hasMore);
}

export function waivedLabel(payment: PlacedPayment): Named | string {
  return payment.name ? payment : `byod.components.order-card.waive-payment.${payment.type}`;
}
