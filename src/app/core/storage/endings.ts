import { LocalStorageHelper } from './local-storage-helper';

const KEY = 'ended';

const endings = () => LocalStorageHelper.getLocal<Record<string, number>>(KEY) ?? {};

/** A member has left the device, or the cart for a store and mode has been ordered: what other tabs have kept of it is over. */
export function noteEnd(what: string, time = Date.now()): void {
  LocalStorageHelper.setLocal(KEY, { ...endings(), [what]: time });
}

export function hasEnded(what: string, saved?: number | null): boolean {
  return (saved ?? 0) < (endings()[what] ?? 0);
}

const LEAVING = 'leaving';

/** A member has logged out: the tabs that are open hear it at once. Nothing stays stored. */
export function tellTabs(endedSession: string): void {
  LocalStorageHelper.setLocal(LEAVING, endedSession);
  LocalStorageHelper.remove(LEAVING);
}

/** The session that another tab has ended, if the event tells of one. */
export function endedElsewhere({ key, newValue }: StorageEvent): string | null {
  return key === LEAVING ? LocalStorageHelper.deserialize(newValue) : null;
}
