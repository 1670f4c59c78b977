import { randomUUID } from 'node:crypto';
import { ApiError, text, type Routes } from '../http';
import { adyenMethods, adyenRoutes } from '../pay/adyen';
import { bankRoutes } from '../pay/bank';
import { containerRoutes } from '../pay/containers';
import { attemptsOf, findAttempt } from '../pay/ledger';
import { mastercardRoutes } from '../pay/mastercard';
import { deleteCard, savedCardsOf } from '../pay/saved-cards';
import { standInRoutes } from '../pay/stand-ins';
import { newIntent, stripeRoutes } from '../pay/stripe';
import { tokenGatewayRoutes } from '../pay/token-gateways';
import { requireAccount } from './members';
import { findOrder, orderFor } from './orders';

/** What a gateway needs before the order is posted. */
const sessions = new Map<string, () => object>([
  ['stripeV2', newIntent],
  ['adyen', adyenMethods],
  ['mpgsV2', () => ({ sessionId: `SESSION${randomUUID()}` })],
]);

/** Everything under `pay/`, and the demo's own bank and gateways. */
export const paymentRoutes: Routes = {
  ...bankRoutes,
  ...standInRoutes,
  ...stripeRoutes,
  ...mastercardRoutes,
  ...adyenRoutes,
  ...tokenGatewayRoutes,
  ...containerRoutes,

  /** Opens a session at a gateway that needs one before the card is typed. Answers with what the gateway has given. */
  'POST /api/v1/pay/config.json': ({ body }) => {
    const open = sessions.get(text((body['charge'] as { gateway?: unknown } | undefined)?.gateway));
    if (!open) throw new ApiError(400, 'UNKNOWN_PAYMENT', 'This way to pay has no session.');
    return { data: open() };
  },
  /** Asks the gateway what became of a payment. Answers with a list with the one {@link PlacedOrder}. */
  'POST /api/v1/pay/verify.json': (request) => ({
    data: [orderFor(request, findOrder(findAttempt(request.query.get('chargeId')).orderId))],
  }),

  /** The member's saved cards. Answers with a list of {@link SavedCard}. */
  'GET /api/v1/pay/token.json': (request) => ({ data: savedCardsOf(requireAccount(request)) }),
  /** Forgets a saved card. */
  'DELETE /api/v1/pay/token/{id}.json': (request) => {
    deleteCard(requireAccount(request), text(request.params['id']));
    return { data: { success: true } };
  },

  /** Whether an order is paid, while the guest pays elsewhere. Answers with `paymentStatus` ("SUCCESS", "FAILED") beside `data`. */
  'GET /api/v1/pay/status.json': ({ query }) => {
    const order = findOrder(query.get('orderId'));
    const failed = order.status === 'failed';
    return { data: {}, failed, paymentStatus: order.paid ? 'SUCCESS' : failed ? 'FAILED' : undefined };
  },
  /** The guest is back from a gateway that tells nobody of a payment: ask it. Answers with `paid`. */
  // A real backend now asks the gateway; the demo always knows.
  'POST /api/v1/pay/notify.json': ({ body }) => ({ data: { paid: findOrder(body['orderId']).paid } }),

  'GET /api/demo/pay/ledger': ({ query }) => ({
    data: attemptsOf(findOrder(query.get('order')).id).map(({ charge: _charge, ...attempt }) => attempt),
  }),
};
