import { inject } from '@angular/core';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import type { Category } from '../../model/items/category';
import type { Item, ItemGroup } from '../../model/items/item';
import { OrderItem } from '../../model/items/order-item';
import type { ItemSelectionOptions } from './item-selection-options';

/** The menu records that an edited line was made of. */
export interface LineOrigin {
  category?: Category;
  mainItemGroup?: ItemGroup;
  mainItem?: Item | null;
}

/** Opens the item dialogs for a line of the cart. The dialogs replace the line themselves. */
export class LineEditDialogs {
  private readonly dialogService = inject(DialogService);
  private readonly routingService = inject(RoutingService);

  constructor(private readonly recalculate: () => void) {}

  popupComboDialog(origin: LineOrigin, editOi: OrderItem, opt?: ItemSelectionOptions): void {
    const input = { ...origin, editOi, opt };
    this.dialogService.openAbove('order/dialog/combo', input, () => this.recalculateForUnlock(editOi));
  }

  popupMultiStepsComboDialog(
    { category, mainItemGroup, mainItem }: LineOrigin,
    editOi: OrderItem,
    opt?: ItemSelectionOptions,
  ): void {
    const input = { category, mainItemGroup, baseItem: mainItem, variationsItems: [mainItem], editOi, opt };
    this.dialogService.openAux('order/dialog/multi-steps-combo', input, { autoClose: false }, () => {
      this.recalculateForUnlock(editOi);
      // The dialog of unlocked items is still to be confirmed.
      if (opt?.unlockItemMode) this.routingService.navigateCloseModalTo();
      else this.routingService.navigateCloseAllModal();
    });
  }

  popupAlacarteModifier(editOi: OrderItem, opt?: ItemSelectionOptions): void {
    const input = { editOi, edit: true, opt };
    this.dialogService.openAbove('order/dialog/all-modifiers', input, (answer?: { orderItem?: OrderItem }) =>
      opt?.callbackAfterAddToCart?.(null, answer?.orderItem, opt),
    );
  }

  popupAlaCarteDialog(origin: LineOrigin, editOi: OrderItem): void {
    const custom = OrderItem.getMainItem(editOi)?.custom;
    this.dialogService.openAux('order/dialog/alacarte', { ...origin, custom, editOi });
  }

  private recalculateForUnlock(line: OrderItem): void {
    if (OrderItem.isOrderItemHasCategoryType(line, 'unlock')) {
      this.recalculate();
    }
  }
}
