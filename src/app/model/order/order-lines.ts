import type { Item } from '../items/item';
import { OrderItem } from '../items/order-item';

/** More of anything is a damaged record, not an order. */
const mostUnits = 9999;

/** A whole number of units within reason, whatever a stored order or a menu says. */
export function wholeQuantity(quantity: unknown, least = 1): number {
  const whole = Math.floor(Number(quantity));
  return Number.isFinite(whole) ? Math.min(Math.max(whole, least), mostUnits) : least;
}

/** Plain lines first, then the special kinds, accessories last; lines of one kind by their first group. */
export function compareLines(a: OrderItem, b: OrderItem): number {
  if ((a.categoryType || '') === (b.categoryType || '')) {
    const [first, second] = [a.groups[0]?.id ?? 0, b.groups[0]?.id ?? 0];
    if (first !== second) {
      return first < second ? -1 : 1;
    }
  }
  return rank(a) - rank(b);
}

function rank(line: OrderItem): number {
  if (!line.categoryType) {
    return 0;
  }
  return line.categoryType === 'accessory' ? 2 : 1;
}

export interface LineSearch {
  /** Also find lines whose main item has modifiers. */
  anyModifiers: boolean;
  /** Also find sets. */
  anyGroupCount: boolean;
}

/** The first line whose main item is the given one. */
export function findLine(
  lines: readonly OrderItem[],
  item: Pick<Item, 'id'>,
  { anyModifiers, anyGroupCount }: LineSearch,
  accepts: (mainItem: Item, line: OrderItem) => boolean = () => true,
): OrderItem | null {
  const match = lines.find((line) => {
    const mainItem = line.groups[0]?.items[0];
    return (
      (anyGroupCount || line.groups.length === 1) &&
      mainItem?.id === item.id &&
      (anyModifiers || !mainItem.mgroups?.length) &&
      accepts(mainItem, line)
    );
  });
  return match ?? null;
}

/** What is about to be ordered, as far as it matters for the line that it joins. */
export interface Unit extends Pick<OrderItem, 'categoryType' | 'discountId' | 'note'> {
  item: Item;
}

/**
 * The line that takes a further unit, or null when the unit gets one of its own. Lines of one dish stay apart when they are paid
 * otherwise, belong to a discount, or carry another remark: that may name an allergy. Each coupon is a line.
 */
export function findLineToJoin(
  lines: readonly OrderItem[],
  unit: Unit,
  search: LineSearch,
  accepts: (line: OrderItem) => boolean = () => true,
): OrderItem | null {
  const { item } = unit;
  if (item.type === 'coupon') {
    return null;
  }
  return findLine(
    lines,
    item,
    search,
    (mainItem, line) =>
      isSame(mainItem.price, item.price) &&
      isSame(mainItem.points, item.points) &&
      isSame(line.discountId, unit.discountId) &&
      isSame(line.categoryType, unit.categoryType) &&
      isSame(line.note, unit.note) &&
      accepts(line),
  );
}

/** Nothing can be written as 0, as an empty text, or not at all. */
function isSame(a: string | number | undefined, b: string | number | undefined): boolean {
  return String(a || '') === String(b || '');
}

/** The lines that a discount unlocked, as far as they match. */
export function findUnlockLines(
  lines: readonly OrderItem[],
  matches: (line: OrderItem) => boolean,
): OrderItem[] {
  return lines.filter((line) => OrderItem.isUnlockOrderItem(line) && matches(line));
}
