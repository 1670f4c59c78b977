import { text, type Routes } from '../http';
import { bankRoutes } from '../pay/bank';
import { attemptsOf } from '../pay/ledger';
import { deleteCard, savedCardsOf } from '../pay/saved-cards';
import { requireAccount } from './members';
import { findOrder } from './orders';

/** Everything under `pay/`, and the demo's own bank and gateways. */
export const paymentRoutes: Routes = {
  ...bankRoutes,

  'GET /api/v1/pay/token.json': (request) => ({ data: savedCardsOf(requireAccount(request)) }),
  'DELETE /api/v1/pay/token/{id}.json': (request) => {
    deleteCard(requireAccount(request), text(request.params['id']));
    return { data: { success: true } };
  },

  'GET /api/v1/pay/status.json': ({ query }) => {
    const order = findOrder(query.get('orderId'));
    const failed = order.status === 'failed';
    return { data: {}, failed, paymentStatus: order.paid ? 'SUCCESS' : failed ? 'FAILED' : undefined };
  },
  // A real backend now asks the gateway; the demo always knows.
  'POST /api/v1/pay/notify.json': ({ body }) => ({ data: { paid: findOrder(body['orderId']).paid } }),

  'GET /api/demo/pay/ledger': ({ query }) => ({
    data: attemptsOf(findOrder(query.get('order')).id).map(({ charge: _charge, ...attempt }) => attempt),
  }),
};
