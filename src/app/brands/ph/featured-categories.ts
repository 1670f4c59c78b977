import { type FeaturedCategory, arrangeCategories } from '../../model/store/featured-categories';

/** A single one is no choice, and is left out. */
export function featuredCategories(
  categories: readonly FeaturedCategory[] | null | undefined,
  positions?: Record<string, number> | null,
): FeaturedCategory[] {
  const arranged = arrangeCategories(categories ?? [], positions ?? {});
  return arranged.length > 1 ? arranged : [];
}
