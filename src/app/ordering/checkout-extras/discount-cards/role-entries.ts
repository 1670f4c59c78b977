import type { AppContext } from '../../../core/context/app-context';
import type { PhDiscountCard } from '../../../model/order/order-records';
import { deepCopy } from '../../../model/deep-copy';

export type Role = PhDiscountCard['role'];
export type CardDiscount = NonNullable<AppContext['discounts']>[number];

/** A discount narrowed down to one role. */
export interface RoleEntry extends CardDiscount {
  name: string;
  desc: string;
  sort: number;
}

export const roles: readonly Role[] = ['elder', 'disability'];

export const roleLabels: Record<Role, string> = {
  elder: 'byod.dialogs.ph-discount-dialog.senior-citizen',
  disability: 'byod.dialogs.ph-discount-dialog.pwd',
};

export function isFor(discount: CardDiscount, role: string): boolean {
  return !!discount.conditions?.[0]?.demos?.includes(role);
}

/** How many cards the discount takes; -1 when it doesn't say. */
export function maximumOf(discount: CardDiscount | undefined): number {
  return discount?.benefits?.[0]?.max ?? -1;
}

/** The card discounts of a store in any mode, the most important first. */
export function storeDiscounts(all: readonly CardDiscount[], storeId: unknown): CardDiscount[] {
  return all
    .filter((discount) => isAt(discount, storeId) && roles.some((role) => isFor(discount, role)))
    .sort(byPriority);
}

/** One entry for each role that gets a discount at this store and in this mode. */
export function roleEntries(
  all: readonly CardDiscount[],
  storeId: unknown,
  mode: string,
  translate: (key: string) => string,
): RoleEntry[] {
  const counting = all.filter((discount) => isAt(discount, storeId) && isIn(discount, mode));
  return roles
    .flatMap((role, at) => {
      const discount = counting.find((each) => isFor(each, role));
      if (!discount) return [];
      const name = translate(roleLabels[role]);
      const entry = { ...deepCopy(discount), name, desc: name, sort: at + 1 };
      entry.conditions![0].demos = [role];
      return [entry];
    })
    .sort(byPriority);
}

function isAt({ enabledStoreIds: ids }: CardDiscount, storeId: unknown): boolean {
  return !!ids && (!ids.length || ids.map(String).includes(String(storeId)));
}

/** Null stands for every mode, a missing field for none. */
function isIn({ modes }: CardDiscount, mode: string): boolean {
  return modes !== undefined && (!modes?.length || modes.includes(mode));
}

function byPriority(a: CardDiscount, b: CardDiscount): number {
  return (b.priority ?? 0) - (a.priority ?? 0);
}
