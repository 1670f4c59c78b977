/*
 * Keeps the cards that members can pay with again, in memory and by member id. A member's list is
 * made when it is first read, and saving and deleting then change that same array. `cardOwner`
 * goes the other way, from the tokens in a charge to the member who holds them.
 */
import type { Account } from '../data/accounts';
import { ApiError } from '../http';
import { brandOf, tokenFor, type TestCard } from './test-cards';

const CARD_GATEWAYS = [
  'stripe',
  'stripeV2',
  'mpgs',
  'omise',
  'paymaya',
  'mayaTokenize',
  'xendit',
  'globalblue',
];
const FIRST_CARDS: TestCard[] = [
  { first4: '4242', last4: '4242' },
  { first4: '5555', last4: '4444' },
];

/** Its id and its value are tokens like any other. */
function savedCard(gateway: string, card: TestCard) {
  const tokens = { id: tokenFor(card, 'card'), value: tokenFor(card) };
  return {
    ...tokens,
    gateway,
    brand: brandOf(card)[0],
    last4: card.last4,
    expireMonth: '12',
    expireYear: '34',
  };
}

/** By member id. */
const wallets = new Map<string, ReturnType<typeof savedCard>[]>();

/** The demo member and her copies begin with two cards at every gateway. */
export function savedCardsOf({ member, seed }: Account) {
  const gateways = seed === 'meilin' ? CARD_GATEWAYS : [];
  // A member who has deleted every card keeps the empty list, as `??` replaces only a missing one.
  // A new demo member gets 8 gateways times 2 cards, so 16.
  const cards =
    wallets.get(member.id) ??
    gateways.flatMap((gateway) => FIRST_CARDS.map((card) => savedCard(gateway, card)));
  // Without this the first `push` or `splice` on the returned array would be lost.
  wallets.set(member.id, cards);
  return cards;
}

/** The id of the member whose saved card a charge names. */
export function cardOwner(charge: Record<string, unknown>): string | undefined {
  // Compares only the charge's top-level values. Members whose cards were never read have no
  // wallet yet, and are not found.
  const sent = new Set(Object.values(charge));
  const isSent = ({ id, value }: { id: string; value: string }) => sent.has(id) || sent.has(value);
  return [...wallets].find(([, cards]) => cards.some(isSent))?.[0];
}

export function saveCard(account: Account, gateway: string, card: TestCard): void {
  const cards = savedCardsOf(account);
  // Gateway and last four digits decide whether a card is known: 4242 again at "stripe" adds
  // nothing, but at another gateway it is a card of its own.
  if (!cards.some((known) => known.gateway === gateway && known.last4 === card.last4))
    cards.push(savedCard(gateway, card));
}

export function deleteCard(account: Account, id: string): void {
  const cards = savedCardsOf(account);
  const at = cards.findIndex((card) => card.id === id);
  // Must come before the `splice`, where -1 would remove the last card.
  if (at < 0) throw new ApiError(404, 'UNKNOWN_CARD', 'This card is not saved.');
  cards.splice(at, 1);
}
