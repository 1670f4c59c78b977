import type { Item, ItemGroup } from './data/menu-builder';
import { itemsOf, type Store } from './data/stores';
import { ApiError } from './http';

type Json = Record<string, unknown>;

/** A line of an order as the kitchen sees it: menu items and how many of each. */
export interface Line {
  quantity: number;
  picks: { item: Item; quantity: number }[];
}

const PROMO_CODE = 'WELCOME10';
const GST = 0.09;

function refuse(errorCode: string, message: string): never {
  throw new ApiError(400, errorCode, message);
}

/** The records of a posted list; a missing one is empty. */
export function readList(value: unknown): Json[] {
  if (value === undefined || value === null) return [];
  if (!Array.isArray(value) || value.some((entry) => !entry || typeof entry !== 'object'))
    refuse('BAD_ORDER', 'The order is not readable.');
  return value as Json[];
}

function count(value: unknown): number {
  const quantity = Number(value ?? 1);
  if (!Number.isInteger(quantity) || quantity < 0 || quantity > 999)
    refuse('BAD_QUANTITY', 'A quantity in the order is not valid.');
  return quantity;
}

/** Reads the posted lines against the store's own menu, and refuses what the menu doesn't offer. */
export function readLines(store: Store, order: Json): Line[] {
  const items = itemsOf(store);
  const groups = new Map(store.menu.groups.map((group) => [group.id, group]));

  /** The picked items of one posted group, with what was chosen beside them. */
  function readGroup(group: ItemGroup, posted: Json): Line['picks'] {
    return readList(posted['items']).flatMap((entry) => {
      const item = group.items.find((candidate) => candidate.id === Number(entry['id']));
      if (!item?.published) refuse('UNKNOWN_ITEM', `${group.name} has no such item any more.`);
      const quantity = count(entry['quantity']);
      return [{ item, quantity }, ...readChoices(item.mgroupIds, readList(entry['mgroups']))];
    });
  }

  /** What was picked in the groups that an item offers; each must be within its limits. */
  function readChoices(offered: number[], posted: Json[]): Line['picks'] {
    if (posted.some((group) => !offered.includes(Number(group['id']))))
      refuse('UNKNOWN_GROUP', 'A choice in the order does not belong to its item.');
    return offered.flatMap((id) => {
      const group = groups.get(id);
      if (!group) return [];
      const answer = posted.find((candidate) => Number(candidate['id']) === id);
      const picks = answer ? readGroup(group, answer) : [];
      const picked = picks
        .filter(({ item }) => group.items.includes(item))
        .reduce((sum, { quantity }) => sum + quantity, 0);
      if (picked < group.min || picked > group.max)
        refuse('INCOMPLETE', `Please check your choice for “${group.name}”.`);
      return picks;
    });
  }

  return readList(order['orderitems']).map((line) => {
    const [first, ...courses] = readList(line['groups']);
    const main = items.get(Number(first && readList(first['items'])[0]?.['id']));
    const group = groups.get(Number(first?.['id']));
    if (!first || !main || !group)
      refuse('UNKNOWN_ITEM', 'An item in the order is not on the menu any more.');
    return {
      quantity: count(line['quantity']),
      picks: [...readGroup(group, first), ...readChoices(main.groupIds, courses)],
    };
  });
}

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
  const grandTotal = total - discount + handling + tips;
  const taxed = total - discount;
  return {
    storeId: store.id,
    type: order['type'],
    orderitems: readList(order['orderitems']).map((line, at) => ({ ...line, total: (units[at] ?? 0) / 100 })),
    total: total / 100,
    discount: discount / 100,
    fullDiscount: discount / 100,
    handling: handling / 100,
    service: 0,
    shipping: 0,
    tips: tips / 100,
    tax: 0,
    taxes: [
      {
        name: 'GST',
        amount: Math.round((taxed * GST) / (1 + GST)) / 100,
        inclusive: true,
        total: taxed / 100,
        rate: GST,
      },
    ],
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
