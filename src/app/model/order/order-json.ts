import type { Json } from '../data';
import { toOrderItemData } from '../items/item-json';
import type { Order } from './order';
import { toOfferData } from '../discounts/offer-json';

/** The order as it is posted and stored; only the checkout asks for positive quantities. */
export function toOrderData(order: Order, onlyPositiveQty = false): Json {
  const isNumber = (value: unknown): value is number => typeof value === 'number' && !Number.isNaN(value);
  return {
    total: order.total,
    grandTotal: order.grandTotal,
    itemsCount: order.itemsCount,
    discount: order.discount,
    discountCode: order.discountCode,
    promoCode: order.promoCode,
    promoCodes: order.promoCodes,
    storeId: order.storeId,
    courtId: order.courtId,
    type: order.type,
    charge: order.charge,
    uuid: order.uuid,
    payFee: order.payFee,
    serviceCharge: order.serviceCharge,
    handling: order.handling,
    ...whenSet(order, ['sub', 'source', 'container']),
    sourceUrl: order.sourceUrl,
    email: order.email,
    note: order.note,
    loveCode: order.loveCode,
    companyCode: order.companyCode,
    ereceipt: order.ereceipt,
    batchId: order.batchId,
    memberId: order.memberId,
    deviceId: order.deviceId,
    ...whenSet(order, ['receiptOption', 'spot']),
    seats: order.seats,
    ...whenSet(order, ['extra', 'session']),
    ...(isNumber(order.usedPoints) && order.usedPoints > 0 && { usedPoints: order.usedPoints }),
    ...((isNumber(order.usedPointsForItem) || isNumber(order.usedPointsToMoney)) && {
      usedPointsForItem: order.usedPointsForItem,
      usedPointsToMoney: order.usedPointsToMoney,
    }),
    canUseEcredit: order.canUseEcredit,
    eqvEcreditAmt: order.eqvEcreditAmt,
    orderitems: order.orderitems.map((line) => toOrderItemData(line, onlyPositiveQty)),
    ...(order.offers && { offers: order.offers.map(toOfferData) }),
    ...whenSet(order, ['expire', 'memberCode']),
    sequence: order.sequence,
    ...(order.multiOrderGrandTotal && {
      multiOrderDiscount: order.multiOrderDiscount,
      multiOrderGrandTotal: order.multiOrderGrandTotal,
    }),
    ...(order.subs?.length && { subs: order.subs.map((sub) => toOrderData(sub)) }),
  };
}

/** With what the guest still has to read about its lines. The backend knows that. */
export function toStoredData(order: Order): Json {
  const data = toOrderData(order);
  const lines = data['orderitems'] as Json[];
  order.orderitems.forEach(({ changes }, at) => changes && Object.assign(lines[at], { changes }));
  return order.subs?.length ? { ...data, subs: order.subs.map(toStoredData) } : data;
}

function whenSet(order: Order, keys: (keyof Order)[]): Json {
  return Object.fromEntries(keys.filter((key) => order[key]).map((key) => [key, order[key]]));
}
