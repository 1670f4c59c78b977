import { accountOf } from '../data/accounts';
import type { Member } from '../data/member';
import { couponsOf } from '../data/rewards';
import { cents, grant, type Bill } from './bill';
import { readList, type Json } from './lines';
import { isStandingOffer } from './offers';

function chosenCoupons(memberId: string | undefined, order: Json) {
  const member = accountOf(memberId ?? '')?.member;
  const chosen = readList(order['offers']).map(({ id }) => Number(id));
  return member ? couponsOf(member).filter(({ id, used }) => chosen.includes(id) && !used) : [];
}

/** Takes off the coupons that a member has brought along from the rewards page. */
export function applyCoupons(bill: Bill): void {
  const now = Date.now();
  const valid = chosenCoupons(bill.member?.id, bill.order).filter(
    ({ start, expire, reward }) => start <= now && now <= expire && !bill.used.has(reward.id),
  );
  if (!valid.length) return;
  for (const { reward } of valid) {
    const { id, name, discount } = reward;
    grant(bill, {
      ...{ id, name, amount: cents(discount.amount), allowZeroTotal: true },
      conditions: [{ type: 'reward', code: `${id}` }],
      benefits: [{ type: 'amount', amount: discount.amount }],
    });
  }
  for (const list of ['offers', 'availableOffers'])
    bill.answer[list] = [...readList(bill.answer[list]), ...valid];
}

/** An offer that the order's sender does not hold is somebody else's. */
export function hasForeignOffer(sender: Member | undefined, order: Json): boolean {
  const member = accountOf(sender?.id ?? '')?.member;
  const own = member ? couponsOf(member).map(({ id }) => id) : [];
  return readList(order['offers']).some(
    ({ id }) => !own.includes(Number(id)) && !(member?.membership && isStandingOffer(id)),
  );
}

export function spendCoupons(memberId: string | undefined, order: Json): void {
  for (const coupon of chosenCoupons(memberId, order))
    Object.assign(coupon, { used: true, usedDate: Date.now() });
}
