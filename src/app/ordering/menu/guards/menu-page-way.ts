import { Injectable, inject } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { RouteGuardService } from '../../../core/routing/route-guard.service';
import { RoutingService } from '../../../core/routing/routing.service';
import type { MenuPlace } from '../../../model/store/directory-state';

/** Where guests go whose page can't be shown: back to the menu that they came from, or home when there is none. */
@Injectable({ providedIn: 'root' })
export class MenuPageWay {
  private readonly context = inject(AppContext);
  private readonly routeGuard = inject(RouteGuardService);
  private readonly routingService = inject(RoutingService);

  /**
   * After a reload of another page only the tab still knows the menu, and its table: `refused` is the address that can't be shown.
   * Where that names no store, the last menu may be that of a table which the guest has left.
   */
  open({ storeId, mode, query }: MenuPlace, refused = ''): void {
    if (storeId && mode)
      this.routingService.navigate(`/order/store/${storeId}/mode/${mode}`, {
        // As the bag's own: with another address the step back would stop at the same menu twice.
        queryParams: { courtId: this.context.courtId, back: null, ...query },
        replaceUrl: true,
      });
    else if (/\/store\/\d/.test(refused)) this.routeGuard.goLastCheckpoint(refused, { replaceUrl: true });
    else this.routingService.goHome();
  }
}
