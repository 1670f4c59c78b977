import type { Item } from '../../model/items/item';
import type { OrderItem } from '../../model/items/order-item';

/** How the dialogs that a tapped item opens should behave. */
export interface ItemSelectionOptions {
  /** A click outside doesn't close the item dialog. */
  mandatory?: boolean;
  /** Closing the item dialog lets the next action of a deep link start. */
  deepLinkMode?: boolean;
  canModifyQty?: boolean;
  maxQty?: number;
  /** The dialog works on the order of unlocked items. */
  unlockItemMode?: boolean;
  /** Equal sets don't share a line, whatever the store's setting. */
  ignoreGroupCombo?: boolean;
  /** Told about the line once it has been added. */
  callbackAfterAddToCart?: (
    mainItem: Item | OrderItem | null | undefined,
    orderItem: OrderItem | undefined,
    opt?: ItemSelectionOptions,
  ) => void;
}
