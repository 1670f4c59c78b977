/*
 * Decides how an order gets paid and runs the gateway for it. chargeOrder sorts out orders that
 * need no charge; attemptPayment opens an attempt for the others, checks it and hands it to a
 * gateway from the table. The gateway settles the attempt, refuses it by throwing, or returns what
 * the app needs to go on.
 */
import { roomGuest } from '../api/hotel';
import { requireAccount, senderOf } from '../api/members';
import { acceptUnpaid, changeOrder, markFailed, markPaid, shownOrder, type Order } from '../api/orders';
import { movement, movementsOf } from '../data/wallet';
import { ApiError, type ApiRequest } from '../http';
import { adyen } from './adyen';
import { containerGateways } from './containers';
import type { Gateway } from './gateway';
import { byCode, hostedPages } from './hosted-pages';
import { openAttempt, refuse, settle } from './ledger';
import { mastercardGateways } from './mastercard';
import { isOffered } from './offered';
import { cardOwner } from './saved-cards';
import { stripeGateways } from './stripe';
import { tokenGateways } from './token-gateways';

type Json = Record<string, unknown>;

const cash: Gateway = (_, order) => void acceptUnpaid(order);

const ewallet: Gateway = (attempt, _, request) => {
  const { member } = requireAccount(request);
  const credit = member['ecredit'] as { balance: number } | undefined;
  // The balance is in cents and the amount in dollars. Rounding matters: 100 * 19.99 gives
  // 1998.9999999999998, which must count as 1999.
  const cents = Math.round(100 * attempt.amount);
  // A balance that equals the price is enough; checking before the deduction keeps it from falling
  // below zero.
  if (!credit || credit.balance < cents) refuse(attempt, 'Your balance is too low.', 'BALANCE_TOO_LOW');
  credit.balance -= cents;
  // movementsOf returns the stored list, so this changes the member's history in place and keeps
  // the newest first.
  movementsOf(member).unshift(movement('deduct', cents));
  settle(attempt, { afterEcredit: credit.balance });
};

const room: Gateway = (attempt, _, { body }) => {
  const guest = body['member'] as Json | undefined;
  if (guest?.['id'] !== roomGuest.id) refuse(attempt, 'The hotel does not know this guest.', 'UNKNOWN_GUEST');
  settle(attempt);
};

/** By "gateway/method/sub", else by "gateway/method", else by gateway. */
const gateways: Record<string, Gateway> = {
  // Without a gateway
  cash,
  pos: cash,
  pms: room,
  dbsmax: byCode,
  'ewallet/ecredit': ewallet,

  // Stripe and Mastercard
  ...stripeGateways,
  ...mastercardGateways,

  // Adyen, Omise, Maya, Xendit and Global Blue
  adyen,
  ...tokenGateways,

  // Hosted pages and wallet apps
  ...hostedPages,

  // Containers and WeChat's browser
  ...containerGateways,
};

/**
 * Pays a recorded order with what was posted, and gives the whole answer. A paid order takes no further charge; one that comes
 * without any is free, paid from the e-wallet, or paid later, at the table or the till.
 */
export function chargeOrder(
  request: ApiRequest,
  order: Order,
  body = request.body,
): { data: Json; charge?: Json } {
  if (order.paid) return { data: shownOrder(order) };
  const sent = chargeIn(body);
  if (sent) return attemptPayment(request, order, sent);
  // `grandTotal` counts only where `chargeAmount` is missing. With neither, the number is NaN and
  // the order isn't free. An order paid later stays unpaid even at zero.
  if (Number(order['chargeAmount'] ?? order['grandTotal']) <= 0 && !isPaidLater(order))
    return { data: shownOrder(markPaid(order, { payment: 'free' })) };
  if (isPaidLater(order) || order.type === 'byod') return { data: shownOrder(acceptUnpaid(order)) };
  markFailed(order);
  throw new ApiError(400, 'NO_CHARGE', 'Please choose a way to pay.');
}

function attemptPayment(request: ApiRequest, order: Order, sent: Json): { data: Json; charge?: Json } {
  const attempt = openAttempt(order, sent);
  const { id, gateway, method, charge } = attempt;
  if (!isOffered(order, charge))
    refuse(attempt, 'This restaurant has no such way to pay.', 'FOREIGN_PAYMENT');
  changeOrder(order, {
    payment: method,
    gateway,
    subpay: charge['subpay'],
    payInfo: { paymentConfigId: charge['id'] },
  });
  // The most specific name wins: the e-wallet's charge has no `sub`, so its first name misses and
  // "ewallet/ecredit" matches. Object.hasOwn keeps inherited names such as "constructor" from
  // passing as gateways.
  const key = [`${gateway}/${method}/${charge['sub']}`, `${gateway}/${method}`, gateway].find((name) =>
    Object.hasOwn(gateways, name),
  );
  // This has to come before the gateway runs, which may settle at once. A charge without a card
  // owner passes.
  const owner = cardOwner(charge);
  if (owner && owner !== senderOf(request)?.id)
    refuse(attempt, 'This card belongs to somebody else.', 'FOREIGN_CARD');
  const play = gateways[key ?? ''] ?? refuse(attempt, 'This way to pay is not offered.', 'UNKNOWN_PAYMENT');
  const next = play(attempt, order, request);
  const data = shownOrder(order);
  // Only an order still unpaid gets a `charge`, with the gateway's next step merged in.
  return order.paid ? { data } : { data, charge: { id, gateway, type: method, ...next } };
}

function chargeIn({ charge, usedEcredit }: Json): Json | undefined {
  // An empty charge counts as none, and a posted one takes precedence over `usedEcredit`.
  if (charge && typeof charge === 'object' && Object.keys(charge).length) return charge as Json;
  return Number(usedEcredit) > 0 ? { gateway: 'ewallet', method: 'ecredit' } : undefined;
}

function isPaidLater({ type }: Order): boolean {
  return type === 'preorder' || type === 'prekiosk';
}
