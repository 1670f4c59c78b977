import { findStore } from '../data/stores';
import { ApiError, text, type Routes } from '../http';

interface Ticket {
  id: number;
  storeId: number;
  status: 'waiting' | 'called' | 'cancelled';
  trackerUrl: string;
  session: string;
}

const FIRST_ID = 101;
/** The store calls each number after so many milliseconds. */
const WAIT = 600_000;
/** Oldest first. */
const tickets: Ticket[] = [];

const shown = ({ session: _session, ...ticket }: Ticket) => ticket;

function findTicket(id: unknown): Ticket {
  const ticket = tickets.find((each) => each.id === Number(id));
  if (!ticket) throw new ApiError(404, 'UNKNOWN_TICKET', 'This ticket does not exist.');
  return ticket;
}

function ticketsOf(storeId: unknown, session: unknown): Ticket[] {
  return tickets.filter((each) => each.storeId === Number(storeId) && each.session === session).reverse();
}

export const queueRoutes: Routes = {
  /** The numbers that a session has in a store's queue. Answers with a list of numbers. */
  'GET /api/v1/queue/ticket.json': ({ query }) => ({
    data: ticketsOf(query.get('storeId'), query.get('session')).map(shown),
  }),

  /** Takes a number in a store's queue, where a session waits only once. Answers with the number. */
  'POST /api/v1/queue/ticket.json': ({ body }) => {
    const store = findStore(body['storeId']);
    const session = text(body['session']);
    if (!session) throw new ApiError(400, 'NO_SESSION', 'A ticket needs a session.');
    if (!('queues' in store)) throw new ApiError(409, 'NO_QUEUE', 'This store has no queue.');
    const held = ticketsOf(store.id, session).find(({ status }) => status === 'waiting');
    if (held) return { data: shown(held) };
    const id = FIRST_ID + tickets.length;
    const trackerUrl = text(body['trackerUrl']).replace('@ticketId', String(id));
    const ticket: Ticket = { id, storeId: store.id, status: 'waiting', trackerUrl, session };
    tickets.push(ticket);
    setTimeout(() => ticket.status === 'waiting' && (ticket.status = 'called'), WAIT).unref();
    return { data: shown(ticket) };
  },

  /** A number in the queue, and how many are before it. Answers with the number. */
  // The ticket's link may be opened in another browser.
  'GET /api/v1/queue/ticket/{id}.json': ({ params }) => ({ data: shown(findTicket(params['id'])) }),

  /** Gives a number in the queue back. Answers with the number. */
  'PUT /api/v1/queue/ticket/{id}.json': ({ params, body }) => {
    const ticket = findTicket(params['id']);
    if (body['session'] !== ticket.session)
      throw new ApiError(403, 'FOREIGN_TICKET', 'A ticket can only be cancelled where it was taken.');
    if (body['action'] !== 'cancel')
      throw new ApiError(400, 'UNKNOWN_ACTION', 'A ticket can only be cancelled.');
    ticket.status = 'cancelled';
    return { data: shown(ticket) };
  },
};
