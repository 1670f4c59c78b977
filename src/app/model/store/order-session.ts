import type { Member, Membership } from '../member/member';
import type { Address } from '../member/member-records';
import type { Order } from '../order/order';

/** The table or room that an order belongs to. */
export interface SpotData {
  status?: string;
  /** When the table was opened. */
  open?: number;
  expire?: number;
  seats?: number;
  [field: string]: unknown;
}

export interface Like {
  /** A segment that items can carry. */
  name: string;
  /** 0 to 100 */
  intensity: number;
  /** A share in per cent. */
  prop?: number;
}

/** What a guest likes, by dimension; `weights` says how much each figure of an item counts. */
export type TasteProfile = Record<string, Like[]> & { weights?: Record<string, number> };

/** What the backend knows about a guest or member at one store. */
export interface OrderSession {
  storeId?: number | string;
  mode?: string;
  /** Session id of whom it is for. */
  owner?: string | null;
  /** Milliseconds since the epoch; absent means that it stays valid. */
  expire?: number;
  form?: Record<string, unknown>;
  /** `food`: what the guest likes, for a menu that puts it first. */
  behavior?: { food?: TasteProfile; [field: string]: unknown };
  /** Who orders. */
  member?: Member;
  /** The `sid` of the next requests. */
  sessionId?: string;
  membership?: Membership;
  /** The table. */
  spot?: SpotData;
  /** Passes that the member has bought; the `marker` of their `item` opens more categories. */
  passes?: { item?: { marker?: string }; [field: string]: unknown }[];
  /** The open order of the table. */
  order?: Order;
  /** The open order of a table can be paid now. */
  payable?: boolean;
  addresses?: Address[];
  memberFlow?: unknown;
  [field: string]: unknown;
}
