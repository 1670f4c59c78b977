import { OrderItem } from '../items/order-item';
import type { Order } from '../order/order';
import { RoundingHelper } from '../rounding-helper';
import type { Condition } from './condition';
import type { Discount } from './discount';

type Test = (condition: Condition, order: Order, discount: Discount) => boolean;

/** Whether a list such as "12,15" names an id. */
const names = (code: string | undefined, id: unknown): boolean => !!code?.split(',').includes(String(id));

/** Whether the guest has entered the promo code that a condition asks for. */
export const isSameCode = (
  { ignoreCase }: Partial<Condition>,
  entered: string | null | undefined,
  code: string | null | undefined,
): boolean => (ignoreCase ? entered?.toLowerCase() === code?.toLowerCase() : entered === code);

const isAll = (code: string | undefined): boolean => code?.toLowerCase() === 'all';

export const countUnits = (lines: OrderItem[]): number => lines.reduce((sum, line) => sum + line.quantity, 0);

/** How many times a part fits into a whole; 29.7 holds 9.9 three times. */
export const timesIn = (whole: number, part: number): number =>
  Math.floor(RoundingHelper.round(whole / part, 6));

const isFirstGroupListed = ({ code }: Condition, line: OrderItem): boolean =>
  !!line.groups?.length && names(code, line.groups[0].id);

const isMainItemListed = ({ code }: Condition, line: OrderItem): boolean => {
  const item = OrderItem.getMainItem(line);
  return !!item && names(code, item.id);
};

const isOtherItem = ({ code }: Condition, line: OrderItem): boolean => {
  const item = OrderItem.getMainItem(line);
  return !!item && String(item.id) !== code;
};

/** Which lines a condition is about. */
const lineTests: Record<string, ((condition: Condition, line: OrderItem) => boolean) | undefined> = {
  item: isMainItemListed,
  item_count: isMainItemListed,
  itemgroup: isFirstGroupListed,
  itemgroup_count: isFirstGroupListed,
  exitemgroup: (condition, line) => !!line.groups?.length && !isFirstGroupListed(condition, line),
  exitem: isOtherItem,
};

export function isLineConcerned(condition: Condition, line: OrderItem): boolean {
  return !!condition.code && (isAll(condition.code) || !!lineTests[condition.type]?.(condition, line));
}

/** The amount that a threshold is compared with; items that the discount itself unlocks don't count. */
export function thresholdBase(condition: Condition, order: Order, discount: Discount): number {
  let base = condition.discounted ? order.grandTotal : order.total;
  if (condition.applyHandling) {
    base += order.handling;
  }
  const benefit = discount.benefits?.[0];
  if (!condition.discounted && benefit?.type === 'unlock' && benefit.code) {
    for (const line of order.orderitems) {
      if (String(line.categoryId) === String(benefit.code) && line.quantity > 0) {
        base -= line.total * line.quantity;
      }
    }
  }
  return RoundingHelper.round(base, 6);
}

/** Remembers for how many applications an order is good. */
function once(condition: Condition, satisfied: boolean): boolean {
  condition.applicable = satisfied ? 1 : 0;
  return satisfied;
}

const reachesAmount: Test = (condition, order, discount) => {
  if (!condition.amount) {
    return false;
  }
  const base = thresholdBase(condition, order, discount);
  condition.applicable = base >= condition.amount ? timesIn(base, condition.amount) : 0;
  return condition.applicable > 0;
};

const free = (condition: Condition, order: Order, discount: Discount): OrderItem[] =>
  order.orderitems.filter((line) => !condition.hasExistingItemLevelDiscount(line, discount));

/** Lines count until the wanted quantity is reached; each remembers what it gave. */
function claim(condition: Condition, line: OrderItem, claimed: number): number {
  if (claimed >= condition.count) {
    return claimed;
  }
  line.tmpApplied = Math.min(line.quantity, condition.count);
  return claimed + line.tmpApplied;
}

const hasItems: Test = (condition, order, discount) => {
  if (!condition.code) {
    return false;
  }
  if (isAll(condition.code)) {
    condition.applicable = countUnits(order.orderitems);
    return true;
  }
  const lines = free(condition, order, discount).filter((line) => isMainItemListed(condition, line));
  lines.reduce((claimed, line) => claim(condition, line, claimed), 0);
  const units = countUnits(lines);
  condition.applicable = Math.floor(units / condition.count);
  return units >= condition.count;
};

