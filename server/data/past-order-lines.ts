import type { Order } from '../api/order-record';
import { readList } from '../pricing/lines';
import type { Item, ItemGroup } from './menu-builder';
import type { Store } from './stores';

type Json = Record<string, unknown>;

/** A dish of the store's menu by its name, with the names of what was chosen with it. */
export interface Wish {
  dish: string;
  with?: string[];
  quantity?: number;
  /** Fields of the line, and of its main item. */
  line?: Json;
  item?: Json;
}

export interface PastLine extends Json {
  quantity: number;
  total: number;
}

const GST = 0.09;

export const cents = (amount: number) => Math.round(100 * amount) / 100;

export function lineOf({ menu }: Store, wish: Wish): PastLine {
  const { dish, with: choices = [], quantity = 1 } = wish;
  const groupsOf = (ids: number[]) => ids.flatMap((id) => menu.groups.find((group) => group.id === id) ?? []);
  const has = (group: ItemGroup) => group.items.some(({ name }) => name === dish);
  const category = menu.categories.find(({ groupIds }) => groupsOf(groupIds).some(has));
  const home = groupsOf(category?.groupIds ?? []).find(has);
  const main = home?.items.find(({ name }) => name === dish);
  if (!category || !home || !main) throw new Error(`${dish} is not on the menu`);

  let total = 0;
  const picked = (item: Item): Json => {
    total += item.price;
    return { id: item.id, quantity: 1, price: item.price, mgroups: chosenIn(item.mgroupIds, true) };
  };
  const chosenIn = (ids: number[], modifier: boolean): Json[] =>
    groupsOf(ids).flatMap(({ id, name, items }) => {
      const chosen = items.filter((item) => choices.includes(item.name));
      return chosen.length ? { id, name, items: chosen.map((item) => ({ ...picked(item), modifier })) } : [];
    });

  const first = { id: home.id, name: home.name, items: [{ ...picked(main), ...wish.item }] };
  const groups = [first, ...chosenIn(main.groupIds, false)];
  const combo = groups.length > 1;
  return { quantity, total: cents(total), categoryId: category.id, combo, groups, ...wish.line };
}

/** The figures of these lines: the prices include the tax, and `more` names what comes on top or goes off. */
export function billOf(orderitems: PastLine[], more: Json = {}): Json {
  const figure = (field: string) => Number(more[field] ?? 0);
  const total = cents(
    orderitems.reduce((sum, line) => sum + (line['voided'] ? 0 : line.quantity * line.total), 0),
  );
  const net = total - figure('discount');
  const added = ['service', 'shipping', 'handling', 'tax', 'tips', 'rounding'].map(figure);
  const grandTotal = cents(added.reduce((sum, amount) => sum + amount, net));
  const taxes = [{ name: 'GST', amount: cents((net * GST) / (1 + GST)), inclusive: true, rate: GST }];
  return { orderitems, total, grandTotal, chargeAmount: grandTotal, taxes, ...more };
}

const SUMMED = ['total', 'discount', 'service', 'handling', 'shipping', 'tax', 'tips', 'grandTotal'];

/** The figures of a food court's order over those of its stalls; each tax names the stall that levies it. */
export function courtBillOf(stalls: Order[]): Json {
  const sum = (field: string) => cents(stalls.reduce((total, stall) => total + Number(stall[field] ?? 0), 0));
  return {
    ...Object.fromEntries(SUMMED.map((field) => [field, sum(field)])),
    chargeAmount: sum('grandTotal'),
    taxes: stalls.flatMap(({ taxes, storeId }) => readList(taxes).map((tax) => ({ ...tax, storeId }))),
    storeId: stalls[0]?.storeId,
    type: stalls[0]?.type,
    multi: true,
  };
}
