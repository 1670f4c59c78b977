import { picture } from '../../pictures';
import { texts, type Texts } from '../texts';
import { appBrand } from './apps';
import type { BrandPlan } from './brand-plan';
import { crm } from './forkly/crm';

const field = (name: string, title: Texts, more: object = {}) => ({
  name,
  input: 'text',
  ...texts('title', title),
  ...more,
});

const addressFields = [
  field('postal', ['Postal code', '郵遞區號', '郵便番号'], {
    required: true,
    autofill: true,
    example: '018956',
  }),
  field('street', ['Street', '街道', '番地・通り'], { required: true, editable: false }),
  field('floor', ['Floor', '樓層', '階']),
  field('unit', ['Unit', '單位', '部屋番号'], { required: true, example: '04' }),
];

const memberAd = {
  id: 301,
  channels: ['app'],
  stages: ['member'],
  images: { default: { source: picture('🍜🎁🍰', 'f6e7cf', 'banner').url } },
};

const withHearts = { features: [...crm.features, 'save-store'] };

/** Its stores come with the brand, and the device sorts them. */
export const neighbourhood: BrandPlan = {
  id: 30,
  name: ['Forkly Next Door', '福客里街坊', 'フォークリー・ネクストドア'],
  storeId: 3000,
  carriesStores: true,
  brand: { ads: [memberAd] },
  context: { crm: withHearts, form: { search: { layout: 'region', useGps: true }, addressFields } },
};

/** Its stores come from searches, ten at a time. */
export const townChain: BrandPlan = {
  id: 31,
  name: ['Forkly Town', '福客里小鎮', 'フォークリー・タウン'],
  storeId: 3020,
  settings: { crm: { showStoreFilterPopup: true, selectStoreFromHome: true } },
  context: { crm: withHearts, form: { search: { layout: 'postal', useGps: true }, addressFields } },
};

/** Its app has a store list of its own. */
export const bistro = appBrand(32, 'Forkly Table', 'sarvento', { storeId: 3050, context: { ads: [] } });
