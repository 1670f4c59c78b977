import { findStore } from '../data/stores';
import { text, type Routes } from '../http';
import { guestOf } from './members';

const SESSION_TIME = 2 * 60 * 60 * 1000;

export const orderingRoutes: Routes = {
  'GET /api/v1/menu/store/{id}.json': ({ params }) => ({ data: findStore(params['id']) }),

  'POST /api/v1/menu/session.json': ({ body }) => {
    findStore(body['storeId']);
    // At a table the session text takes the device's place.
    const member = guestOf(text(body['deviceId']) || text(body['session']));
    return {
      data: {
        expire: Date.now() + SESSION_TIME,
        sessionId: member.sessionId,
        member,
        behavior: { food: {} },
        addresses: [],
        passes: [],
      },
    };
  },

  'GET /api/v1/menu/inventory.json': ({ query }) => {
    findStore(query.get('storeId'));
    return { data: { inventory: {} } };
  },
};
