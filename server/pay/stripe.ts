/*
 * Plays the server side of Stripe in two ways. With a token in the charge, the payment is made at
 * once. Otherwise an intent is put in a map in memory, and the order waits until the browser or
 * the app posts to the confirm route. That route finds the attempt again through the client secret
 * and pays, declines or sends the guest to the bank.
 */
import { randomUUID } from 'node:crypto';
import { awaitPayment, findOrder } from '../api/orders';
import { text, type Routes } from '../http';
import { sendToBank } from './bank';
import { acceptCard, cardKeeper, payByCard } from './card-payment';
import type { Gateway } from './gateway';
import { abandon, findAttempt, settle, type Attempt } from './ledger';
import { cardOf, verdictOn, type TestCard } from './test-cards';

const SECRET = '_secret';

/** The intents that have an order, by id. */
const intents = new Map<string, { attempt: Attempt; keep: (card: TestCard) => void }>();

/**
 * The secret is the id plus a fixed ending, so either can be worked out from the other and nothing
 * has to be stored before there is an order.
 */
export function newIntent(): { paymentIntentId: string; clientSecret: string } {
  const paymentIntentId = `pi_${randomUUID()}`;
  return { paymentIntentId, clientSecret: paymentIntentId + SECRET };
}

/** The page or the phone app confirms it. The Payment Element has asked for its intent beforehand. */
const byIntent: Gateway = (attempt, order, request) => {
  const { charge, id, method } = attempt;
  const intent = text(charge['paymentIntentId']) || newIntent().paymentIntentId;
  const clientSecret = intent + SECRET;
  // The keeper is made now, while the request that placed the order is at hand; the confirm route
  // calls it later, from another request.
  intents.set(intent, { attempt, keep: cardKeeper(request, attempt.gateway) });
  const payInfo = { ...(order['payInfo'] as object), clientSecret, paymentMethodId: charge['tokenid'] };
  // A credit card finds its secret in the order's `payInfo`. The methods below, except 'auto', get
  // it in the answer.
  awaitPayment(order, method === 'creditcard' ? { payInfo } : {});
  if (method === 'creditcard') return {};
  if (method !== 'auto')
    return { paymentInfo: { clientSecret }, verifyUrl: `/api/v1/pay/verify.json?chargeId=${id}` };
  const page = text(charge['returnUrl']);
  // `/done` becomes `/done?clearOrder=true`, and `/done?a=1` becomes `/done?a=1&clearOrder=true`.
  // It is written back to the charge because the confirm route builds on it.
  charge['returnUrl'] = `${page}${page.includes('?') ? '&' : '?'}clearOrder=true`;
  return { returnUrl: charge['returnUrl'] };
};

const byToken: Gateway = (attempt, order, request) => {
  const { token, 'card-token': saved } = attempt.charge;
  if (token === 'test') return void settle(attempt);
  // The phone app's sheets post the order first.
  if (!token && !saved && attempt.method !== 'creditcard') return byIntent(attempt, order, request);
  return payByCard(attempt, acceptCard(attempt, request));
};

export const stripeGateways: Record<string, Gateway> = { stripe: byToken, stripeV2: byIntent };

/**
 * Cuts the ending off by its length: "pi_1_secret" gives "pi_1". The ending itself isn't compared;
 * a wrong secret simply finds no intent.
 */
const intentOf = (secret: unknown) => text(secret).slice(0, -SECRET.length);
const refusal = (message: string) => ({ error: { type: 'card_error', message } });

export const stripeRoutes: Routes = {
  // A card that asks for 3-D Secure is confirmed a second time, or paid at the bank.
  'POST /api/demo/pay/stripe/confirm': (request) => {
    const { secret, token, save, authenticated } = request.body;
    const intent = intents.get(intentOf(secret));
    const card = cardOf(token);
    // Intents stay in the map after payment, so it is the attempt's status that stops a second
    // charge.
    if (!intent || !card || findAttempt(intent.attempt.id).status !== 'open')
      return refusal('This payment is no longer open.');
    const { attempt, keep } = intent;
    const verdict = verdictOn(card);
    // The first call has no `authenticated`. The second brings true, which goes on to the payment,
    // or false, which is declined below.
    if (verdict === 'challenged' && authenticated === undefined) {
      // As Stripe does on the way back.
      attempt.charge['returnUrl'] =
        `${text(attempt.charge['returnUrl'])}&payment_intent=${intentOf(secret)}` +
        `&payment_intent_client_secret=${text(secret)}&redirect_status=succeeded`;
      return { bank: sendToBank(attempt, findOrder(attempt.orderId), request) };
    }
    if (verdict === 'declined' || authenticated === false) {
      abandon(attempt, 'declined');
      return refusal(
        verdict === 'declined' ? 'Your card was declined.' : 'Your bank could not confirm that it is you.',
      );
    }
    // Reached by a card that pays or a challenge that was passed, so a declined card isn't kept
    // for later.
    payByCard(attempt, card);
    if (save) keep(card);
    return { paymentIntent: { status: 'succeeded' } };
  },
};
