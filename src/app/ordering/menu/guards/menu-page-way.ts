import { Injectable, inject } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { RoutingService } from '../../../core/routing/routing.service';

interface MenuPlace {
  storeId?: number | string | null;
  mode?: string | null;
}

/** Where guests go whose page can't be shown: back to the menu that they came from, or home when there is none. */
@Injectable({ providedIn: 'root' })
export class MenuPageWay {
  private readonly context = inject(AppContext);
  private readonly routingService = inject(RoutingService);

  open({ storeId, mode }: MenuPlace): void {
    if (storeId && mode)
      this.routingService.navigate(`/order/store/${storeId}/mode/${mode}`, {
        queryParams: { courtId: this.context.courtId },
        replaceUrl: true,
      });
    else this.routingService.goHome();
  }
}
