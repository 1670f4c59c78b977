import type { Item } from '../../model/items/item';
import type { OrderItem } from '../../model/items/order-item';

/** Where a line is listed; the lines of a food court's stores have a shorter form in each place. */
export type LineForm = 'cart' | 'courtCart' | 'editable' | 'courtEditable' | 'summary' | 'courtSummary';

export interface LineSettings {
  hidePrice: boolean;
  /** A choice that costs nothing has no price beside it. */
  hideZeroPrice?: boolean;
  showItemTitle?: boolean;
}

/** Money or points, and what stands before it. */
export interface Figure {
  value: number;
  isPoints?: boolean;
  sign?: string;
}

export interface ModifierRow {
  item: Item;
  lead: string;
  price?: Figure;
}

/** One chosen item of a line. */
export interface LineRow {
  item: Item;
  /** Of the line's first group; the others are the parts of a set. */
  isMain: boolean;
  /** Stands before the name. */
  lead: string;
  beside?: Figure;
  /** At the right edge. */
  end?: Figure;
  messages: string[];
  modifiers: ModifierRow[];
}

interface Place extends LineSettings {
  line: OrderItem;
  item: Item;
  isMain: boolean;
}

type RowParts = Pick<LineRow, 'lead'> & Partial<LineRow>;

const forms: Record<LineForm, (place: Place) => RowParts> = {
  cart: (place) => ({
    lead: `${place.item.quantity * (place.isMain ? place.line.quantity : 1)} x `,
    // The guest has to see what a choice adds, even where the menu shows no prices.
    beside: place.isMain ? undefined : extraOf(place, { value: place.item.price, sign: '+ ' }),
    end: priceColumn(place, isPaidByPoints(place.line)),
    messages: place.item.custom?.isEgiftFlow ? [] : messagesOf(place.item),
    modifiers: addedModifiers(place),
  }),
  courtCart: (place) => ({
    lead: `${place.item.quantity * place.line.quantity} x `,
    end: priceColumn(place, false),
    messages: place.item.custom?.isEgiftFlow ? [] : messagesOf(place.item),
    modifiers: addedModifiers(place).map(({ item }) => ({ item, lead: '+ ' })),
  }),
  editable: (place) => ({
    lead: `${(place.isMain ? place.line : place.item).quantity} x `,
    beside: place.line.modifiable ? shown(place, extraOf(place, { value: place.item.price })) : undefined,
    end: priceColumn(place, isPaidByPoints(place.line)),
    messages: messagesOf(place.item),
    modifiers: addedModifiers(place),
  }),
  courtEditable: (place) => ({
    lead: `${place.item.quantity * place.line.quantity} x `,
    end: priceColumn(place, false),
    modifiers: modifiersOf(place.item).map((item) => ({ item, lead: '+ ' })),
  }),
  summary: (place) => ({
    ...(place.isMain ? summaryMainRow(place) : summaryPartRow(place)),
    modifiers: countedModifiers(place, '+').filter(({ item }) => item.quantity),
  }),
  courtSummary: (place) => ({
    lead: countOf(place) + titleOf(place.item),
    end: place.isMain ? shown(place, amountOf(place.line, false)) : undefined,
    modifiers: countedModifiers(place, '+ '),
  }),
};

export function lineRows(line: OrderItem, form: LineForm, settings: LineSettings): LineRow[] {
  return (line.groups ?? []).flatMap((group, at) =>
    (group.items ?? []).map((item) => {
      const place = { ...settings, line, item, isMain: at === 0 };
      return { item, isMain: place.isMain, messages: [], modifiers: [], ...forms[form](place) };
    }),
  );
}

function summaryMainRow(place: Place): RowParts {
  const { line, item } = place;
  const isPoints = isPaidByPoints(line);
  return {
    lead: countOf(place) + (line.modifiable || place.showItemTitle ? titleOf(item) : ''),
    beside: line.modifiable
      ? shown(place, { value: isPoints ? item.points : item.price, isPoints })
      : undefined,
    // Only the backend fills in the points used.
    end: shown(place, amountOf(line, isPoints, line.usedPoints || line.points)),
  };
}

/** The amount beside it is that of all of them. */
function countOf({ isMain, item, line }: Place): string {
  const count = item.quantity * line.quantity;
  return isMain && count > 1 ? `${count} x ` : '';
}

function summaryPartRow(place: Place): RowParts {
  const { line, item } = place;
  const messages = messagesOf(item);
  if (!isPaidByPoints(line))
    return {
      lead: `x${item.quantity} `,
      end: shown(place, extraOf(place, { value: item.price, sign: '+' })),
      messages,
    };
  const beside = shown(place, { value: item.points, isPoints: true, sign: '+' });
  return { lead: `${item.quantity} x `, beside, messages };
}

function priceColumn(place: Place, isPoints: boolean): Figure | undefined {
  const { line, item } = place;
  return item === line.groups[0].items[0] ? shown(place, amountOf(line, isPoints)) : undefined;
}

function amountOf(line: OrderItem, isPoints: boolean, points = line.points): Figure {
  return { value: (isPoints ? points : line.total) * line.quantity, isPoints };
}

/** Only the units beyond those that come with the dish. */
function addedModifiers(place: Place): ModifierRow[] {
  return modifiersOf(place.item).flatMap((item) => {
    const units = item.quantity - (item.baseQty || 0);
    return units > 0 ? { item, lead: `${units}x + `, price: surchargeOf(place, item, '+') } : [];
  });
}

function countedModifiers(place: Place, sign: string): ModifierRow[] {
  return modifiersOf(place.item).map((item) => ({
    item,
    lead: `${item.quantity}x `,
    price: surchargeOf(place, item, sign),
  }));
}

function surchargeOf(place: Place, modifier: Item, sign: string): Figure | undefined {
  return modifier.price > 0 ? shown(place, { value: modifier.price, sign }) : undefined;
}

function extraOf({ hideZeroPrice }: LineSettings, figure: Figure): Figure | undefined {
  return hideZeroPrice && !figure.value ? undefined : figure;
}

function shown({ hidePrice }: LineSettings, figure?: Figure): Figure | undefined {
  return hidePrice ? undefined : figure;
}

function modifiersOf(item: Item): Item[] {
  return (item.mgroups ?? []).flatMap((group) => group.items ?? []);
}

function messagesOf(item: Item): string[] {
  return [item.custom?.message ?? []].flat().filter(Boolean);
}

function titleOf({ title }: Item): string {
  return title ? `${title} - ` : '';
}

function isPaidByPoints(line: OrderItem): boolean {
  return line.categoryType === 'points';
}
