import { findStore } from '../data/stores';
import { ApiError, Reply, text, type Routes } from '../http';
import { discountIdOf } from '../pricing/codes';
import { findOrder, shownOrder } from './orders';

/** The hotel next door: the guests of room 1208 may order to their room. */
const room = { number: '1208', member: { id: 'H-88', firstName: 'Noor', lastName: 'Rahman' } };
export const roomGuest = room.member;
const bills = [
  {
    chargeAmount: 0,
    total: 22.8,
    grandTotal: 22.8,
    orderitems: [{ items: [{ name: 'Club Sandwich', quantity: 1, price: 12.4 }] }],
    payments: [{ amount: 22.8 }],
  },
];

export const checkoutExtraRoutes: Routes = {
  'GET /api/v1/coupon/validity.json': ({ query }) => {
    const discountId = discountIdOf(query.get('code') ?? '', findStore(query.get('storeId')));
    return { data: { valid: !!discountId, discountId } };
  },

  'POST /api/demo/verify/{id}.json': ({ params }) => ({ data: [shownOrder(findOrder(params['id']))] }),

  'POST /api/v1/pms/checkroomdetails.json': ({ body }) => {
    // Room 1209 takes no charge; the hotel says so in bare text.
    if (text(body['room']) === '1209' && 'grandTotal' in body)
      return new Reply('PMS_NO_POST', { 'content-type': 'text/plain' }, 403);
    if (text(body['room']) !== room.number)
      throw new ApiError(404, 'UNKNOWN_ROOM', 'This room is not taken.');
    if (body['fields'] === 'bill')
      return { data: { roomNumber: room.number, members: [room.member], bills } };
    return { data: [{ id: room.member.id, extra: { room: { roomNo: room.number } } }] };
  },

  'POST /api/v1/pms/checkout.json': ({ body }) => ({
    data: { success: text(body['room']) === room.number, date: new Date().toISOString() },
  }),
};
