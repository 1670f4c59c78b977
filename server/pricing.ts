/*
 * Works out what one store's order costs. The dishes are priced at the level that holds at the
 * order's time, then a bill passes through the rules, which change it in place. Service and tax
 * come last, because they depend on the discount. A caller that prices several stalls together
 * passes the same `used` map each time, so that a later stall sees what the earlier ones have
 * used. Sums are kept in cents and divided by 100 in the answer.
 */
import type { Member } from './data/member';
import type { Item } from './data/menu-builder';
import { isWithinHours, storeMinutes } from './data/opening-hours';
import type { PriceRule } from './data/store-plan';
import type { Store } from './data/stores';
import { cents, discountOf, type Bill } from './pricing/bill';
import { applyCardDiscount } from './pricing/cards';
import { chargesOf } from './pricing/charges';
import { applyCodes } from './pricing/codes';
import { applyCoupons } from './pricing/coupons';
import { applyDelivery } from './pricing/delivery';
import { applyIdentifications } from './pricing/identifications';
import { readList, type Json, type Line } from './pricing/lines';
import { applyOffers } from './pricing/offers';
import { applyPoints } from './pricing/points';
import { applyUnlocks } from './pricing/unlocks';

/** In this order: a later rule sees what the earlier ones have taken off. */
const rules: ((bill: Bill) => void)[] = [
  applyCodes,
  applyOffers,
  applyCoupons,
  applyUnlocks,
  applyIdentifications,
  applyCardDiscount,
  applyPoints,
  applyDelivery,
];

/** The price level of an order, as the app chooses it too: a rule for members goes before those for everybody. */
function levelOf({ menu, timezone }: Store, order: Json, isMember: boolean): PriceRule['level'] {
  // The pickup time goes before the schedule. A missing, zero or unreadable time is passed on as
  // undefined.
  const minute = storeMinutes(timezone, Number(order['pickupTime'] ?? order['schedule']) || undefined);
  const rules = menu.priceRules.filter(({ openings }) => !openings || isWithinHours(openings, minute));
  // The first fitting rule wins, so the order of the store's rules matters. A member without a
  // rule of their own gets the one for everybody, and without that the level is 1.
  const own = isMember ? rules.find(({ users }) => users) : undefined;
  return (own ?? rules.find(({ users }) => !users))?.level ?? 1;
}

/**
 * At level 2 this takes `price2`, or the plain `price` if the item has none.
 */
const centsOf = (item: Item, level: PriceRule['level']) => cents(item[`price${level}`] ?? item.price);

/** One store's order as the checkout shows it and as it is charged. */
export function priceOrder(
  store: Store,
  order: Json,
  lines: Line[],
  member?: Member,
  used: Bill['used'] = new Map(),
) {
  const level = levelOf(store, order, !!member?.membership);
  // The price of one piece of each line, by the line's position. A dish at 12.50 with two extras
  // at 1.00 is 1250 + 2 × 100 = 1450; ordered twice, it adds 2900 to the total.
  const units = lines.map(({ picks }) =>
    picks.reduce((sum, { item, quantity }) => sum + centsOf(item, level) * quantity, 0),
  );
  const total = lines.reduce((sum, { quantity }, at) => sum + quantity * (units[at] ?? 0), 0);
  const bill: Bill = {
    store,
    order,
    lines,
    member,
    total,
    used,
    promotions: [],
    fullDiscount: 0,
    onTheHouse: false,
    shipping: 0,
    prepaid: 0,
    answer: {},
    tips: Math.max(0, cents(order['tips'])),
  };
  for (const rule of rules) rule(bill);

  // Read after the rules have run: `shipping` starts at 0, and an earlier copy would miss what
  // they set.
  const { shipping, tips } = bill;
  const discount = discountOf(bill);
  // On the house, service and tax are worked out on nothing, while the dishes and their discount
  // still count in the sum below.
  const { service, tax, taxes } = bill.onTheHouse
    ? chargesOf(store, 0, 0)
    : chargesOf(store, total, discount);
  // For example 2900 - 290 + 261 + 258 + 0 + 100 = 3229, answered as 32.29. What points cover
  // comes off `chargeAmount` and not off this sum.
  const grandTotal = total - discount + service + tax + shipping + tips;
  // The rules' own fields are spread last, so they replace the empty defaults above them, and a
  // failed order carries its status and exception along with its figures.
  return {
    storeId: store.id,
    type: order['type'],
    orderitems: readList(order['orderitems']).map((line, at) => ({ ...line, total: (units[at] ?? 0) / 100 })),
    total: total / 100,
    discount: discount / 100,
    fullDiscount: bill.fullDiscount / 100,
    handling: 0,
    service: service / 100,
    shipping: shipping / 100,
    tips: tips / 100,
    tax: tax / 100,
    taxes,
    grandTotal: grandTotal / 100,
    chargeAmount: (grandTotal - bill.prepaid) / 100,
    // In cents, and only for who means to pay with the e-wallet.
    eqvEcreditAmt: order['canUseEcredit'] ? grandTotal - bill.prepaid : undefined,
    promotions: bill.promotions.map((promotion) => ({ ...promotion, amount: promotion.amount / 100 })),
    gifts: [],
    payments: [],
    offers: [],
    usedPointsAmt: 0,
    usedCashCouponAmt: 0,
    availableUnlockDiscounts: {},
    ...bill.answer,
  };
}
