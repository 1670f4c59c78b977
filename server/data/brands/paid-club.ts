import type { BrandPlan } from './brand-plan';
import { card } from './forkly/payments';

const mastercard = { gateway: 'mpgs', merchantId: 'DEMO1' };

/** Its members pay a fee, and its wallet has nothing to top up with. */
export const paidClub: BrandPlan = {
  id: 24,
  name: ['Supper Club', '晚餐會', 'サパー・クラブ'],
  storeId: 2024,
  context: {
    crm: { activateFee: 20, ecreditStoreId: 2001 },
    payments: [
      { ...card, id: 'stripe-card', gateway: 'stripe' },
      { ...mastercard, id: 'mpgs-card', method: 'creditcard', sub: 'session' },
      {
        ...mastercard,
        id: 'mpgs-apple',
        method: 'apple',
        sub: 'direct',
        merchantIdentifier: 'merchant.example.forkly',
      },
      { ...mastercard, id: 'mpgs-google', method: 'google' },
      { id: 'eft-alipay', gateway: 'eft', method: 'alipay' },
    ],
  },
};
