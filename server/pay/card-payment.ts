import { requireAccount, senderOf } from '../api/members';
import type { ApiRequest } from '../http';
import { refuse, settle, type Attempt } from './ledger';
import { saveCard } from './saved-cards';
import { brandOf, cardOf, verdictOn, type TestCard } from './test-cards';

/** Keeps the card for the member who sent the request; a guest keeps none. */
export function cardKeeper(request: ApiRequest, gateway: string): (card: TestCard) => void {
  const sender = senderOf(request);
  const account = sender && !sender.guest ? requireAccount(request) : undefined;
  return (card) => account && saveCard(account, gateway, card);
}

export function payByCard(attempt: Attempt, card: TestCard): void {
  settle(attempt, { cardBrand: brandOf(card) });
}

/** The card whose token came with the charge, unless it is declined. It is saved when the charge asks for it. */
export function acceptCard(attempt: Attempt, request: ApiRequest, gateway = attempt.gateway): TestCard {
  const card = cardOf(attempt.charge) ?? refuse(attempt, 'No card came with the order.', 'NO_CARD');
  if (verdictOn(card) === 'declined') refuse(attempt);
  if (attempt.charge['tokenize'] === true) cardKeeper(request, gateway)(card);
  return card;
}
