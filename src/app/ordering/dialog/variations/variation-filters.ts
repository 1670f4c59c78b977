import type { Item, ItemGroup } from '../../../model/items/item';

export interface VariationQuestion {
  /** The group's field that lists the answers. */
  key: string;
  /** A text or a text key. */
  question?: string;
  /** The answers that some variation carries. */
  filters: string[];
}

/** Texts pair with lists in the order of the group's fields, but are asked in the order of the lists' names. */
export function findQuestions(group: ItemGroup, variations: readonly Item[]): VariationQuestion[] {
  const fields = group as unknown as Record<string, unknown>;
  const carried = new Set(variations.flatMap(({ filters }) => filters ?? []));
  return (
    Object.keys(fields)
      .filter((key) => key.includes('filters'))
      .map((key, at) => ({
        key,
        question: fields[at ? `filter${at + 1}` : 'filter'] as string | undefined,
        filters: Array.isArray(fields[key])
          ? (fields[key] as string[]).filter((tag) => carried.has(tag))
          : [],
      }))
      // Nobody could answer such a question, and so nobody could order.
      .filter(({ filters }) => filters.length)
      .sort((a, b) => (a.key < b.key ? -1 : 1))
  );
}

export function findVariation(variations: readonly Item[], tags: readonly string[]): Item | null {
  return variations.find(({ filters }) => tags.every((tag) => filters?.includes(tag))) ?? null;
}
