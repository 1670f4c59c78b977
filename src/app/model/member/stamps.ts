export interface StampCard {
  enabled?: boolean;
  expired?: boolean;
  completed?: boolean;
  unlimited?: boolean;
  stamps?: number;
}

/** The stamps on the cards that are still being filled; for a lifetime's total, on those without an end only. */
export function stampTotal(cards: readonly StampCard[], isLifetime: boolean): number {
  return cards
    .filter((card) => card.enabled && !card.expired && !card.completed && (!isLifetime || card.unlimited))
    .reduce((sum, card) => sum + (card.stamps ?? 0), 0);
}
