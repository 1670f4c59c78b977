import { brandDocument } from '../data/brands';
import { movementsOf } from '../data/wallet';
import type { ApiRequest, Routes } from '../http';
import { chargeOrder } from '../pay/charges';
import type { Json } from '../pricing/lines';
import { priceFee, priceTopUp } from '../pricing/wallet';
import { requireAccount } from './members';
import { checkFigures } from './order-checks';
import { recordOrder } from './orders';

/** A top-up, or the fee of a membership without tiers to choose from. */
export function isWalletOrder({ type, memberTierItem }: Json): boolean {
  return type === 'ecredit' || (type === 'membership' && !memberTierItem);
}

/** The charge of such an order stands in its record. The brand's first store keeps the books. */
export function postWalletOrder(request: ApiRequest) {
  const { body, query } = request;
  requireAccount(request);
  const priced = body['type'] === 'ecredit' ? priceTopUp(body) : priceFee(body);
  if (query.has('calculate')) return { data: priced };
  checkFigures(body, priced);
  const storeId = brandDocument(body['brandId']).context.defaultStoreId;
  const { data, charge } = chargeOrder(request, recordOrder(request, body, { ...priced, storeId }));
  return { data: { ...data, charge } };
}

export const walletRoutes: Routes = {
  /** The movements of the member's credit. Answers with a list: `subtype` ("add", "deduct"), `create`, `amount` in cents, `amountForDisplay` and `currencySign`. */
  'POST /api/v1/crm/activity.json': (request) => ({ data: movementsOf(requireAccount(request).member) }),
};
