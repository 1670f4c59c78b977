import { decodeOrKeep } from '../../model/links';

export type AddressQuery = Record<string, string | boolean>;

/**
 * The query of an address that is read decoded as a whole: it ends at a second "?". An address that cannot be decoded is
 * read as it stands.
 */
export function readQuery(address: string): AddressQuery {
  const pairs = (decodeOrKeep(address).split('?')[1] ?? '').split('&').filter((pair) => pair.includes('='));
  return Object.fromEntries(
    pairs.map((pair) => {
      const [key, value] = [pair.slice(0, pair.indexOf('=')), pair.slice(pair.indexOf('=') + 1)];
      return [key, value === 'true' || value === 'false' ? value === 'true' : value];
    }),
  );
}

/** The web address in `toapp`, with the packed parameters of `toappparams` when they can be read. */
export function appLinkTarget({ toapp, toappparams }: AddressQuery): string | undefined {
  if (typeof toapp !== 'string' || !toapp.startsWith('http')) return undefined;
  if (typeof toappparams !== 'string') return toapp;
  try {
    return `${toapp}${toapp.indexOf('?') > 0 ? '&' : '?'}${decodeURIComponent(atob(toappparams))}`;
  } catch {
    return toapp;
  }
}
