import { createHash } from 'node:crypto';

/**
 * Chance that repeats. Each question has a row of answers of its own, so that the order in which requests happen to arrive
 * changes nothing.
 */
export class Dice {
  private readonly asked = new Map<string, number>();

  constructor(private readonly seed: string) {}

  chance(question: string, share: number): boolean {
    return this.roll(question) < share;
  }

  pick<T>(question: string, choices: readonly T[]): T {
    return choices[Math.floor(this.roll(question) * choices.length)];
  }

  private roll(question: string): number {
    const turn = this.asked.get(question) ?? 0;
    this.asked.set(question, turn + 1);
    return createHash('sha1').update(`${this.seed}/${question}/${turn}`).digest().readUInt32BE() / 2 ** 32;
  }
}

/** As the payment step names them. */
export const METHODS = {
  card: 'Credit card',
  'hosted page': 'Credit card (C2P)',
  'QR code': 'PayNow',
  cash: 'Cash',
};
export type Method = keyof typeof METHODS;
export const ALL_METHODS = Object.keys(METHODS) as Method[];

/** Always open: Marina; one that asks before a second order; one with tips, a service charge and added taxes. */
const STORES = [101, 101, 407, 510];
/** Without choices and never sold out; members pay less for the last. */
const DISHES = ['Nasi Lemak', 'Paella for One', 'Charcoal Beef Gyudon'];

export const FEW_VISITS = 4;

export type Plan = ReturnType<typeof planVisit>;

/** The ways to pay take turns, so that four visits see them all. */
export function planVisit(dice: Dice, visit: number) {
  const storeId = dice.pick('store', STORES);
  return {
    storeId,
    /** Picks the mode and the store on the brand's home; the others come by a link. */
    fromHome: storeId === 101 && dice.chance('home', 0.6),
    mode: dice.pick('mode', ['takeaway', 'dinein']),
    isMember: dice.chance('member', 0.4),
    dishes: Array.from({ length: dice.pick('dishes', [1, 2, 3]) }, () => dice.pick('dish', DISHES)),
    code: storeId !== 407 && dice.chance('code', 0.25) ? 'WELCOME10' : undefined,
    method: ALL_METHODS[(visit - 1) % ALL_METHODS.length],
    // Which file is hit changes with every build, so the first few visits, which every test run makes, lose none.
    losesCode: visit > FEW_VISITS && dice.chance('loses code', 0.25),
    isRefusedOnce: dice.chance('refused', 0.25),
  };
}
