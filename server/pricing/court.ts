import { findCourt } from '../data/courts';
import type { Member } from '../data/member';
import { findStore } from '../data/stores';
import { ApiError } from '../http';
import { priceOrder } from '../pricing';
import { addUpAmounts, cents } from './bill';
import { allowTogether } from './delivery';
import { readLines, readList, type Json } from './lines';
import { pointsOf } from './points';

const SUMMED = [
  ...['total', 'discount', 'service', 'handling', 'shipping', 'tax', 'tips'],
  ...['grandTotal', 'chargeAmount', 'usedPointsAmt', 'usedPointsForItem'],
];

/** The stalls that have something to cook, each with its own figures. The guest's codes hold at all; the tip goes to the first. */
export function priceStalls(order: Json, member?: Member) {
  const { type, promoCode, promoCodes, offers, charge, canUseEcredit, tips } = order;
  const used = new Map<number, number>();
  const court = findCourt(order['courtId']);
  const subs = readList(order['subs']);
  if (!subs.every((sub) => court.stores.some(({ id }) => id === Number(sub['storeId']))))
    throw new ApiError(400, 'FOREIGN_STORE', `${court.name} has no such stall.`);
  const stalls = subs
    .filter((sub) => readList(sub['orderitems']).length)
    .map((sub, at) => {
      const common = { type, promoCode, promoCodes, offers, charge, canUseEcredit };
      const body: Json = { ...sub, ...common, tips: at ? 0 : tips };
      const store = findStore(sub['storeId']);
      return { body, store, lines: readLines(store, body, true) };
    });
  const needed = stalls.reduce((sum, { lines }) => sum + pointsOf(lines), 0);
  let asCash = 0;
  const answers = stalls.map(({ body, store, lines }) => {
    // What the other stalls take from the member's points is no longer there for this one.
    const payer = withFewerPoints(member, asCash + needed - pointsOf(lines));
    const asked = { ...body, usedPoints: (Number(order['usedPoints']) || 0) - asCash };
    const priced = priceOrder(store, asked, lines, payer, used);
    const usedPoints = Number((priced as Json)['usedPoints'] ?? 0);
    asCash += usedPoints;
    return { body: { ...body, usedPoints }, store, lines, priced };
  });
  allowTogether(answers.map(({ priced }) => priced));
  return answers;
}

function withFewerPoints(member: Member | undefined, points: number): Member | undefined {
  const { membership } = member ?? {};
  if (!member || !membership) return member;
  return {
    ...member,
    membership: { ...membership, usablePoints: Number(membership['usablePoints'] ?? 0) - points },
  };
}

/** The order over all stalls. */
export function priceCourt(subs: ReturnType<typeof priceOrder>[]) {
  const sum = (records: Json[], field: string) =>
    records.reduce((total, record) => total + cents(record[field]), 0) / 100;
  const promotions = addUpAmounts(
    subs.flatMap((sub) => sub.promotions),
    'id',
  );
  const cashing: Json[] = subs.filter((sub) => 'usablePoints' in sub);
  const [usedPoints, maxUsablePoints, amount] = ['usedPoints', 'maxUsablePoints', 'usedPointsAmt'].map(
    (field) => sum(cashing, field),
  );
  const detail = { usedPoints, total: amount, amount };
  // What the last stall could not use of a voucher is lost.
  const last = subs.at(-1);
  const lost = cents(last?.fullDiscount) - cents(last?.discount);
  return {
    ...subs[0],
    ...subs.find((sub) => 'exception' in sub),
    ...Object.fromEntries(SUMMED.map((field) => [field, sum(subs, field)])),
    fullDiscount: (cents(sum(subs, 'discount')) + lost) / 100,
    eqvEcreditAmt: subs[0]?.eqvEcreditAmt && cents(sum(subs, 'chargeAmount')),
    ...(cashing[0] && {
      ...{ usablePoints: cashing[0]['usablePoints'], maxUsablePoints, usedPoints },
      payments: usedPoints ? [{ type: 'points', waivePayment: true, amount, detail }] : [],
    }),
    taxes: subs.flatMap(({ taxes, storeId }) => taxes.map((tax) => ({ ...tax, storeId }))),
    promotions,
    availableUnlockItemDiscounts: Object.assign(
      {},
      ...subs.map((sub: Json) => sub['availableUnlockItemDiscounts']),
    ) as Json,
    orderitems: [],
    multi: true,
    subs,
  };
}
