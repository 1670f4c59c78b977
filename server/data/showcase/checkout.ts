import { cardDiscount } from '../../pricing/cards';
import { card } from '../brands/forkly/payments';
import type { StorePlan } from '../stores';
import { texts } from '../texts';
import { studio } from './studio';

/** A store that checks out as Marina does, but for what the plan says. */
function till(id: number, name: string, { settings, config, ...plan }: Partial<StorePlan> = {}): StorePlan {
  return studio(id, name, {
    deliveryCharge: 4,
    features: ['checkout'],
    settings: { discountInput: true, ...settings },
    config: { mobileShowOrderPriceDetails: true, ...config },
    ...plan,
  });
}

/** Stores 400 to 413: cart and checkout. */
export const checkoutStores: StorePlan[] = [
  till(403, 'ways to pick up', {
    features: ['checkout', 'takeaway-advance-order'],
    config: { advanceTakeawayDays: 5, enableStoreLevelAdvanceOrder: true, openNewPaymentUi: true },
    changes: {
      location: {
        pickupMethod: ['instore', 'curbside'],
        pickupPoints: [
          { id: 1, ...texts('name', ['Main counter', '主櫃檯', 'メインカウンター']) },
          { id: 2, ...texts('name', ['Garden window', '花園窗口', 'ガーデン窓口']) },
        ],
      },
    },
  }),
  till(404, 'bad days'),
  till(406, 'room service', {
    config: { verifiedByPmsForRoomNumber: true, roomDiningAuthAtPlace: 'checkout' },
    changes: { pos: { requireSpot: true } },
  }),
  till(409, 'no way to pay', { changes: { brand: { payments: [] } } }),
  till(410, 'partner card', {
    changes: {
      brand: { payments: [{ ...card, calCreditCardCondition: true }] },
      menu: { discounts: [cardDiscount] },
    },
  }),
];
