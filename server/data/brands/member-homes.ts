import { picture } from '../../pictures';
import type { BrandPlan } from './brand-plan';
import { crm } from './forkly/crm';

/** Their members are stored with a pass phrase of their own. */
export const staffProgramme = { crm: { type: 'fesko' }, seed: 'forkly-staff' };

/** A member home with the store, a card and the member's offers. */
export const counterClub: BrandPlan = {
  id: 53,
  name: ['Forkly Burger', '福客里漢堡', 'フォークリー・バーガー'],
  storeId: 4130,
  home: '/crm/brand/53/home',
  context: { crm: { features: [...crm.features, 'inbox'] } },
  page: { crm: { module: 'pellquist' } },
};

/** A member home that is only a splash; the member id is all that its login takes. */
export const passportClub: BrandPlan = {
  id: 54,
  name: ['Forkly Works', '福客里員工餐廳', 'フォークリー・ワークス'],
  storeId: 4140,
  home: '/crm/brand/54/home',
  brand: { themes: { byod: { welcome: [picture('🍱🍵', 'dcefd0')] } } },
  context: staffProgramme,
  page: { crm: { module: 'fesko' } },
};
