import { randomUUID } from 'node:crypto';

const SESSION_TIME = 2 * 60 * 60 * 1000;

/** Those who sit at a table, until their time is up. */
export interface Party {
  /** Names them in their orders and addresses, and so finds their bill. It signs nobody in. */
  key: string;
  /** When they sat down, and until when they may order. */
  open: number;
  expire: number;
}

/** By table, the latest last. */
const parties = new Map<string, Party[]>();

const newParty = (now: number): Party => ({ key: randomUUID(), open: now, expire: now + SESSION_TIME });

/** The party of that key, else whoever sits there now. `owes` tells whether a party has an open bill. */
export function partyAt(storeId: number, spot: string, key: string, owes: (party: Party) => boolean): Party {
  const now = Date.now();
  const place = `${storeId} ${spot}`;
  const known = parties.get(place) ?? [];
  const last = known.at(-1);
  // Nobody is sent away from an open bill. Whoever left one behind has gone by the next day.
  if (last && last.expire < now && now < last.expire + SESSION_TIME && owes(last))
    last.expire = now + SESSION_TIME;
  const named = known.find((party) => party.key === key);
  if (named) return named;
  if (last && last.expire >= now) return last;
  const party = newParty(now);
  parties.set(place, [...known, party]);
  return party;
}

/** The guests get up. */
export function clearTable(storeId: number, spot: string): void {
  const last = parties.get(`${storeId} ${spot}`)?.at(-1);
  // So long ago that no open bill keeps them there.
  if (last) last.expire = Date.now() - SESSION_TIME;
}
