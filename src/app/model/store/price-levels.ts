import { Item } from '../items/item';
import type { Member } from '../member/member';
import type { SpotData } from './order-session';
import { NO_MATCH, PriceRule } from './price-rule';
import { Menu, Store } from './store';

type Maybe<T> = T | null | undefined;

/** For whom and when a price is asked. */
export interface PriceCase {
  time: number;
  mode: string;
  member: Maybe<Member>;
  store: Store;
}

export interface PriceChoice {
  priceRule: PriceRule | null;
  level: number;
}

/** The tier that a membership grants; rules compare the policy's tier first. */
export function membershipTier(member: Maybe<Member>, withName = false): string | undefined {
  const { memberTierPolicy, tierName, tier } = member?.membership ?? {};
  return memberTierPolicy?.tier || (withName && tierName) || tier;
}

/** The rule that applies to everybody; a table opened in an earlier period may keep a level of its own. */
export function pickPriceRule(menu: Menu, to: PriceCase, spotLevel?: number): PriceChoice {
  if (spotLevel) {
    return { priceRule: null, level: spotLevel };
  }
  const rules = (menu.priceRules ?? []).filter((rule) => !rule.tier);
  return pick(rules, to, false, () => true);
}

/** The rule that applies when the member's tier counts too. */
export function pickPriceTierRule(menu: Menu, to: PriceCase): PriceChoice {
  const tier = membershipTier(to.member, true);
  return pick(menu.priceRules ?? [], to, true, (rule) => rule.tier === tier);
}

/** The first matching rule stays unless a later one has both a higher score and a higher priority. */
function pick(
  rules: PriceRule[],
  { time, mode, member, store }: PriceCase,
  withTier: boolean,
  mayReplace: (rule: PriceRule) => boolean,
): PriceChoice {
  let choice: PriceRule | null = null;
  let best = NO_MATCH;
  for (const rule of rules) {
    const match = PriceRule.getMatch(rule, time, mode, member, store, withTier);
    if (match > best && (!choice || ((rule.priority ?? 0) > (choice.priority ?? 0) && mayReplace(rule)))) {
      choice = rule;
      best = match;
    }
  }
  return { priceRule: choice, level: choice?.level ?? 1 };
}

/** The level that the current period grants to a table opened in another one. */
export function spotPeriodLevel(store: Store, spot: Maybe<SpotData>, openTime: Maybe<number>, time: number) {
  const opened = spot && openTime ? Store.checkTimeWithinPeriods(store, openTime)[0] : undefined;
  const current = opened && Store.checkTimeWithinPeriods(store, time)[0];
  return current?.periodOverride?.[opened!.code];
}

/** Writes the prices of a level into the menu, always starting from the loaded ones. */
export function applyPriceLevel(menu: Menu, { priceRule, level }: PriceChoice): void {
  for (const item of allItems(menu)) {
    item.basePrice ??= item.price;
    item.price = item.basePrice;
    item.originalPrice = undefined;
    item.price = Item.getPrice(item, level);
    item.priceRule = priceRule;
    calculateSpecialPrice(item);
  }
}

/** Writes the prices of a member's tier into the items that are reserved for it. False when no rule of a tier applies. */
export function applyTierLevel(
  menu: Menu,
  tier: string,
  { priceRule, level }: PriceChoice,
  plainLevel: number,
): boolean {
  if (!priceRule?.tier || !level || level === plainLevel) {
    return false;
  }
  for (const item of allItems(menu)) {
    if (item.memberTier?.includes(tier)) {
      const plainPrice = Item.getPrice(item, plainLevel);
      item.price = Item.getPrice(item, level);
      item.originalPrice = plainPrice;
      item.priceRule = priceRule;
      calculateSpecialPrice(item);
    }
  }
  return true;
}

/** Decides whether the item card shows a second price, and which of the two is the special one. */
export function calculateSpecialPrice(item: Item): void {
  item.showSpecialPrice = false;
  item.regularPrice = null;
  item.specialPrice = null;
  const { displayPriceType, displayPriceLevel } = item.priceRule ?? {};
  const other = (item as unknown as Record<string, number | undefined>)[`price${displayPriceLevel}`];
  if (!other) {
    return;
  }
  if (displayPriceType === 'strikethrough' && other > item.price) {
    item.showSpecialPrice = true;
    item.regularPrice = other;
    item.specialPrice = item.price;
  } else if (displayPriceType === 'displaySpecial' && other < item.price) {
    item.showSpecialPrice = true;
    item.regularPrice = item.price;
    item.specialPrice = other;
  }
}

/** The least and the most that a group adds to a set, and that a set can cost. */
export function updateMinMaxPrice(menu: Menu): void {
  const groups = Object.values(menu.gmap ?? {});
  for (const group of groups) {
    const prices = (group.items ?? []).map((item) => item.price ?? 0);
    group.minPrice = prices.length ? Math.min(...prices) * group.min : 0;
    group.maxPrice = prices.length ? Math.max(...prices) * group.min : 0;
  }
  for (const item of groups.flatMap((group) => group.items ?? [])) {
    const own = (item.groupIds ?? []).map((id) => menu.gmap?.[id]).filter((group) => !!group);
    if (own.length) {
      item.minPrice = own.reduce((sum, group) => sum + (group.minPrice ?? 0), item.price);
      item.maxPrice = own.reduce((sum, group) => sum + (group.maxPrice ?? 0), item.price);
    }
  }
}

function allItems(menu: Menu): Item[] {
  return Object.values(menu.gmap ?? {}).flatMap((group) => group.items ?? []);
}
