/** The limits of a store menu's settings, in the store's currency; an absent one does not limit. */
export interface OrderAmountSettings {
  minTakeawayTotal?: number | null;
  minDeliveryTotal?: number | null;
  minDineinTotal?: number | null;
  maxTakeawayTotal?: number | null;
  maxDeliveryTotal?: number | null;
  maxDineinTotal?: number | null;
}

export interface MaxOrderAmountCheck {
  valid: boolean;
  maxAmountAllowed: number | null;
}

const modeNames: Record<string, 'Takeaway' | 'Delivery' | 'Dinein' | undefined> = {
  takeaway: 'Takeaway',
  delivery: 'Delivery',
  dinein: 'Dinein',
};

export function getOrderAmountLimit(
  kind: 'min' | 'max',
  mode: string | null | undefined,
  settings: object | null | undefined,
): number | null {
  const name = modeNames[mode ?? ''];
  return (name && (settings as OrderAmountSettings | null)?.[`${kind}${name}Total`]) ?? null;
}

/** A maximum of 0 never blocks. */
export function checkMaxOrderAmount(total: number, maxAmountAllowed: number | null): MaxOrderAmountCheck {
  return { valid: !maxAmountAllowed || total <= maxAmountAllowed, maxAmountAllowed };
}
