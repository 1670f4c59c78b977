import { Injectable, inject } from '@angular/core';
import { OrderFlowManager } from '../../engine/flow/order-flow-manager';

/** An item's dialog opens only once table, place and mode are settled; until then the guest is asked for those. */
@Injectable({ providedIn: 'root' })
export class ItemDialogGuard {
  private readonly orderFlowManager = inject(OrderFlowManager);

  canActivate(): boolean {
    const flow = this.orderFlowManager;
    if (flow.isOrderContextSeatsNotConfirmed()) return false;
    if (flow.isModePickup()) {
      flow.showModeSelector({}, false);
      return false;
    }
    if (flow.isMenuFirstFlowAndNotConfirmed() && flow.isOrderModeSelectionOnItemClick()) {
      flow.smartShowModeSelector();
      return false;
    }
    return true;
  }
}
