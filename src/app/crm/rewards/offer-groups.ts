import type { Offer } from '../../model/discounts/offer';

export type RewardType = 'active' | 'redeemable' | 'used' | 'expired';

type Dated = Pick<Offer, 'used' | 'usedDate' | 'start' | 'expire' | 'create'>;
type Moment = Exclude<keyof Dated, 'used'>;

const ascending = (field: Moment) => (a: Dated, b: Dated) => (a[field] ?? 0) - (b[field] ?? 0);
const descending = (field: Moment) => (a: Dated, b: Dated) => ascending(field)(b, a);

const orders = new Map([
  ['createDesc', descending('create')],
  ['createAsc', ascending('create')],
  ['expiryDesc', descending('expire')],
  ['desc', descending('expire')],
  ['expiryAsc', ascending('expire')],
  ['asc', ascending('expire')],
]);

export function startsLater(offer: Dated | undefined, now = Date.now()): boolean {
  return (offer?.start ?? 0) > now;
}

/** The active ones stay in the backend's order. */
export function groupOffers<T extends Dated>(offers: readonly T[], hideUpcoming: boolean, now = Date.now()) {
  const isOver = ({ expire }: T) => !!expire && expire < now;
  const unused = offers.filter(({ used }) => !used);
  return {
    active: unused.filter((offer) => !isOver(offer) && !(hideUpcoming && startsLater(offer, now))),
    used: offers.filter(({ used }) => used).sort(ascending('usedDate')),
    expired: unused.filter(isOver).sort(ascending('expire')),
  };
}

/** Offers that lack a start or an end come last, in the backend's order; so do all under an unknown sorting. */
export function sortActive<T extends Dated>(offers: readonly T[], sorting: string): T[] {
  const isDated = ({ start, expire }: T) => !!start && !!expire;
  const dated = offers.filter(isDated).sort(orders.get(sorting) ?? (() => 0));
  return [...dated, ...offers.filter((offer) => !isDated(offer))];
}

/** A reward without a price can't be bought. */
export function canAfford(usablePoints: number | null | undefined, reward?: { cost?: number }): boolean {
  return (usablePoints ?? 0) >= (reward?.cost ?? Infinity);
}
