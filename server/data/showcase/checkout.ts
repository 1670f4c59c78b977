import { cardDiscount } from '../card-discount';
import { accessoriesMenu, suggestingMenu } from '../checkout-menus';
import type { StorePlan } from '../store-plan';
import { texts } from '../texts';
import { stripeTokenCard } from './card-payments';
import { studio } from './studio';

/** A store that checks out in the plain way, but for what the plan says. */
export function till(
  id: number,
  name: string,
  { settings, config, ...plan }: Partial<StorePlan> = {},
): StorePlan {
  return studio(id, name, {
    deliveryCharge: 4,
    features: ['checkout'],
    settings: { discountInput: true, ...settings },
    config: { mobileShowOrderPriceDetails: true, ...config },
    ...plan,
  });
}

/** Stores 400 to 414: cart and checkout. */
export const checkoutStores: StorePlan[] = [
  till(400, 'full cart', {
    menu: suggestingMenu,
    settings: {
      minTakeawayTotal: 15,
      maxTakeawayTotal: 200,
      ...texts('chargeDesc', ['Prices include GST.', '價格已含消費稅。', '価格は税込みです。']),
    },
    config: { cartShowItemImage: true, showItemRemark: true, comboModifierEdit: true, linkZeppaMember: true },
  }),
  till(401, 'cart at the checkout', {
    menu: accessoriesMenu,
    settings: { checkoutFlow: 'checkout' },
    config: { isPlaceOrderSticky: true },
    changes: { pos: { maxRemarkLength: 50 } },
  }),
  till(402, 'every question', {
    menu: suggestingMenu,
    config: {
      upSellItemPopup: true,
      loginReminderBeforeCheckout: true,
      promptRewardDialog: true,
      showOrderConfirm: true,
      acceptMarketingInPaymentPage: true,
    },
  }),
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
  till(404, 'bad days', {
    features: ['checkout', 'takeaway-advance-order'],
    config: { advanceTakeawayDays: 5, enableStoreLevelAdvanceOrder: true },
  }),
  till(405, 'locked tables', { settings: { userTable: true }, changes: { pos: { tableLock: 'passcode' } } }),
  till(406, 'room service', {
    config: { verifiedByPmsForRoomNumber: true, roomDiningAuthAtPlace: 'checkout' },
    changes: { pos: { requireSpot: true } },
  }),
  till(407, 'paying again', { config: { isCheckRecentPlacedOrder: true, repayFeature: true } }),
  till(408, 'time is up', { settings: { forceRefreshInterval: 0 } }),
  till(409, 'no way to pay', { changes: { brand: { payments: [] } } }),
  till(410, 'partner card', {
    changes: {
      brand: { payments: [{ ...stripeTokenCard, calCreditCardCondition: true }] },
      menu: { discounts: [cardDiscount] },
    },
  }),
  till(411, 'rooms that sign in first', {
    config: { verifiedByPmsForRoomNumber: true },
    changes: { pos: { requireSpot: true } },
  }),
  till(412, 'catering and pinned addresses', {
    modes: ['takeaway', 'delivery', 'catering'],
    config: {
      isAddressDragDropPinFlow: true,
    },
  }),
  till(413, 'pre-orders', {
    menu: suggestingMenu,
    modes: ['takeaway', 'preorder'],
    settings: { checkoutFlow: 'checkout' },
    config: { toolbarCartButton: true },
  }),
  till(414, 'plain', { config: { enableStoreLevelDelivery: true } }),
];
