import type { BrandPlan } from './brand-plan';
import { crm } from './forkly/crm';

/** The older form of the reward pages, with points that count as money. */
export const olderRewards: BrandPlan = {
  id: 61,
  name: ['Forkly Classic', '福客里老店', 'フォークリー・クラシック'],
  storeId: 661,
  settings: { crm: { lastestCouponOnTop: true, showCouponId: true } },
  context: { crm: { features: [...crm.features, 'point-as-cash'] } },
  page: { app: { module: 'sarvento' } },
};
