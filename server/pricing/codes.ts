import { texts, type Texts } from '../data/texts';
import { ApiError } from '../http';
import { grant, type Bill } from './bill';

interface PromoCode {
  id: number;
  name: Texts;
  percent?: number;
  /** In cents. */
  off?: number;
  /** Leaves nothing to pay but the tip. */
  onTheHouse?: boolean;
}

const EXPIRED = 'EXPIRED';

/** These hold in every store. */
export const promoCodes = new Map<string, PromoCode>([
  ['WELCOME10', { id: 1, name: ['Welcome: 10 % off', '迎新九折', 'ウェルカム10%オフ'], percent: 10 }],
  ['BIG50', { id: 2, name: ['$50 voucher', '$50 現金券', '$50クーポン'], off: 5000 }],
  [
    'ONTHEHOUSE',
    { id: 3, name: ['On the house', '本店請客', 'お店のおごり'], percent: 100, onTheHouse: true },
  ],
]);

export function applyCodes(bill: Bill): void {
  const { promoCode, promoCodes: more } = bill.order;
  const given = [promoCode, ...(Array.isArray(more) ? (more as unknown[]) : [])].filter(
    (code): code is string => typeof code === 'string' && code !== '',
  );
  if (given.some((code) => code.toUpperCase() === EXPIRED))
    throw new ApiError(400, '464', 'This promo code has expired.');

  const accepted: string[] = [];
  const failedPromos = [];
  for (const code of new Set(given)) {
    const rule = promoCodes.get(code.toUpperCase());
    if (!rule || bill.promotions.some(({ id }) => id === rule.id)) {
      failedPromos.push({ id: code, failedReason: 'This code is not valid.' });
      continue;
    }
    const { id, name, percent, off = 0, onTheHouse } = rule;
    accepted.push(code);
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
  Object.assign(bill.answer, { promoCode: accepted[0] ?? '', promoCodes: accepted, failedPromos });
}
