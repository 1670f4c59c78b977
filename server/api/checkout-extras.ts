import { randomUUID } from 'node:crypto';
import { findStore } from '../data/stores';
import { ApiError, Upload, type Routes } from '../http';
import { discountIdOf } from '../pricing/codes';
import { findOrder, orderFor } from './orders';

export const checkoutExtraRoutes: Routes = {
  /** Whether a promo code is known. Answers with `valid` and `discountId`. */
  'GET /api/v1/coupon/validity.json': ({ query }) => {
    const discountId = discountIdOf(query.get('code') ?? '', findStore(query.get('storeId')));
    return { data: { valid: !!discountId, discountId } };
  },

  /** A photo of the card that gives a right to a discount. Answers with `imageId`. */
  // The demo keeps no photo of anybody's ID.
  'POST /api/v1/identify/image.json': ({ body: { data } }) => {
    const start = data instanceof Upload ? data.bytes.toString('hex', 0, 4) : '';
    if (!/^(ffd8ff|89504e47)/.test(start))
      throw new ApiError(415, 'BAD_IMAGE', 'This file is no JPEG or PNG picture.');
    return { data: { imageId: randomUUID() } };
  },

  'POST /api/demo/verify/{id}.json': (request) => ({
    data: [orderFor(request, findOrder(request.params['id']))],
  }),
};
