import { WritableSignal, signal } from '@angular/core';
import type { Category } from '../../../model/items/category';
import type { Item } from '../../../model/items/item';
import type { CategoryGroup } from '../../../model/store/store';

/** Heights in pixels. Nothing of the grid is measured: what is drawn takes exactly these. */
export const TITLE_HEIGHT = 40;
export const GROUP_TITLE_HEIGHT = 80;
export const CATEGORY_BANNER_HEIGHT = 180;
export const MENU_BANNER_HEIGHT = 165;
export const RECOMMENDATION_HEIGHT = 320;
export const GRADES_HEIGHT = 56;
/** Of a category without items, so that it still has a place of its own. */
const EMPTY_HEIGHT = 1;

/** Cards are drawn in blocks of so many rows. */
const BLOCK_ROWS = 3;

export interface CardGrid {
  itemsPerRow: number;
  rowHeight: number;
}

export interface GridDimension extends CardGrid {
  platform: 'kiosk' | 'desktop' | 'mobile';
}

/** Names and prices alone: two lines and a button. */
const PLAIN_ROW = 104;

const phoneRows: Record<string, number | undefined> = { list: 140, grid: 280, grid3: 210 };

export function gridDimension(
  isKiosk: boolean,
  width: number,
  columns: number | undefined,
  itemLayout: string | undefined,
  isPlain = false,
): GridDimension {
  if (isKiosk) return { platform: 'kiosk', itemsPerRow: columns || 1, rowHeight: 180 };
  if (width >= 600) return { platform: 'desktop', itemsPerRow: 2, rowHeight: isPlain ? PLAIN_ROW : 180 };
  const pictured = phoneRows[itemLayout ?? 'list'] ?? 140;
  const rowHeight = isPlain && pictured === phoneRows['list'] ? PLAIN_ROW : pictured;
  return { platform: 'mobile', itemsPerRow: columns || 1, rowHeight };
}

/** Some rows of cards. */
export interface CardBlock {
  items: Item[];
  /** Place of the first item in the category. */
  first: number;
  /** From the top of the section. */
  top: number;
  height: number;
  /** Whether its cards are there; before that their places are. */
  drawn: WritableSignal<boolean>;
}

export interface MenuSection {
  category: Category;
  /** Set on the first section of a category group, which starts with the group's name. */
  group?: CategoryGroup;
  height: number;
  /** From the top of the first section. */
  top: number;
  blocks: CardBlock[];
}

export function hasBanner(category: Category): boolean {
  return !!category.images?.['banner']?.url;
}

/** The categories one below the other, in the order of their groups where there are any. */
export function menuSections(
  categories: readonly Category[],
  groups: readonly CategoryGroup[] | null,
  dimension: CardGrid,
): MenuSection[] {
  let top = 0;
  return inGroups(categories, groups).map(({ category, group }) => {
    const above =
      (group ? GROUP_TITLE_HEIGHT : 0) + (hasBanner(category) ? CATEGORY_BANNER_HEIGHT : TITLE_HEIGHT);
    const blocks = cardBlocks(category, dimension, above);
    const last = blocks.at(-1);
    const height = last ? last.top + last.height : EMPTY_HEIGHT + (group ? GROUP_TITLE_HEIGHT : 0);
    const section = { category, group, height, top, blocks };
    top += height;
    return section;
  });
}

export function cardBlocks(
  category: Category,
  { itemsPerRow, rowHeight }: CardGrid,
  above: number,
  drawn = false,
): CardBlock[] {
  const items = category.groups?.[0]?.parentItems ?? [];
  const size = itemsPerRow * BLOCK_ROWS;
  const blocks: CardBlock[] = [];
  for (let first = 0; first < items.length; first += size) {
    const some = items.slice(first, first + size);
    const top = above + (first / itemsPerRow) * rowHeight;
    const height = Math.ceil(some.length / itemsPerRow) * rowHeight;
    blocks.push({ items: some, first, top, height, drawn: signal(drawn) });
  }
  return blocks;
}

function inGroups(
  categories: readonly Category[],
  groups: readonly CategoryGroup[] | null,
): { category: Category; group?: CategoryGroup }[] {
  if (!groups) return categories.map((category) => ({ category }));
  const byId = new Map(categories.map((category) => [`${category.id}`, category]));
  return groups.flatMap((group) =>
    (group.categoryIds ?? [])
      .map((id) => byId.get(`${id}`))
      .filter((category) => !!category)
      .map((category, at) => ({ category, group: at ? undefined : group })),
  );
}
