import { Injectable, inject } from '@angular/core';
import { RoutingService } from '../../../core/routing/routing.service';

interface MenuPlace {
  storeId?: number | string | null;
  mode?: string | null;
}

/** Where guests go whose page can't be shown: back to the menu that they came from, or home when there is none. */
@Injectable({ providedIn: 'root' })
export class MenuPageWay {
  private readonly routingService = inject(RoutingService);

  open({ storeId, mode }: MenuPlace): void {
    if (storeId && mode)
      this.routingService.navigate(`/order/store/${storeId}/mode/${mode}`, { replaceUrl: true });
    else this.routingService.goHome();
  }
}
