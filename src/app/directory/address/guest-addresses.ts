import { hasLeftSince } from '../../core/storage/endings';
import { LocalStorageHelper } from '../../core/storage/local-storage-helper';
import { digest } from '../../core/storage/posts';
import type { Address } from '../../model/member/member-records';

interface Noted {
  saved: number;
  ids: string[];
  /** A digest of the one that has been sent: its answer may never come. */
  sent?: string;
}

const KEY = 'guestAddresses';

function read(): Omit<Noted, 'saved'> {
  const noted = LocalStorageHelper.getLocal<Noted>(KEY);
  return !noted || hasLeftSince(noted.saved) ? { ids: [] } : noted;
}

const write = (ids: string[], sent?: string) =>
  LocalStorageHelper.setLocal(KEY, { saved: Date.now(), ids, sent });

const placeOf = ({ street, line, floor, unit }: Partial<Address>) =>
  digest(JSON.stringify([street, line, floor, unit].map((part) => `${part ?? ''}`)));

export const noteSending = (address: Partial<Address>) => write(read().ids, placeOf(address));

/** The answer has come: with an id, the address is that of whoever uses the device now. */
export function noteAnswer(id?: unknown): void {
  const { ids } = read();
  write(id && !ids.includes(`${id}`) ? [...ids, `${id}`] : ids);
}

/**
 * To the backend, all who use the device without an account are the same guest. Addresses have no time, so only a note tells which ones
 * are from after the last log-out.
 */
export function withoutFormerGuests(addresses: Address[]): Address[] {
  if (!hasLeftSince()) return addresses;
  const { sent } = read();
  const arrived = addresses.filter((address) => sent && placeOf(address) === sent).at(-1);
  if (arrived) noteAnswer(arrived.id);
  const { ids } = read();
  return addresses.filter(({ id }) => ids.includes(`${id}`));
}
