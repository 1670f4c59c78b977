import { benefitsMenu } from '../benefits-menu';
import { crm } from '../brands/forkly/crm';
import { manila, philippines, taipei, taiwan } from '../brands/abroad';
import { idCardDiscounts } from '../id-card-discounts';
import type { StorePlan } from '../stores';
import { till } from './checkout';

const takesCards = { ...philippines, menu: { discounts: idCardDiscounts } };

/** Stores 610 to 612, 720 and 721: what lowers the price, and receipts. */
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
];
