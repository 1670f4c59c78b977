import { inDays } from './loyalty';
import type { Member } from './member';
import { place } from './place';
import { texts } from './texts';

export const LARGEST_TOP_UP = 500;

/** In cents: what a top-up costs where that is less than it brings. */
export const topUpDeals: Record<number, number | undefined> = { 5000: 4500 };

const topUps = [
  { id: 20001, price: 10 },
  { id: 20002, price: 20 },
  { id: 20003, price: 50, ...texts('desc', ['Pay only $45', '只需付 $45', 'お支払いは $45 のみ']) },
];

const itemsByStore: Record<number, object[] | undefined> = { 2000: topUps, 2001: [] };

/** The stores that sell nothing but credit. */
export function creditStore(id: unknown) {
  const items = itemsByStore[Number(id)];
  const groupId = `${Number(id)}-IGecredit`;
  return (
    items && {
      ...{ id: Number(id), name: 'E-wallet', ...place, smallestCurrencyUnit: 2 },
      crm: { ecreditPolicy: { allowFreeInput: true, freeInputMax: LARGEST_TOP_UP } },
      menu: { ecredit: { groupIds: [groupId] }, groups: [{ id: groupId, items }] },
    }
  );
}

export function movement(subtype: 'add' | 'deduct', cents: number, details?: unknown, create = Date.now()) {
  const amountForDisplay = (cents / 100).toFixed(2);
  return { type: 'ecredit', subtype, create, details, amount: cents, amountForDisplay, currencySign: '$' };
}

/** They add up to the $25 with which the Gold members start. */
const firstMovements = () => [
  movement('deduct', 1520, undefined, inDays(-2)),
  movement('deduct', 980, undefined, inDays(-9)),
  movement('add', 5000, 'creditcard', inDays(-15)),
];

/** By member id. */
const movements = new Map<string, ReturnType<typeof movement>[]>();

/** The list itself, the newest first. */
export function movementsOf({ id, membership }: Member) {
  const list = movements.get(id) ?? (membership?.['referralCode'] ? firstMovements() : []);
  movements.set(id, list);
  return list;
}
