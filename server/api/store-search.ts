import { brandIdOf } from '../data/context';
import { metresBetween } from '../data/places';
import { regions } from '../data/regions';
import { findStore, listStores, ownerOfStore, withoutMenu } from '../data/stores';
import type { ApiRequest, Routes } from '../http';

type Listed = ReturnType<typeof listStores>[number];
interface Position {
  latitude: number;
  longitude: number;
}

const cities = regions.flatMap(({ code, subs }) => subs.map((city) => ({ ...city, province: code })));

const metres = (from: Position, to: Position) =>
  metresBetween([from.longitude, from.latitude], [to.longitude, to.latitude]);

function least<T>(list: T[], measure: (entry: T) => number): T | undefined {
  return list.length
    ? list.reduce((best, entry) => (measure(entry) < measure(best) ? entry : best))
    : undefined;
}

/** A term is a word of the name or address, or "modes:", "feature:" or "channels:" with a value. */
function matches(store: Listed, term: string): boolean {
  const [kind, value] = term.split(':');
  if (value && kind === 'modes') return store.modes.includes(value);
  if (value && kind === 'feature') return store.features.includes(value);
  if (value && kind === 'channels') return true;
  const names = Object.entries(store).flatMap(([field, name]) => (field.startsWith('name') ? [name] : []));
  return [...names, store.location.full].join(' ').toLowerCase().includes(term.toLowerCase());
}

function liesIn({ location }: Listed, province: string | null, region: string | null): boolean {
  if (!province && !region) return true;
  const city = least(cities, (centre) => metres(centre, location));
  return (!province || city?.province === province) && (!region || city?.code === region);
}

/** The position that was sent; a postal code stands for the place of the store whose code is most like it. */
function originOf(query: URLSearchParams, stores: Listed[]): Position | undefined {
  if (query.has('latitude'))
    return { latitude: Number(query.get('latitude')), longitude: Number(query.get('longitude')) };
  const postal = query.get('postal')?.padEnd(6, '0');
  if (!postal) return undefined;
  return least(stores, ({ location }) => Math.abs(Number(location.full.slice(-6)) - Number(postal)))
    ?.location;
}

/** Those of the showcase are in no list. Whoever orders at one of them finds it all the same. */
function findableStores(brandId: number, referer = ''): Listed[] {
  const stores = listStores(brandId);
  const own = Number(/\/order\/store\/(\d+)\//.exec(referer)?.[1]);
  const isUnlisted = ownerOfStore(own) === brandId && !stores.some(({ id }) => id === own);
  return isUnlisted ? [...stores, withoutMenu(findStore(own))] : stores;
}

/** One page of the brand's stores, the nearest first. */
export function searchStores(
  { query, headers }: Pick<ApiRequest, 'query' | 'headers'>,
  ...required: string[]
) {
  const stores = findableStores(brandIdOf(query), headers.referer);
  const terms = [...(query.get('q') ?? '').split(/\s+/), ...required];
  const origin = originOf(query, stores);
  const offset = Number(query.get('offset'));
  return stores
    .filter((store) => terms.every((term) => matches(store, term)))
    .filter((store) => liesIn(store, query.get('province'), query.get('region')))
    .map((store) => ({ store, distance: origin ? metres(origin, store.location) : -1 }))
    .sort((a, b) => a.distance - b.distance)
    .slice(offset, offset + (Number(query.get('limit')) || 10))
    .map(({ store, distance }) => {
      const name = (store as Record<string, unknown>)[`name_${query.get('locale')}`] ?? store.name;
      return { ...store, name, name_en: store.name, distance };
    });
}

/** As many backends, without the brand that all of them share. */
const listed = (request: Pick<ApiRequest, 'query' | 'headers'>) => ({
  data: searchStores(request).map(({ brand: _brand, ...store }) => store),
});

export const storeSearchRoutes: Routes = {
  /** Searches the stores. Answers with a list of {@link Store}. */
  'GET /api/v1/store/store.json': listed,
  /** Searches the stores for the members' locator. Answers with a list of {@link Store}. */
  'POST /api/v1/store/store.json': ({ body, headers }) =>
    listed({ query: new URLSearchParams(body as Record<string, string>), headers }),
};
