import type { Store } from '../data/stores';
import { texts, type Texts } from '../data/texts';
import { ApiError } from '../http';
import { grant, type Bill } from './bill';
import { isUnlock } from './unlocks';

interface PromoCode {
  id: number;
  name: Texts;
  percent?: number;
  /** In cents. */
  off?: number;
  /** The least that the dishes must come to, in cents. */
  from?: number;
  /** Leaves nothing to pay but the tip. */
  onTheHouse?: boolean;
  /** Every store, unless given. */
  storeIds?: number[];
}

const EXPIRED = 'EXPIRED';

export const promoCodes = new Map<string, PromoCode>([
  ['WELCOME10', { id: 1, name: ['Welcome: 10 % off', '迎新九折', 'ウェルカム10%オフ'], percent: 10 }],
  ['BIG50', { id: 2, name: ['$50 voucher', '$50 現金券', '$50クーポン'], off: 5000 }],
  [
    'ONTHEHOUSE',
    { id: 3, name: ['On the house', '本店請客', 'お店のおごり'], percent: 100, onTheHouse: true },
  ],
  ['MINUS2', { id: 4, name: ['$2 off', '減 $2', '$2引き'], off: 200, storeIds: [610] }],
  ['FROM100', { id: 5, name: ['$15 off', '減 $15', '$15引き'], off: 1500, from: 10_000, storeIds: [610] }],
  // Looks valid; only the calculation refuses it.
  [EXPIRED, { id: 6, name: 'Expired' }],
]);

function ruleOf(code: string, store: Store): PromoCode | undefined {
  const rule = promoCodes.get(code.toUpperCase());
  return rule?.storeIds?.includes(store.id) === false ? undefined : rule;
}

/** The discount that a code stands for in a store: money off, or something that its menu unlocks. */
export function discountIdOf(code: string, store: Store): number | undefined {
  const unlocks = store.menu.discounts.filter(isUnlock);
  const unlock = unlocks.find(({ conditions }) => conditions.some((it) => it.code === code.toUpperCase()));
  return (unlock ?? ruleOf(code, store))?.id;
}

export function applyCodes(bill: Bill): void {
  const { promoCode, promoCodes: more } = bill.order;
  const given = [promoCode, ...(Array.isArray(more) ? (more as unknown[]) : [])].filter(
    (code): code is string => typeof code === 'string' && code !== '',
  );
  if (given.some((code) => code.toUpperCase() === EXPIRED))
    throw new ApiError(400, '464', 'This promo code has expired.');

  const accepted = new Map<number, string>();
  const failedPromos = [];
  for (const code of new Set(given)) {
    const id = discountIdOf(code, bill.store);
    const rule = ruleOf(code, bill.store);
    if (!id) failedPromos.push({ id: code, failedReason: 'This code is not valid.' });
    else if (rule?.from && bill.total < rule.from)
      failedPromos.push({ id, failedReason: `For orders of $${rule.from / 100} or more` });
    else if (!accepted.has(id)) {
      accepted.set(id, code);
      if (rule) takeOff(bill, rule, code);
    }
  }
  const codes = [...accepted.values()];
  Object.assign(bill.answer, { promoCode: codes[0] ?? '', promoCodes: codes, failedPromos });
}

function takeOff(bill: Bill, { id, name, percent, off = 0, onTheHouse }: PromoCode, code: string): void {
  bill.onTheHouse ||= !!onTheHouse;
  grant(bill, {
    id,
    ...texts('name', name),
    amount: percent ? Math.round((bill.total * percent) / 100) : off - (bill.used.get(id) ?? 0),
    conditions: [{ type: 'code', code }],
    benefits: [percent ? { type: 'percent', percent } : { type: 'amount', amount: off / 100 }],
    allowZeroTotal: true,
  });
}
