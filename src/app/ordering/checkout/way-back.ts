import { Injectable, inject } from '@angular/core';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import { FollowStore } from '../../engine/store-entry/follow-store';
import { MenuPageWay } from '../menu/guards/menu-page-way';

/**
 * Leads a guest who can't go on with the cart: to the menu of a store that has closed, which says so, and from the checkout to a line that
 * asks. The bag stays as it is: the store may open again, or another take it over.
 */
@Injectable({ providedIn: 'root' })
export class WayBack {
  constructor() {
    const dialogService = inject(DialogService);
    const menuPage = inject(MenuPageWay);
    const orderContext = inject(OrderContext);
    const routingService = inject(RoutingService);
    inject(FollowStore).halted.subscribe((halt) => {
      dialogService.closeQuestions();
      if (halt === 'closed') menuPage.open(orderContext.place);
      else routingService.navigate(`/order/store/${orderContext.storeId}/cart`, { replaceUrl: true });
    });
  }
}
