import type { Item, ItemGroup } from '../data/menu-builder';
import { itemsOf, type Store } from '../data/stores';
import { ApiError } from '../http';

export type Json = Record<string, unknown>;

/** A line of an order as the kitchen sees it: menu items and how many of each. */
export interface Line {
  quantity: number;
  picks: { item: Item; quantity: number }[];
}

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

/** What comes with the dish is not among the picks, and counts towards the least of the group and the most of an item. */
function isWithinLimits(group: ItemGroup, picks: Line['picks']): boolean {
  const own = picks.filter(({ item }) => group.items.includes(item));
  const unitsOf = (item: Item) =>
    own.reduce((sum, pick) => sum + (pick.item === item ? pick.quantity : 0), item.baseQty ?? 0);
  if (own.some(({ item, quantity }) => quantity && item.max && unitsOf(item) > item.max)) return false;
  if (group.maxItemWeighting) {
    const weight = own.reduce((sum, { item, quantity }) => sum + quantity * (item.weighting ?? 0), 0);
    return weight >= (group.minItemWeighting ?? 0) && weight <= group.maxItemWeighting;
  }
  const picked = own.reduce((sum, { quantity }) => sum + quantity, 0);
  const included = group.items.reduce((sum, { baseQty = 0 }) => sum + baseQty, 0);
  return picked + included >= group.min && picked <= group.max;
}

/**
 * Reads the posted lines against the store's own menu, and refuses what the menu doesn't offer.
 * @param listsAll the stalls of a food court list all units, other orders only those beyond what comes with the dish
 */
export function readLines(store: Store, order: Json, listsAll = false): Line[] {
  const items = itemsOf(store);
  const groups = new Map(store.menu.groups.map((group) => [group.id, group]));

  /** The picked items of one posted group, with what was chosen beside them. */
  function readGroup(group: ItemGroup, posted: Json): Line['picks'] {
    return readList(posted['items']).flatMap((entry) => {
      const item = group.items.find((candidate) => candidate.id === Number(entry['id']));
      if (!item?.published) refuse('UNKNOWN_ITEM', `${group.name} has no such item any more.`);
      const included = listsAll ? (item.baseQty ?? 0) : 0;
      const quantity = Math.max(0, count(entry['quantity']) - included);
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
      if (!isWithinLimits(group, picks))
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
