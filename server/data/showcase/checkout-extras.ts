import { benefitsMenu, unlockMenu } from '../benefits-menu';
import { crm } from '../brands/forkly/crm';
import { manila, philippines, taipei, taiwan } from '../brands/abroad';
import { card, cash, hostedPage, payNow } from '../brands/forkly/payments';
import { suggestingSetMenu } from '../checkout-menus';
import { idCardDiscounts } from '../id-card-discounts';
import type { StorePlan } from '../store-plan';
import { texts } from '../texts';
import { till } from './checkout';

const takesCards = { ...philippines, menu: { discounts: idCardDiscounts } };

/** Stores 610 to 612, 720 and 721: what lowers the price, and receipts. 711 to 714: the dialogs around the checkout. */
export const checkoutExtraStores: StorePlan[] = [
  till(610, 'codes and points', {
    menu: benefitsMenu,
    settings: { checkoutFlow: 'checkout' },
    config: {
      isMultiPromoCode: true,
      enableSylvo: true,
      showAdvanceCountryCodeSelection: true,
      orderingCountryCodeDisplayFlag: true,
    },
    changes: { crm: { ...crm, addPoints: true, features: [...crm.features, 'point-as-cash'] } },
  }),
  till(611, 'discount cards', {
    brandId: manila.id,
    config: { isScPwdGroupSizeEnabled: true },
    changes: takesCards,
  }),
  till(720, 'cards in a plain list', { brandId: manila.id, changes: takesCards }),
  till(721, 'cards with photos', {
    brandId: manila.id,
    config: { isScPwdGroupSizeEnabled: true, SC_PWD: { isUseNewLogic: true, showUploadImage: true } },
    changes: takesCards,
  }),
  till(612, 'electronic receipts', { brandId: taipei.id, changes: taiwan }),
  till(711, 'table and seats', {
    settings: { userTable: true, inputSeats: true },
    config: { inputSeatsMaxValue: 8 },
  }),
  till(712, 'on the way to paying', {
    menu: suggestingSetMenu,
    features: ['checkout', 'delivery-advance-order'],
    settings: { quickAlacarte: false },
    config: {
      upSellItemPopup: true,
      cartPaymentMethodPrompt: true,
      promptRewardDialog: true,
      isAddressDragDropPinFlow: true,
      enableStoreLevelAdvanceOrder: true,
      enableStoreLevelDelivery: true,
      advanceDeliveryDays: 5,
    },
    changes: {
      brand: { payments: [{ ...card, label: 'Visa, Master' }, cash, payNow, hostedPage] },
      location: {
        pickupPoints: [
          { id: 1, ...texts('name', ['Lobby\nGround floor', '大堂\n地下', 'ロビー\n1階']) },
          { id: 2, ...texts('name', ['Roof terrace', '天台', '屋上テラス']) },
        ],
      },
    },
  }),
  till(713, 'unlocked items', { menu: unlockMenu }),
  till(714, 'several unlocks', { menu: unlockMenu, config: { isMultiOffer: true, isMultiPromoCode: true } }),
];
