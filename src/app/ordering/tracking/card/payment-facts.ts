import { type PlacedOrder, getWaivePayments } from '../../../model/order/placed-order';
import type { PaymentFacts } from '../receipt/total-rows';
import { paymentLabel } from './payment-label';
import { type ReceiptField, receiptChoice } from './receipt-choice';

export function paymentFacts(
  order: PlacedOrder,
  receiptFields: readonly ReceiptField[] | null,
): PaymentFacts {
  const points = order.payments?.filter(({ type, detail }) => type === 'points' && detail).at(-1)?.detail;
  return {
    paymentString: paymentLabel(order),
    ...(points && {
      pointDisplay: points.usedPoints || points.quantity,
      pointPayAmount: Number(points.total ?? 0),
    }),
    ...receiptChoice(order.receiptOption, receiptFields),
    waivePayments: getWaivePayments(order),
  };
}
