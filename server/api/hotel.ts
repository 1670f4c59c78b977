import { brandPlan } from '../data/brands';
import { storeDate } from '../data/opening-hours';
import type { Store } from '../data/stores';
import { ApiError, Reply, text, type Routes } from '../http';
import type { Json } from '../pricing/lines';

function stay(roomNo: string, id: string, firstName: string, lastName: string) {
  const room = { roomNo, start: storeDate(-3), end: storeDate(0) };
  return { id, firstName, lastName, email: `${firstName.toLowerCase()}@guest.example`, extra: { room } };
}

function bill(name: string, quantity: number, total: number, paid: number) {
  return {
    chargeAmount: total - paid,
    total,
    grandTotal: total,
    orderitems: [{ items: [{ name, quantity, price: total / quantity }] }],
    payments: paid ? [{ amount: paid }] : [],
  };
}

export const roomGuest = stay('1208', 'H-88', 'Noor', 'Rahman');

/** The hotel next door: 1208 is settled and may order to the room, 1209 owes $40. */
const rooms = new Map([
  ['1208', { guest: roomGuest, bills: [bill('Club Sandwich', 2, 22.8, 22.8)] }],
  [
    '1209',
    {
      guest: stay('1209', 'H-89', 'Jonas', 'Weber'),
      bills: [bill('Breakfast', 1, 18, 18), bill('Laksa', 2, 28, 0), bill('Laundry', 1, 12, 0)],
    },
  ],
]);

/** A restaurant whose till knows the rooms brings nothing to a number that is none. */
export function checkRoom({ menu, pos, brandId }: Store, { type, spot }: Json): void {
  const asksHotel =
    'verifiedByPmsForRoomNumber' in menu.config ||
    !!brandPlan(brandId)?.settings?.['verifiedByPmsForRoomNumber'];
  if (type === 'dinein' && pos.requireSpot && asksHotel && !rooms.has(text(spot)))
    throw new ApiError(409, 'UNKNOWN_ROOM', 'This room is not taken.');
}

export const hotelRoutes: Routes = {
  /** Whether a hotel guest stays in the room that they name. Answers with a list of the room's guests. */
  'POST /api/v1/pms/checkroomdetails.json': ({ body }) => {
    const roomNumber = text(body['room']);
    // Room 1209 takes no charge; the hotel says so in bare text.
    if (roomNumber === '1209' && 'grandTotal' in body)
      return new Reply('PMS_NO_POST', { 'content-type': 'text/plain' }, 403);
    // Some hotels answer an empty room with an empty list.
    if (roomNumber === '1210') return { data: [] };
    const room = rooms.get(roomNumber);
    if (!room) throw new ApiError(404, 'UNKNOWN_ROOM', 'This room is not taken.');
    const members = [room.guest];
    return { data: body['fields'] === 'bill' ? { roomNumber, members, bills: room.bills } : members };
  },

  /** Checks a hotel guest out of the room. Answers with `success`. */
  'POST /api/v1/pms/checkout.json': ({ body }) => {
    const success = !!rooms.get(text(body['room']))?.bills.every(({ chargeAmount }) => chargeAmount <= 0);
    return { data: { success, date: new Date().toISOString() } };
  },
};
