import { RoundingHelper } from '../../../model/rounding-helper';
import type { TippingPolicy } from '../../../model/store/store';

/** A button of the tip selector: an amount, or a share of the subtotal. "No tip" has 0 for both. */
export interface TipOption {
  value?: number;
  percentage?: number;
  default?: boolean;
}

export function offersTips(policy: TippingPolicy | null | undefined): policy is TippingPolicy {
  return !!(policy?.allowCustomTips || policy?.fixedAmounts || policy?.percentages);
}

/** `fallback` is the default selection for a policy that names none. */
export function getTipsConfiguration(policy: TippingPolicy, fallback: unknown): TipOption[] {
  const selection = policy.defaultTipsSelection || fallback;
  const text = typeof selection === 'string' ? selection : '';
  const isShare = text.includes('%');
  const selected = Number(text.replace('%', ''));
  const ascending = (list?: number[]) =>
    (list ?? [])
      .map(Number)
      .filter((number) => number > 0)
      .sort((a, b) => a - b);
  return [
    { value: 0, percentage: 0, default: selected === 0 },
    ...ascending(policy.fixedAmounts).map((value) => ({ value, default: !isShare && value === selected })),
    ...ascending(policy.percentages)
      .filter((percentage) => percentage <= 100)
      .map((percentage) => ({ percentage, default: isShare && percentage === selected })),
  ];
}

export function calculateTipValueByPercent(percentage: number, total: number, precision: number): number {
  return RoundingHelper.round((total * percentage) / 100, precision);
}

/** Whether the store takes a tip of this amount: no more decimals than it counts, or whole tens or hundreds. */
export function fitsPrecision(amount: number, precision: number): boolean {
  return amount > 0 && Number.isFinite(amount) && RoundingHelper.round(amount, precision) === amount;
}
