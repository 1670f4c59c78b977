import { addUpAmounts, cents } from './bill';
import { readList, type Json } from './lines';

const SUMMED = [
  ...['total', 'discount', 'handling', 'service', 'shipping', 'tax', 'tips'],
  ...['grandTotal', 'chargeAmount', 'usedPointsForItem'],
];

/**
 * A table's bill is the sum of the orders that its guests have placed, with the coupons, codes and member prices of each. Whoever pays
 * changes none of that, and can only give a larger tip.
 */
export function priceTableBill(orders: Json[], payer: Json = {}) {
  const all = (field: string) => orders.flatMap((order) => readList(order[field]));
  const sums = Object.fromEntries(
    SUMMED.map((field) => [field, orders.reduce((sum, order) => sum + cents(order[field]), 0)]),
  );
  const moreTips = Math.max(0, cents(payer['tips']) - (sums['tips'] ?? 0));
  for (const field of ['tips', 'grandTotal', 'chargeAmount']) sums[field] = (sums[field] ?? 0) + moreTips;
  return {
    ...Object.fromEntries(Object.entries(sums).map(([field, sum]) => [field, sum / 100])),
    orderitems: all('orderitems'),
    taxes: addUpAmounts(all('taxes'), 'name'),
    promotions: addUpAmounts(all('promotions'), 'id'),
    payments: all('payments'),
    // They are spent: the payer has none to bring along, and none to lose.
    ...{ offers: [], promoCode: '', promoCodes: [] },
    eqvEcreditAmt: payer['canUseEcredit'] ? sums['chargeAmount'] : undefined,
  };
}
