import type { Category } from '../../../model/items/category';
import type { Period } from '../../../model/store/period';
import { Store } from '../../../model/store/store';

/** Why nothing can be ordered; the no-service panel has a text for each. */
export type NoServiceCode =
  | 'ok'
  | 'modeNotSupported'
  | 'modeSuspended'
  | 'closed'
  | 'openinghours'
  | 'openinghoursWithAdvanceOrder'
  | 'menu'
  | 'orderingServiceUnavailable'
  | 'modeUnavailable'
  | 'spotClosed'
  | 'sessionExpired'
  | 'urlInvalid';

export interface ServiceCheck {
  code: NoServiceCode;
  /** The period whose orders have stopped. */
  stoppedPeriod?: Period;
  /** When the mode is served, if it isn't now. */
  servicePeriod?: Period[];
}

export interface Visit {
  mode: string;
  /** The guest only looks: what the store offers to order doesn't matter. */
  viewMode: boolean;
  /** The moment that is ordered for. */
  time: number;
  asap: boolean;
  availableCategories: readonly Category[] | null;
}

/** Whether the store takes orders of this kind for this moment. */
export function checkService(store: Store, visit: Visit): ServiceCheck {
  const { mode, time } = visit;
  if (!visit.viewMode) {
    if (!store.modes?.includes(mode)) return { code: 'modeNotSupported' };
    if ((store as { suspended?: string[] }).suspended?.includes(mode)) return { code: 'modeSuspended' };
  }
  if (store.closed) return { code: 'closed' };
  if (!Store.isOpeningHours(store, time))
    return { code: visit.asap ? 'openinghours' : 'openinghoursWithAdvanceOrder' };
  if (visit.availableCategories?.length === 0) return { code: 'menu' };

  const [hasStopped, stoppedPeriod] = Store.stoppedPreOrder(store, time);
  const code = hasStopped
    ? 'orderingServiceUnavailable'
    : isServed(store, mode, time)
      ? 'ok'
      : 'modeUnavailable';
  if (code === 'ok') return { code };
  return { code, stoppedPeriod, servicePeriod: Store.getAllPeriodOfMode(store, mode) };
}

function isServed(store: Store, mode: string, time: number): boolean {
  return Store.checkTimeWithinPeriods(store, time).some(
    ({ modes }) => mode === 'view' || !modes?.length || modes.includes(mode) || modes.includes('all'),
  );
}
