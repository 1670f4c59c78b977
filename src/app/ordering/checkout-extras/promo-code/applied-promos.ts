import type { CalculatedOrder } from '../../../model/order/order-records';

type Id = number | string;

export interface AppliedPromo {
  /** As it was typed. */
  code: string;
  /** Known only for a code that has passed the validity request. */
  discountId?: Id;
}

export interface Judgment {
  survivors: AppliedPromo[];
  /** The last of the codes' failures. */
  failure?: { failedReason?: string };
}

/** Codes from a link or an earlier visit of the checkout come first: they were there before. */
export function withHeldCodes(promos: AppliedPromo[], held: readonly (string | null)[]): AppliedPromo[] {
  const earlier = held.flatMap((code) =>
    code && !promos.some((promo) => promo.code === code) ? { code } : [],
  );
  return [...earlier, ...promos];
}

/** Which of the codes the calculation has left in force. */
export function judgePromos(promos: AppliedPromo[], result: CalculatedOrder, isMulti: boolean): Judgment {
  const answered = isMulti ? (result.promoCodes ?? []) : [result.promoCode];
  const judgment: Judgment = { survivors: [] };
  for (const promo of promos) {
    const { code, discountId } = promo;
    const isItsDiscount = ({ id }: { id?: Id }) => `${id ?? ''}` === `${discountId ?? ''}`;
    const failure = result.failedPromos?.find(isItsDiscount);
    const isInForce = (!!discountId && result.promotions?.some(isItsDiscount)) || answered.includes(code);
    if (failure) judgment.failure = failure;
    else if (isInForce && !judgment.survivors.some((kept) => kept.code === code))
      judgment.survivors.push(promo);
  }
  return judgment;
}
