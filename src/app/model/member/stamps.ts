type Pictures = Record<string, { url?: string; source?: string } | undefined>;

export interface StampReward {
  reward?: { name?: string; desc?: string; images?: Pictures };
}

export interface StampCard {
  enabled?: boolean;
  expired?: boolean;
  completed?: boolean;
  unlimited?: boolean;
  stamps?: number;
  expire?: number;
  /** The last number says how many slots have been cashed in. */
  redemptions?: number[];
  stampSlots?: ({ stampRewards?: StampReward[] } | null)[];
  template?: { max?: number; name?: string; description?: string; displayOption?: string; images?: Pictures };
}

export interface StampSlot {
  /** From 1. */
  index: number;
  claimed: boolean;
  /** Not cashed in yet. */
  active: boolean;
  /** A plain stamp before the last reward that was reached. */
  faded: boolean;
  reward?: StampReward;
}

/** The card is still being filled. */
export function isRunning({ enabled, expired, completed }: StampCard): boolean {
  return !!enabled && !expired && !completed;
}

export function slotsOf({ template, stamps = 0, redemptions, stampSlots }: StampCard): StampSlot[] {
  const positions = Array.from({ length: template?.max ?? 0 }, (_, at) => at);
  const rewardsAt = (at: number) => stampSlots?.[at]?.stampRewards;
  const shadeIndex = positions.filter((at) => at < stamps && rewardsAt(at)).at(-1) ?? 0;
  return positions.map((at) => {
    const reward = rewardsAt(at)?.[0];
    const active = at >= (redemptions?.at(-1) ?? 0);
    return { index: at + 1, claimed: at < stamps, active, faded: !reward && at < shadeIndex, reward };
  });
}

/** The stamps on the cards that are still being filled; for a lifetime's total, on those without an end only. */
export function stampTotal(cards: readonly StampCard[], isLifetime: boolean): number {
  return cards
    .filter((card) => isRunning(card) && (!isLifetime || card.unlimited))
    .reduce((sum, card) => sum + (card.stamps ?? 0), 0);
}

/** The stamps held and the slots on the cards that are still being filled. */
export function stampProgress(cards: readonly StampCard[]) {
  const stampsNeeded = cards.filter(isRunning).reduce((sum, card) => sum + (card.template?.max ?? 0), 0);
  return { stampsCollected: stampTotal(cards, false), stampsNeeded };
}
