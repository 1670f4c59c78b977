import { findStore } from '../data/stores';
import type { Routes } from '../http';
import { discountIdOf } from '../pricing/codes';
import { findOrder, shownOrder } from './orders';

export const checkoutExtraRoutes: Routes = {
  'GET /api/v1/coupon/validity.json': ({ query }) => {
    const discountId = discountIdOf(query.get('code') ?? '', findStore(query.get('storeId')));
    return { data: { valid: !!discountId, discountId } };
  },

  'POST /api/demo/verify/{id}.json': ({ params }) => ({ data: [shownOrder(findOrder(params['id']))] }),
};
