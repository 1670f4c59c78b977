import type { Member } from '../data/member';
import type { Store } from '../data/stores';
import type { Json, Line } from './lines';

/** A discount that applies. Amounts are in cents. */
export interface Promotion {
  id: number;
  name: string;
  amount: number;
  conditions: Json[];
  benefits: Json[];
  allowZeroTotal?: boolean;
}

/** An order while it is being worked out; each rule adds to it. Amounts are in cents. */
export interface Bill {
  store: Store;
  /** As it was posted: what the guest asks for. Its prices count for nothing. */
  order: Json;
  lines: Line[];
  member?: Member;
  /** The dishes, before discounts. */
  total: number;
  promotions: Promotion[];
  /** What the discounts would give if the order were large enough. */
  fullDiscount: number;
  /** In a food court: what the stalls before this one have used of each discount, by its id. */
  used: Map<number, number>;
  /** Neither service nor delivery is charged. */
  onTheHouse: boolean;
  shipping: number;
  tips: number;
  /** What points cover of the sum. */
  prepaid: number;
  /** Further fields of the answer, as the app reads them. */
  answer: Json;
}

export const cents = (amount: unknown): number => Math.round(100 * (Number(amount) || 0));

export function discountOf({ promotions }: Bill): number {
  return promotions.reduce((sum, { amount }) => sum + amount, 0);
}

/** Takes off no more than is left of the dishes. */
export function grant(bill: Bill, promotion: Promotion): void {
  const amount = Math.min(promotion.amount, bill.total - discountOf(bill));
  bill.fullDiscount += promotion.amount;
  bill.promotions.push({ ...promotion, amount });
  bill.used.set(promotion.id, (bill.used.get(promotion.id) ?? 0) + amount);
}

/** Taxes or discounts of several orders: one for each value of `key`, with their amounts added up. */
export function addUpAmounts<T extends { amount?: unknown }>(records: T[], key: keyof T) {
  const sums = new Map<unknown, T & { amount: number }>();
  for (const record of records) {
    const amount = (cents(sums.get(record[key])?.amount) + cents(record.amount)) / 100;
    sums.set(record[key], { ...record, amount });
  }
  return [...sums.values()];
}

/** The order keeps its figures, but can't be placed. */
export function fail(bill: Bill, code: number, key: string, extras?: Json): void {
  Object.assign(bill.answer, { status: 'failed', exception: { code, key, extras } });
}
