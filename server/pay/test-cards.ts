import { randomUUID } from 'node:crypto';

/** All that the demo ever learns of a card. */
export interface TestCard {
  first4: string;
  last4: string;
}

const DECLINED = '0002';
const CHALLENGED = '3220';
const CHALLENGED_LATER = '3063';

/** The gateways' stand-ins write their tokens in the same way: "tok_4242_4242_<anything>". */
export function tokenFor({ first4, last4 }: TestCard, prefix = 'tok'): string {
  return `${prefix}_${first4}_${last4}_${randomUUID().slice(0, 8)}`;
}

/** The card behind a token, or behind the first token among the fields of a charge. */
export function cardOf(source: unknown): TestCard | undefined {
  const [, first4, last4] = /"[a-z]+_(\d{4})_(\d{4})_/i.exec(JSON.stringify(source) ?? '') ?? [];
  return first4 && last4 ? { first4, last4 } : undefined;
}

export function verdictOn(card: TestCard | undefined): 'pays' | 'declined' | 'challenged' {
  if (card?.last4 === DECLINED) return 'declined';
  return card?.last4 === CHALLENGED || isCheckedFirst(card) ? 'challenged' : 'pays';
}

/** The bank looks at the browser before it asks the guest, where a gateway can do both. */
export function isCheckedFirst(card: TestCard | undefined): boolean {
  return card?.last4 === CHALLENGED_LATER;
}

export function brandOf({ first4 }: TestCard): 'VISA' | 'MASTERCARD' | 'AMEX' {
  return first4.startsWith('4') ? 'VISA' : first4.startsWith('3') ? 'AMEX' : 'MASTERCARD';
}
