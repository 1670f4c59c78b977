import { picture } from '../../pictures';
import type { BrandPlan } from './brand-plan';
import { homeAds } from './forkly/home';

const popup = (id: number, name: string, emoji: string, ground: string) => ({
  id,
  name,
  trigger: ['home-popup'],
  frequency: 'session',
  images: { default: picture(emoji, ground) },
});

/** Shows the menu before it asks for store and mode, and sells gifts. */
export const bakehouse: BrandPlan = {
  id: 22,
  name: ['Forkly Bakehouse', '福客里烘焙坊', 'フォークリー・ベイクハウス'],
  storeId: 2022,
  brand: {
    colors: { primary: '#9a3412' },
    modes: ['takeaway', 'dinein', 'delivery', 'web'],
    orderModeSelection: 'afterMenu',
  },
  context: {
    ads: [
      ...homeAds(2022),
      popup(841, 'Fresh from the oven', '🥐🧈', 'f4e3c8'),
      popup(842, 'Send a cake', '🎂🎁', 'f9d9d6'),
    ],
  },
};

/** Has no ads, and its food courts want the mode in the address. */
export const foodHall: BrandPlan = {
  id: 23,
  name: ['Forkly Food Hall', '福客里美食廣場', 'フォークリー・フードホール'],
  storeId: 2023,
  settings: { courtRequireMode: true, paymentIcons: { visa: true, master: true, cash: false, applepay: 1 } },
  context: { ads: [], crm: { ecreditStoreId: undefined } },
};
