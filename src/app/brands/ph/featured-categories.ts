export interface FeaturedCategory {
  id: number | string;
  backendId?: string;
  name?: string;
  images?: unknown;
}

/** One of each backend id, those with a position first. A single one is no choice, and is left out. */
export function featuredCategories(
  categories: readonly FeaturedCategory[] | null | undefined,
  positions?: Record<string, number> | null,
): FeaturedCategory[] {
  const unique = (categories ?? []).filter(
    ({ backendId }, at, all) => all.findIndex((other) => other.backendId === backendId) === at,
  );
  const positionOf = ({ backendId = '' }: FeaturedCategory) =>
    positions?.[backendId] || Number.MAX_SAFE_INTEGER;
  return unique.length > 1 ? unique.sort((a, b) => positionOf(a) - positionOf(b)) : [];
}
