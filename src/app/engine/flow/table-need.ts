import type { Pos } from '../../model/store/store-records';

/**
 * What is still to be asked of guests who sit down. "missing" is a table that they can't type either. "stay": they have sat at one, and may
 * have left since.
 */
export type TableNeed = 'none' | 'missing' | 'table' | 'seats' | 'stay';

export interface TableRules {
  pos?: Pos | null;
  /** The settings `menu.userTable` and `menu.inputSeats`. */
  userTable: boolean;
  inputSeats: boolean;
  /** Hotel guests give their room at the checkout. */
  roomAtCheckout: boolean;
  /** Where they have sat for longer than a meal takes. */
  leftTable?: object;
}

export function findTableNeed(
  mode: string | null | undefined,
  spot: string | null | undefined,
  { pos, userTable, inputSeats, roomAtCheckout, leftTable }: TableRules,
): TableNeed {
  if (leftTable) return 'stay';
  const isAtTable = mode === 'byod' || (mode === 'dinein' && (!!pos?.requireSpot || userTable));
  if (!isAtTable) return 'none';
  if (spot) return inputSeats ? 'seats' : 'none';
  if (roomAtCheckout) return 'none';
  return pos?.inputSpot || userTable ? 'table' : 'missing';
}
