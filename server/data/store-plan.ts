import type { Changes } from './changes';
import type { MenuBuilder } from './menu-builder';
import type { Openings } from './opening-hours';
import type { Period } from './periods';
import type { Texts } from './texts';

/** A price level and whom it is for; the prices of another level can stand beside it. */
export interface PriceRule {
  id: number;
  name: string;
  level: 1 | 2 | 3;
  users?: string[];
  /** When it applies; always, unless given. */
  openings?: Openings;
  priority?: number;
  displayPriceLevel?: number;
  displayPriceType?: 'strikethrough' | 'displaySpecial';
  displayPriceName?: string;
}

export interface StorePlan {
  id: number;
  /** Forkly, unless given. */
  brandId?: number;
  name: Texts;
  /** A short name for the bar above the menu. */
  hint?: Texts;
  menu: (storeId: number) => MenuBuilder;
  emoji: string;
  address: string;
  at: [latitude: number, longitude: number];
  phone?: string;
  modes?: string[];
  /** Modes that take no orders for the time being. */
  suspended?: string[];
  openings?: Openings;
  periods?: Period[];
  priceRules?: PriceRule[];
  /** How the menu is shown, beside what all stores have in common. */
  settings?: Record<string, unknown>;
  /** Settings beside the menu, such as the days for which orders are taken ahead. */
  config?: Record<string, unknown>;
  /** Guests who come without a table's code can't type its number. */
  codesOnly?: boolean;
  /** No time is left to order for. */
  fullyBooked?: boolean;
  deliveryCharge?: number;
  /** Percent, on every item. */
  serviceCharge?: number;
  /** Unless given, the prices include the goods and services tax. */
  tax?: { name: string; rate: number; inclusive: boolean };
  features?: string[];
  /** Why the store is closed until further notice. */
  closedMessage?: Texts;
  /** Whatever else differs, laid over the finished record: `{ menu: { … }, pos: { … }, brand: { … } }`. */
  changes?: Changes;
}
