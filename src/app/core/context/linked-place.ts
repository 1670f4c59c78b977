import type { PlaceBook, Way } from '../../model/order/place-book';
import type { MenuPlace } from '../../model/store/directory-state';
import { isPlainId } from '../platform/outside-links';

/** Notes the place that the link to a home names. One of other pages, a food court's or its brand's, is given back: it waits for them. */
export function followLink(
  link: string,
  book: PlaceBook,
  way: Way,
  courtId: MenuPlace['courtId'],
): string | undefined {
  const place = linkedPlace(link);
  if (`${place?.courtId ?? ''}` !== `${courtId ?? ''}`) return link;
  // Who has opened a menu meanwhile is there.
  if (place && !book.here) book.beginAt(place, way);
  return undefined;
}

/** The menu that it names, in its query or its path. */
function linkedPlace(link: string): MenuPlace | undefined {
  const { pathname, searchParams } = new URL(link, location.origin);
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
