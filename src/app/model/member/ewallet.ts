import type { Member, Membership } from './member';

/** A member's stored credit, in the smallest units of its currency. */
export interface Ecredit {
  balance?: number;
  currency?: string;
  currencySign?: string;
  /** Decimal places of the currency that the units stand for. */
  smallestCurrencyUnit?: number;
}

interface Holder {
  ecredit?: Ecredit;
}

/** The record whose credit counts: the member, or else the one inside the membership. */
export function ecreditHolder(member?: Member | null, membership?: Membership | null): Holder | undefined {
  const holders = [member, membership?.['member']] as unknown as (Holder | null | undefined)[];
  return holders.find((holder) => holder?.ecredit) ?? undefined;
}

export function ecreditOf(member?: Member | null, membership?: Membership | null): Ecredit | undefined {
  return ecreditHolder(member, membership)?.ecredit;
}

/** Money per stored unit. */
export function ecreditRatio(smallestCurrencyUnit?: number): number {
  return smallestCurrencyUnit ? 1 / 10 ** smallestCurrencyUnit : 1;
}
