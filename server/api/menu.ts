import { randomUUID } from 'node:crypto';
import { findCourt } from '../data/courts';
import { findStore, withoutMenu, type Store } from '../data/stores';
import { creditStore } from '../data/wallet';
import { ApiError, text, type Routes } from '../http';
import { refuseEndedSession, senderOf, senderOrGuest } from './members';
import { partyOf, tableBill } from './orders';
import type { Party } from './parties';
import { stockOf } from './stock';

const SESSION_TIME = 2 * 60 * 60 * 1000;

/** What members like, which leads to their recommendations. */
const likes = {
  taste: [
    { name: 'Spicy', intensity: 80, prop: 60 },
    { name: 'Bestseller', intensity: 60, prop: 40 },
  ],
};

interface Table {
  name: string;
  seats: number;
  status: 'open' | 'closed';
  /** What is printed at the table, and the key that it stands for. */
  code?: string;
  session?: string;
}

/** Its guests order ahead, and then type the code of their table. */
const QUEUE_STORE = 604;

const tables = new Map<string, Map<string, Table>>();

/** Tables A1 to A12 in every store that serves at the table. Where seats are asked for, each session finds two tables without. */
function tablesOf({ id, modes, menu }: Store, sessionId = ''): Map<string, Table> {
  const asksForSeats = 'inputSeats' in menu.settings;
  const key = asksForSeats ? `${id} ${sessionId}` : `${id}`;
  let known = tables.get(key);
  if (!known) {
    const names = modes.includes('byod') ? Array.from({ length: 12 }, (_, at) => `A${at + 1}`) : [];
    known = new Map(names.map((name, at) => [name, { name, seats: at % 3 ? 4 : 2, status: 'open' }]));
    if (id === QUEUE_STORE) known.set('A1', { ...known.get('A1')!, code: '1234' });
    if (asksForSeats) {
      known.set('7', { name: '7', seats: 0, status: 'open', code: '1a2b3c', session: randomUUID() });
      known.set('12A', { name: '12A', seats: 0, status: 'open' });
    }
    tables.set(key, known);
  }
  return known;
}

/** The table of these guests; an unknown one counts as closed. */
function tableOf(store: Store, name: string, sessionId: string, { open, expire }: Party) {
  // A table where the time is always up, to see what its guests are told.
  if (name === 'LATE') return { name, seats: 4, status: 'open', expire: Date.now() - SESSION_TIME };
  const table = tablesOf(store, sessionId).get(name);
  return table ? { ...table, open, expire } : { name, seats: 0, status: 'closed' };
}

export function isTableClosed(store: Store, name: string): boolean {
  return tablesOf(store).get(name)?.status === 'closed';
}

/** Staff change a table that guests may sit at. */
export function changeTable(store: Store, name: string, fields: object): void {
  const table = tablesOf(store).get(name);
  if (table) Object.assign(table, fields);
}

/** Every member holds the pass that a store sells. */
function passesOf(store: Store) {
  return store.menu.groups
    .filter(({ id }) => store.menu.pass?.groupIds.includes(id))
    .flatMap(({ items }) => items.map((item) => ({ item })));
}

export const menuRoutes: Routes = {
  /** A store with its menu. Answers with {@link Store}. */
  'GET /api/v1/menu/store/{id}.json': (request) => {
    const { id } = request.params;
    refuseEndedSession(request);
    return { data: creditStore(id) ?? findStore(id) };
  },
  /** A store without its menu. Answers with {@link Store}. */
  'GET /api/v1/store/store/{id}.json': ({ params }) => ({ data: withoutMenu(findStore(params['id'])) }),
  /** A food court with its stores. Answers with `name`, and `stores`: a list of {@link Store}. */
  'GET /api/v1/menu/court/{id}.json': ({ params }) => ({ data: findCourt(params['id']) }),

  /** The guest's or member's session at a store or table. Answers with {@link OrderSession}. */
  'POST /api/v1/menu/session.json': (request) => {
    const { body } = request;
    const store = findStore(body['storeId']);
    const mode = text(body['mode']);
    const spot = text(body['spot']);
    const isSeated = !!spot && (mode === 'byod' || mode === 'dinein');
    const party = isSeated ? partyOf(store.id, spot, text(body['session'])) : undefined;
    // At a table `session` names the party, or what is printed there: without a device each one is a new guest.
    const member = senderOrGuest(request, text(body['deviceId']) || randomUUID());
    return {
      data: {
        expire: Date.now() + SESSION_TIME,
        sessionId: member.sessionId,
        member,
        membership: member.membership,
        behavior: member.guest ? {} : { food: likes },
        addresses: [],
        passes: member.guest ? [] : passesOf(store),
        ...(party && mode === 'byod' && store.features.includes('checkout') && tableBill(party)),
        ...(party && { spot: tableOf(store, spot, member.sessionId, party) }),
      },
    };
  },

  /** How many are left of the dishes that can run out. Answers with `inventory`: the numbers, by the dish's id. */
  'GET /api/v1/menu/inventory.json': ({ query }) => ({
    data: { inventory: Object.fromEntries(stockOf(findStore(query.get('storeId')))) },
  }),

  /** A table, by its name or code. Answers with a list: `name`, `seats` and `status` ("open", "closed"). */
  'GET /api/v1/menu/spot.json': (request) => {
    const { query } = request;
    const known = tablesOf(findStore(query.get('storeId')), senderOf(request)?.sessionId).values();
    return {
      data: [...known].filter(({ name, code }) => name === query.get('spot') || code === query.get('code')),
    };
  },

  /** How many sit at a table. Answers with one of that list. */
  'PUT /api/v1/menu/spot.json': (request) => {
    const { body } = request;
    const table = tablesOf(findStore(body['storeId']), senderOf(request)?.sessionId).get(text(body['name']));
    const seats = Number(body['seats']);
    if (!table) throw new ApiError(404, 'UNKNOWN_TABLE', 'This table does not exist.');
    if (!Number.isInteger(seats) || seats < 1 || seats > 20)
      throw new ApiError(400, 'WRONG_SEATS', 'Please enter 1 to 20 seats.');
    table.seats = seats;
    return { data: table };
  },
};
