import type { MenuPlace } from '../../model/store/directory-state';
import { isPlainId } from '../platform/outside-links';

/** The menu that the link to a home names, in its query or its path. */
export function linkedPlace(link: string): MenuPlace | undefined {
  const { pathname, searchParams } = new URL(link);
  const segments = pathname.split('/');
  const find = (...names: string[]) =>
    names
      .map((name) => searchParams.get(name) ?? segments[segments.indexOf(name) + 1 || segments.length])
      .find(isPlainId);
  const [courtId, storeId, mode] = [find('courtId', 'court'), find('storeId', 'store'), find('mode')];
  const [spot, key] = [searchParams.get('spot'), searchParams.get('key')];
  // A food court's guest chooses the stall later, and is only at a table yet.
  if (!mode || !(storeId || (courtId && spot))) return undefined;
  return { courtId, mode, spot, key, ...(storeId && { storeId }) };
}
