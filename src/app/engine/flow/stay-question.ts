import { Injectable, inject } from '@angular/core';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { DeepLinkService } from '../../core/platform/deep-link.service';
import { RoutingService } from '../../core/routing/routing.service';

/** Asks whether the guest still sits where they have sat for longer than a meal takes. */
@Injectable({ providedIn: 'root' })
export class StayQuestion {
  private readonly orderContext = inject(OrderContext);
  private readonly dialogService = inject(DialogService);
  private readonly deepLinkService = inject(DeepLinkService);
  private readonly routingService = inject(RoutingService);

  /** Their table's menu opens again, and the cart above it if that is in view; or `goOn` follows, without the table. */
  ask(goOn: () => void): void {
    const { orderContext } = this;
    const { storeId, mode, query } = orderContext.place;
    const { spot, key } = orderContext.leftTable ?? {};
    this.dialogService
      .showConfirm('', this.dialogService.text('byod.pages.order-page.still-at-table', { spot }), {
        okText: 'buttons.yes',
        cancelText: 'buttons.no',
      })
      .subscribe((answer) => {
        if (answer === 'confirm') {
          if (/\/cart\b/.test(this.routingService.getCurrentRoute()))
            this.deepLinkService.addPendingOpenCart('orderPage', storeId);
          this.routingService.navigate(`/order/store/${storeId}/mode/${mode}`, {
            queryParams: { ...query, spot, key },
            replaceUrl: true,
          });
        } else if (answer) {
          orderContext.leaveTable();
          goOn();
        }
      });
  }
}
