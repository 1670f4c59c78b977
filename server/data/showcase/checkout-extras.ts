import { benefitsMenu } from '../benefits-menu';
import { crm } from '../brands/forkly/crm';
import { manila, philippines, taipei, taiwan } from '../brands/abroad';
import { idCardDiscounts } from '../id-card-discounts';
import type { StorePlan } from '../stores';
import { till } from './checkout';

/** Stores 610 to 612: what lowers the price, and receipts. */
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
    changes: { ...philippines, menu: { discounts: idCardDiscounts } },
  }),
  till(612, 'electronic receipts', { brandId: taipei.id, changes: taiwan }),
];