const hasGroups: Test = (condition, order, discount) => {
  if (!condition.code) {
    return false;
  }
  const lines = isAll(condition.code)
    ? order.orderitems
    : free(condition, order, discount).filter((line) => isFirstGroupListed(condition, line));
  condition.applicable = countUnits(lines);
  return isAll(condition.code) || lines.length > 0;
};

/** Lines of the listed groups count whole, other lines with the items that they hold of them. */
const hasGroupCount: Test = (condition, order, discount) => {
  condition.applicable = 0;
  const { code, count } = condition;
  if (!code || !count) {
    return false;
  }
  if (isAll(code)) {
    condition.applicable = countUnits(order.orderitems);
    return true;
  }
  let units = 0;
  let claimed = 0;
  for (const line of free(condition, order, discount)) {
    if (isFirstGroupListed(condition, line)) {
      units += line.quantity;
      claimed = claim(condition, line, claimed);
      continue;
    }
    for (const group of line.groups ?? []) {
      if (names(code, group.id)) {
        units += group.items.reduce((sum, item) => sum + item.quantity, 0);
      }
      if (units >= count) {
        break;
      }
    }
    if (units >= count && claimed >= count) {
      break;
    }
  }
  condition.applicable = Math.floor(units / count);
  return units >= count && claimed >= count;
};

const never: Test = () => false;

const tests: Record<string, Test | undefined> = {
  all: () => true,
  coupon: () => true,
  guest: (condition, order) => once(condition, !condition.member && !order.member),
  member: (condition, { member }) => {
    const isSignedIn = !!condition.member && !!member && member.method !== 'device';
    return once(
      condition,
      isSignedIn && (!condition.tiers?.length || condition.tiers.includes(member.tier ?? '')),
    );
  },
  total: reachesAmount,
  maintotal: reachesAmount,
  item: hasItems,
  item_count: (condition, order, discount) => {
    condition.applicable = 0;
    return !!condition.count && hasItems(condition, order, discount);
  },
  itemgroup: hasGroups,
  itemgroup_count: hasGroupCount,
  exitemgroup: (condition, order) => {
    const lines = order.orderitems.filter((line) => line.groups?.length);
    const satisfied = !lines.some((line) => isFirstGroupListed(condition, line));
    condition.applicable = satisfied ? countUnits(lines) : 0;
    return satisfied;
  },
  exitem: (condition, order) => {
    const lines = condition.code ? order.orderitems.filter((line) => isOtherItem(condition, line)) : [];
    condition.applicable = countUnits(lines);
    return lines.length > 0;
  },
  code: (condition, order) =>
    once(
      condition,
      !!condition.code &&
        [order.promoCode, ...(order.promoCodes ?? [])].some((code) =>
          condition.promoCodeCheck(code, condition.code),
        ),
    ),
  cardprefix: ({ prefix }, order) =>
    order.payment === 'creditcard' && !!prefix && !!order.payments?.[0]?.cardNumber?.startsWith(prefix),
  offer: ({ code }, order) =>
    !!code &&
    order.offers.some((offer) => offer.backendId === code || offer.campaignId === parseInt(code, 10)),
  reward: (condition, order) =>
    once(
      condition,
      order.offers.some((offer) => offer.rewardId === parseInt(condition.code ?? '', 10)),
    ),
  ordertype: ({ code }, { takeout, type }) =>
    names(code, takeout ? 'takeaway' : 'dinein') ||
    (['delivery', 'byod'].includes(type) && names(code, type)),
  seats: ({ amount = 0, applicable }, order) => (order.seats ?? 0) > amount && applicable > 0,
  source: ({ source }, order) => !!order.source && !!source?.includes(order.source),
  points: ({ couponPoint }, order) => order.usedPoints === couponPoint,
};

export function isConditionSatisfied(condition: Condition, order: Order, discount: Discount): boolean {
  return (tests[condition.type?.toLowerCase()] ?? never)(condition, order, discount);
}
