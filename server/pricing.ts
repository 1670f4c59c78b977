import type { Item } from './data/menu-builder';
import type { Store } from './data/stores';
import { chargesOf } from './pricing/charges';
import { readList, type Json, type Line } from './pricing/lines';

const PROMO_CODE = 'WELCOME10';

/** The prices of the last rule that is for the guest, as the app chooses them too. */
function centsOf(item: Item, { menu }: Store, isMember: boolean): number {
  const rule = menu.priceRules.filter(({ users }) => isMember || !users).at(-1);
  return Math.round(100 * (item[`price${rule?.level ?? 1}`] ?? item.price));
}

export function priceOrder(store: Store, order: Json, lines: Line[], isMember: boolean) {
  const units = lines.map(({ picks }) =>
    picks.reduce((sum, { item, quantity }) => sum + centsOf(item, store, isMember) * quantity, 0),
  );
  const total = lines.reduce((sum, { quantity }, at) => sum + quantity * (units[at] ?? 0), 0);
  const codes = [order['promoCode'], ...(Array.isArray(order['promoCodes']) ? order['promoCodes'] : [])];
  const given = [...new Set(codes.filter((code): code is string => typeof code === 'string' && code !== ''))];
  const accepted = given.filter((code) => code.toUpperCase() === PROMO_CODE).slice(0, 1);
  const discount = accepted.length ? Math.round(total / 10) : 0;
  const handling = order['type'] === 'delivery' ? Math.round(100 * store.menu.deliveryCharge) : 0;
  const tips = Math.max(0, Math.round(100 * (Number(order['tips']) || 0)));
  const { service, tax, taxes } = chargesOf(store, total, discount);
  const grandTotal = total - discount + service + tax + handling + tips;
  return {
    storeId: store.id,
    type: order['type'],
    orderitems: readList(order['orderitems']).map((line, at) => ({ ...line, total: (units[at] ?? 0) / 100 })),
    total: total / 100,
    discount: discount / 100,
    fullDiscount: discount / 100,
    handling: handling / 100,
    service: service / 100,
    shipping: 0,
    tips: tips / 100,
    tax: tax / 100,
    taxes,
    grandTotal: grandTotal / 100,
    chargeAmount: grandTotal / 100,
    promotions: accepted.map((code) => ({
      id: 1,
      name: 'Welcome: 10 % off',
      amount: discount / 100,
      conditions: [{ type: 'code', code }],
      benefits: [{ type: 'percent', percent: 10 }],
    })),
    promoCode: accepted[0] ?? '',
    promoCodes: accepted,
    failedPromos: given
      .filter((code) => !accepted.includes(code))
      .map((id) => ({ id, failedReason: 'This code is not valid.' })),
    gifts: [],
    payments: [],
    offers: [],
    usedPointsAmt: 0,
    usedCashCouponAmt: 0,
    eqvEcreditAmt: 0,
    availableUnlockDiscountIds: [],
    availableUnlockDiscounts: {},
    availableUnlockItemDiscounts: {},
  };
}
