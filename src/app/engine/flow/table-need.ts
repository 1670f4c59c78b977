import type { Pos } from '../../model/store/store-records';

/** What the store still wants to know of guests who sit down: "missing" is a table that they can't type either. */
export type TableNeed = 'none' | 'missing' | 'table' | 'seats';

export interface TableRules {
  pos?: Pos | null;
  /** The settings `menu.userTable` and `menu.inputSeats`. */
  userTable: boolean;
  inputSeats: boolean;
  /** Hotel guests give their room at the checkout. */
  roomAtCheckout: boolean;
}

export function findTableNeed(
  mode: string | null | undefined,
  spot: string | null | undefined,
  { pos, userTable, inputSeats, roomAtCheckout }: TableRules,
): TableNeed {
  const isAtTable = mode === 'byod' || (mode === 'dinein' && (!!pos?.requireSpot || userTable));
  if (!isAtTable) return 'none';
  if (spot) return inputSeats ? 'seats' : 'none';
  if (roomAtCheckout) return 'none';
  return pos?.inputSpot || userTable ? 'table' : 'missing';
}
