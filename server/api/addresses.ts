import { accountOf } from '../data/accounts';
import { brandIdOf } from '../data/context';
import { findCourt } from '../data/courts';
import { type Point, metresBetween, placesNamed, placesNear } from '../data/places';
import { findStore, listStores, withoutMenu } from '../data/stores';
import { ApiError, text, type ApiRequest, type Routes } from '../http';
import { COURIER_MINUTES } from '../pricing/delivery';
import { refuseEndedSession, requireMember, senderOf } from './members';

type Fields = Record<string, unknown>;
type Address = ReturnType<typeof complete> & { id: number };

const CITY_HALL: Point = [103.852, 1.2903];
const couriers = [{ name: 'Forkly Riders', minutes: COURIER_MINUTES, minimum: 15, fee: 4 }];

/** What the demo member and her copies start with. */
const seeds = [
  { name: 'Home', street: '8 Marina Boulevard', floor: '12-04' },
  { name: 'Office', street: '1 Raffles Place' },
  { name: 'Island', street: '1 Pulau Ubin', floor: '1' },
];

/** By the id of the member or guest. */
const addresses = new Map<string, Map<number, Address>>();
let lastAddress = 0;

/** With its position and its one line. A street that the demo doesn't know lies in the middle of town. */
function complete({ autofill: _autofill, geocode: _geocode, locale: _locale, ...fields }: Fields) {
  const typed = text(fields['street']) || text(fields['line']);
  const [place] = placesNamed(typed || text(fields['postal']));
  const [longitude, latitude] = pointOf(fields) ?? place?.Geometry.Point ?? CITY_HALL;
  const street = typed || (place ? `${place.AddressNumber} ${place.Street}` : text(fields['name']));
  const postal = text(fields['postal']) || place?.PostalCode;
  const floor = (text(fields['floor']) || text(fields['unit'])).replace(/^[\s#]+/, '');
  const full = [street, floor && `#${floor}`, `Singapore ${postal ?? ''}`.trim()].filter(Boolean).join(', ');
  return { ...fields, name: text(fields['name']) || street, street, postal, full, latitude, longitude };
}

/** An address of which only the postal code is given has to be a known one; 999999 lies on the island. */
function lookUp(fields: Fields) {
  const postal = text(fields['postal']);
  if (!postal || fields['street'] || fields['line'] || pointOf(fields)) return complete(fields);
  if (postal === '999999') return complete({ ...fields, street: '1 Pulau Ubin' });
  if (placesNamed(postal)[0]?.PostalCode === postal) return complete(fields);
  throw new ApiError(400, 'UNKNOWN_POSTAL', 'We know no address with this postal code.');
}

function pointOf({ latitude, longitude }: Fields): Point | undefined {
  const point: Point = [Number(longitude), Number(latitude)];
  return point.every(Boolean) ? point : undefined;
}

function keep(own: Map<number, Address>, fields: Fields, id = ++lastAddress): Address {
  const address = { ...complete(fields), id };
  own.set(id, address);
  return address;
}

function ownOf(request: ApiRequest): Map<number, Address> {
  const { id } = senderOf(request) ?? requireMember(request);
  const known = addresses.get(id);
  if (known) return known;
  const own = new Map<number, Address>();
  if (accountOf(id)?.seed === 'meilin') for (const seed of seeds) keep(own, seed);
  addresses.set(id, own);
  return own;
}

function requireAddress(request: ApiRequest, id: unknown): Address {
  const address = ownOf(request).get(Number(id));
  if (!address) throw new ApiError(404, 'UNKNOWN_ADDRESS', 'This address does not exist.');
  return address;
}

/** Nobody has an order sent to what another member or guest has saved. */
export function refuseForeignAddress(request: ApiRequest): void {
  const { addressId } = request.body;
  if (!findAddress(addressId)) return;
  refuseEndedSession(request);
  const sender = senderOf(request);
  if (!sender || !addresses.get(sender.id)?.has(Number(addressId)))
    throw new ApiError(403, 'FOREIGN_ADDRESS', 'This address belongs to somebody else.');
}

/** A saved address, whoever's it is. */
export function findAddress(id: unknown): Address | undefined {
  return [...addresses.values()].flatMap((own) => own.get(Number(id)) ?? [])[0];
}

function sellersOf(query: URLSearchParams) {
  if (query.has('storeId')) return [withoutMenu(findStore(query.get('storeId')))];
  if (query.has('courtId')) return findCourt(query.get('courtId')).stores;
  const brandId = brandIdOf(query);
  // Only a store from the list asks for a time, so the one that asks for the floor shows to the office that lacks it.
  const studio = withoutMenu(findStore(712));
  const isOffice =
    studio.brandId === brandId &&
    text((findAddress(query.get('addressId')) as Fields | undefined)?.['name']) === 'Office';
  return [...listStores(brandId), ...(isOffice ? [studio] : [])];
}

export const addressRoutes: Routes = {
  /** The stores that deliver to an address, and their couriers. Answers with a list: `store` ({@link Store}) and `couriers`, each with `name`, `minutes` and `fee`. */
  // Riders reach the whole city, but they take no boat.
  'GET /api/v1/shipping/availability.json': ({ query }) => {
    const point = pointOf(findAddress(query.get('addressId')) ?? Object.fromEntries(query));
    const isReached = !point || placesNear(point)[0]?.Street !== 'Pulau Ubin';
    if (!isReached && !query.has('storeId')) return { data: [] };
    const away = ({ latitude, longitude }: { latitude: number; longitude: number }) =>
      point ? metresBetween(point, [longitude, latitude]) : -1;
    return {
      data: sellersOf(query)
        .filter((store) => store.modes.includes('delivery'))
        .map((store) => ({ ...store, distance: away(store.location) }))
        .sort((a, b) => a.distance - b.distance)
        .slice(0, Number(query.get('limit')) || undefined)
        .map((store) => ({ store, couriers: isReached ? couriers : [] })),
    };
  },

  /** The member's addresses. Answers with a list of {@link Address}. */
  'GET /api/v1/store/address.json': (request) => ({ data: [...ownOf(request).values()] }),
  /** Keeps a new address. Answers with {@link Address}. */
  'POST /api/v1/store/address.json': (request) => ({ data: keep(ownOf(request), request.body) }),
  /** Completes an address by its postal code, or keeps one for shipping. Answers with {@link Address}. */
  // Fills in what an address lacks, and keeps only one that is for shipping.
  'PUT /api/v1/store/address.json': (request) => ({
    data: request.body['type'] === 'shipping' ? keep(ownOf(request), request.body) : lookUp(request.body),
  }),
  /** Changes an address. Answers with {@link Address}. */
  'PUT /api/v1/store/address/{id}.json': (request) => ({
    data: keep(ownOf(request), request.body, requireAddress(request, request.params['id']).id),
  }),
  /** Deletes an address. */
  'DELETE /api/v1/store/address/{id}.json': (request) => {
    ownOf(request).delete(Number(request.params['id']));
    return { data: { success: true } };
  },
};
