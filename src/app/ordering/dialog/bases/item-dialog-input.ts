import type { ItemSelectionOptions } from '../../../engine/cart/item-selection-options';
import type { Category } from '../../../model/items/category';
import type { Item, ItemGroup } from '../../../model/items/item';
import type { OrderItem } from '../../../model/items/order-item';

/** What the openers hand to a dialog that builds a line. */
export interface ItemDialogInput {
  /** The menu's own record; lacking where an edited line's item has left the menu. */
  mainItem?: Item | null;
  category: Category;
  /** The group in which the item was tapped. */
  mainItemGroup: ItemGroup;
  /** The cart's line that is edited, under either name. */
  editOi?: OrderItem | null;
  oi?: OrderItem | null;
  isUnlockItem?: boolean | null;
  isRecommend?: boolean;
  opt?: ItemSelectionOptions | null;
  /** The gift details of an edited voucher. */
  custom?: Item['custom'];
}
