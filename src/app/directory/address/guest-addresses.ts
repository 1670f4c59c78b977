import { hasLeftSince } from '../../core/storage/endings';
import { LocalStorageHelper } from '../../core/storage/local-storage-helper';
import type { Address } from '../../model/member/member-records';

interface Noted {
  saved: number;
  ids: string[];
}

const KEY = 'guestAddresses';

function readIds(): string[] {
  const { saved, ids = [] } = LocalStorageHelper.getLocal<Noted>(KEY) ?? {};
  return hasLeftSince(saved) ? [] : ids;
}

/** It is that of whoever uses the device now: they have saved or chosen it. */
export function noteAddress(id: unknown): void {
  const ids = readIds();
  if (id && !ids.includes(`${id}`))
    LocalStorageHelper.setLocal(KEY, { saved: Date.now(), ids: [...ids, `${id}`] });
}

/**
 * To the backend, all who use the device without an account are the same guest. Addresses have no time, so only a note tells which ones
 * are from after the last log-out.
 */
export function withoutFormerGuests(addresses: Address[]): Address[] {
  if (!hasLeftSince()) return addresses;
  const ids = readIds();
  return addresses.filter(({ id }) => ids.includes(`${id}`));
}
