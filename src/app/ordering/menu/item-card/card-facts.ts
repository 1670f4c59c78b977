import type { Category } from '../../../model/items/category';
import type { Item } from '../../../model/items/item';
import type { Badge } from '../../../model/store/store-records';

type Badges = readonly Badge[] | null | undefined;

/** The badge that a tag text or a badge id stands for. */
export function findBadge(badges: Badges, value: string | number): Badge | undefined {
  return badges?.find((badge) => badge.tag === value || badge.id === value);
}

export function findPublished(badges: Badges, value: string | number): Badge | undefined {
  return findBadge(
    badges?.filter(({ published }) => published),
    value,
  );
}

/** An item without tiers takes those of its category; null means that it has none of its own will. */
export function memberTiers(item: Item, category: Category | undefined): string[] | null | undefined {
  const own = item.memberTier as string[] | null | undefined;
  return own === null || own?.length ? own : category?.memberTier;
}

/** The badges of the tiers: one for all of them where there is one and `combined` is set, else one for each. */
export function membershipBadges(
  tiers: readonly string[] | null | undefined,
  badges: Badges,
  combined: boolean,
): Badge[] {
  if (!tiers) return [];
  const ofItems = (badges ?? []).filter(({ type, memberTier }) => type === 'item' && memberTier);
  const forAll = (badge: Badge) =>
    badge.memberTier!.length === tiers.length && badge.memberTier!.every((tier) => tiers.includes(tier));
  const common = combined && ofItems.find(forAll);
  if (common) return [common];
  return ofItems.flatMap((badge) =>
    tiers.filter((tier) => badge.memberTier!.every((own) => own === tier)).map(() => badge),
  );
}

/** Notes on the item the lowest price of its variations, so that every dialog shows the same "from" price. */
export function updateVariationPrice(item: Item, singleChildShowVariation: boolean): void {
  const variations = item.variations ?? [];
  if (singleChildShowVariation && item.parentId === item.id && !variations.length) {
    item.minPrice = item.price;
  } else if (variations.length && (!item.minPrice || item.hasVariationPrice)) {
    item.minPrice = Math.min(item.price, ...variations.map(({ price }) => price));
    item.hasVariationPrice = true;
  }
}
