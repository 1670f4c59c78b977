import type { MenuPlace } from '../../model/store/directory-state';
import { isPlainId } from '../platform/outside-links';
import { navParam } from './url-params';

/** The menu that the link to a home names. */
export function linkedPlace(address: string): MenuPlace | undefined {
  const find = (...names: string[]) =>
    names.map((name) => navParam(address, name)).find((value) => isPlainId(value));
  const [courtId, storeId, mode] = [find('courtId', 'court'), find('storeId', 'store'), find('mode')];
  const [spot, key] = ['spot', 'key'].map((name) => navParam(address, name));
  // A food court's guest chooses the stall later, and is only at a table yet.
  if (!mode || !(storeId || (courtId && spot))) return undefined;
  return { courtId, mode, spot, key, ...(storeId && { storeId }) };
}
