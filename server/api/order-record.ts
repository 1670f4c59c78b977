import { findStore, itemsOf, withoutMenu, type Store } from '../data/stores';
import { text } from '../http';
import { COURIER_MINUTES } from '../pricing/delivery';
import { readList } from '../pricing/lines';

type Json = Record<string, unknown>;

/** An order as it is kept; the app gets it through `shownOrder`. */
export interface Order {
  id: number;
  uuid: string;
  storeId: number;
  brandId: number;
  type: string;
  create: number;
  /** Grows with every change. */
  update: number;
  paid: boolean;
  status?: string;
  ended?: boolean;
  /** The member or guest who sent it. */
  owner?: { id: string; guest: boolean };
  /** A food-court order names those of its stores, and they name it. */
  subIds?: number[];
  masterId?: number;
  /** A table's bill names the orders that it pays for. */
  settles?: number[];
  [field: string]: unknown;
}

/** What the guest said about the order comes back with it. */
const TAKEN_OVER = [
  ...['spot', 'seats', 'session', 'deviceId', 'takeout', 'note', 'cutlery', 'contactless', 'courtId'],
  ...['username', 'countryCode', 'phone', 'email', 'receiptOption', 'codIntendedPayAmount'],
  ...['pickupMethod', 'pickupInfo', 'pickupPoint', 'pickupId', 'schedule', 'address'],
];

const HOUR = 3_600_000;

/** The day in the demo's own time zone. */
export function businessDay(time: number): string {
  return new Date(time + 8 * HOUR).toISOString().slice(0, 10);
}

export function storeRecord(store: Store) {
  const { brand: _brand, openings: _openings, periods: _periods, ...rest } = withoutMenu(store);
  return { ...rest, fullPhone: store.phone, location: { ...store.location, phone: store.phone } };
}

function namesOf(record: object | undefined): Json {
  return Object.fromEntries(Object.entries(record ?? {}).filter(([key]) => /^(name|images$)/.test(key)));
}

/** The lines with the menu's names and pictures, and their items in one list. */
export function describeLines(store: Store, lines: unknown): Json[] {
  const offered = itemsOf(store);
  const describe = (groups: unknown): (Json & { items: Json[] })[] =>
    readList(groups).map((group) => ({
      ...group,
      items: readList(group['items']).map((item) => {
        const known = offered.get(Number(item['id']));
        const mgroups = item['mgroups'] ? describe(item['mgroups']) : null;
        return { price: known?.price, ...item, ...namesOf(known), mgroups };
      }),
    }));
  const flatten = (groups: unknown): Json[] =>
    readList(groups)
      .flatMap((group) => readList(group['items']))
      .flatMap(({ mgroups, ...item }) => [item, ...flatten(mgroups)]);

  return readList(lines).map((line) => {
    const groups = describe(line['groups']);
    const itemIds = groups.flatMap(({ items }) => items.map((item) => item['id']));
    return { ...line, storeId: store.id, groups, items: flatten(groups), itemIds };
  });
}

/** A delivery for later leaves at its time; its guest was told when it arrives. */
export function timesOf(schedule: unknown): Json {
  return schedule ? { schedule, expectedDelivery2: Number(schedule) + COURIER_MINUTES * 60_000 } : {};
}

/** A new order, not yet paid: the posted one with the figures that were worked out for it. */
export function newOrder(id: number, uuid: string, body: Json, priced: Json, create = Date.now()): Order {
  const store = findStore(priced['storeId'] ?? body['storeId']);
  const type = text(priced['type'] ?? body['type']);
  const orderNo = `A${String(id % 1000).padStart(3, '0')}`;
  const { pickupTime, pickupId, sourceUrl } = body;
  return {
    ...Object.fromEntries(TAKEN_OVER.flatMap((field) => (body[field] ? [[field, body[field]]] : []))),
    ...(pickupTime ? { pickup: pickupTime } : {}),
    ...(pickupId ? { pickupStore: storeRecord(findStore(pickupId)) } : {}),
    ...(type === 'delivery' && { courier: { type: 'forkly-riders' }, ...timesOf(body['schedule']) }),
    ...(body['pickupMethod'] === 'locker' && {
      locker: 1 + (id % 24),
      pickupInfo: { qrcode: `L-${String(id).slice(-4)}` },
      displayQr: true,
    }),
    ...priced,
    id,
    uuid,
    type,
    orderNo,
    create,
    update: create,
    paid: false,
    status: 'pending',
    ended: false,
    callNo: orderNo,
    backendId: `R${id}`,
    business: businessDay(create),
    currency: 'SGD',
    storeId: store.id,
    store: storeRecord(store),
    brandId: store.brandId,
    brand: { id: store.brandId, ...namesOf(store.brand) },
    orderitems: describeLines(store, priced['orderitems']),
    extra: { sourceUrl },
    qrcode: `FORKLY-${id}`,
    qrcodeUrl: `/api/demo/orders/${id}/code.svg`,
  };
}
