import { accountOf } from '../data/accounts';
import { brandDocument } from '../data/brands';
import { inDays } from '../data/loyalty';
import { LARGEST_TOP_UP, movement, movementsOf, topUpDeals } from '../data/wallet';
import { ApiError, text } from '../http';
import type { Json } from './lines';

const costing = (total: number) => ({ total, grandTotal: total, chargeAmount: total, orderitems: [] });

/** Credit is counted in cents. */
export function priceTopUp({ ecreditPurchaseAmt, ecreditPurchaseCost }: Json) {
  const cents = Number(ecreditPurchaseAmt);
  const isOffered = Number.isInteger(cents) && cents > 0 && cents <= 100 * LARGEST_TOP_UP;
  if (!isOffered || cents !== Math.round(100 * Number(ecreditPurchaseCost)))
    throw new ApiError(400, 'WRONG_AMOUNT', 'This amount cannot be topped up.');
  return { type: 'ecredit', ecreditPurchaseAmt: cents, ...costing((topUpDeals[cents] ?? cents) / 100) };
}

export function priceFee({ brandId }: Json) {
  const { activateFee } = brandDocument(brandId).context.crm as { activateFee?: number };
  if (!activateFee) throw new ApiError(409, 'NO_FEE', 'This membership is free.');
  return { type: 'membership', activateFee, ...costing(activateFee) };
}

export function grantCreditOrFee(memberId: string | undefined, order: Json): void {
  const member = accountOf(text(memberId))?.member;
  const credit = member?.['ecredit'] as { balance: number } | undefined;
  const cents = Number(order['ecreditPurchaseAmt']);
  if (member && credit && cents) {
    credit.balance += cents;
    movementsOf(member).unshift(movement('add', cents, order['payment']));
  }
  if (member?.membership && order['activateFee'])
    Object.assign(member.membership, { status: 'active', expire: inDays(365) });
}
