import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { AppContext } from '../../../core/context/app-context';
import { dialogParts } from '../../../core/dialog/dialog-parts';
import type { OutOfStockLine } from '../../../engine/cart/cart-check';
import { OrderItem } from '../../../model/items/order-item';
import { screenParts } from '../../../ui/widgets/screen-parts';

export interface OutOfStockAnswer {
  action: 'stay' | 'editCart' | 'closed';
}

/** Names what the store has too little of, and the lines of the cart that need it. */
@Component({
  selector: 'app-out-of-stock-cart-item-alert-dialog',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [dialogParts, screenParts],

  templateUrl: './out-of-stock-cart-item-alert-dialog.component.html',
})
export class OutOfStockCartItemAlertDialogComponent {
  protected readonly context = inject(AppContext);
  private readonly dialog =
    inject<MatDialogRef<OutOfStockCartItemAlertDialogComponent, OutOfStockAnswer>>(MatDialogRef);

  protected readonly oosData = inject<{ data: OutOfStockLine[] }>(MAT_DIALOG_DATA).data.map(
    ({ oi, oosItems }) => {
      const mainItem = OrderItem.getMainItem(oi);
      const hasSubItem = oosItems.length !== 1 || oosItems[0].item.id !== mainItem?.id;
      return { mainItem, oosItems, hasSubItem };
    },
  );
  protected readonly oosItems = this.oosData
    .flatMap(({ oosItems }) => oosItems)
    .filter(({ item }, at, all) => all.findIndex((other) => other.item.id === item.id) === at);

  stayClicked(): void {
    this.dialog.close({ action: 'stay' });
  }

  editInCartClicked(): void {
    this.dialog.close({ action: 'editCart' });
  }

  closeClicked(): void {
    this.dialog.close({ action: 'closed' });
  }
}
