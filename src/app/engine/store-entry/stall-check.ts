import { inject } from '@angular/core';
import { DirectoryContext } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';
import { CHOSEN_MODES } from '../../model/order/place-book';
import type { Store } from '../../model/store/store';
import { findClosure, findGap, type NoServiceCode } from './service-check';

/** What keeps a stall of a food court from its part of an order, which is for one time at all stalls. */
export class StallCheck {
  private readonly directoryContext = inject(DirectoryContext);
  private readonly orderContext = inject(OrderContext);

  /** For who sits at a table, only the staff can. */
  find(store: Store, mode: string, time: number): NoServiceCode | null {
    const isByClock = !this.orderContext.spot && CHOSEN_MODES.includes(mode);
    const closure = findClosure(store, mode) ?? (isByClock ? findGap(store, mode, time) : null);
    return closure ?? (isByClock && this.takesOnlyNow(store, mode, time) ? 'onlyNow' : null);
  }

  /** Its menu tells, which only the stall in view has after a reload. */
  private takesOnlyNow(store: Store, mode: string, time: number): boolean {
    const { directoryContext } = this;
    const isLater = time > directoryContext.getUnixTime({ asap: true }) && !directoryContext.debugTimestamp;
    return isLater && !!store.menu && !directoryContext.canAdvanceOrder(mode, null, store).canAdvanceOrder;
  }
}
