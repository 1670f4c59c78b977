export interface FeaturedCategory {
  id: number | string;
  backendId?: string;
  name?: string;
  images?: unknown;
}

/** Each category once, though several stores may feature it; those without a position come last. */
export function arrangeCategories(
  categories: readonly FeaturedCategory[] = [],
  positions: Record<string, number | undefined> = {},
): FeaturedCategory[] {
  const positionOf = ({ backendId = '' }: FeaturedCategory) =>
    positions[backendId] || Number.MAX_SAFE_INTEGER;
  const keyOf = ({ backendId, id }: FeaturedCategory) => backendId || id;
  return categories
    .filter((category, at) => categories.findIndex((other) => keyOf(other) === keyOf(category)) === at)
    .sort((a, b) => positionOf(a) - positionOf(b));
}
