import { Injectable, inject } from '@angular/core';
import { OrderContext } from '../../../core/context/order-context';
import { RoutingService } from '../../../core/routing/routing.service';

/** Where guests go whose page can't be shown: back to the menu that they came from, or home when there is none. */
@Injectable({ providedIn: 'root' })
export class MenuPageWay {
  private readonly orderContext = inject(OrderContext);
  private readonly routingService = inject(RoutingService);

  open(modeOf: (orderContext: OrderContext) => string | null | undefined): void {
    const { storeId } = this.orderContext;
    const mode = modeOf(this.orderContext);
    if (storeId && mode)
      this.routingService.navigate(`/order/store/${storeId}/mode/${mode}`, { replaceUrl: true });
    else this.routingService.goHome();
  }
}
