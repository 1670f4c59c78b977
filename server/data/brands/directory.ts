import type { BrandPlan } from './brand-plan';

/** A chain with a store in every state, to try the directory. */
export const cityChain: BrandPlan = {
  id: 70,
  name: ['Forkly City', '福客里都會', 'フォークリー・シティ'],
  storeId: 700,
  home: '/order/store/700/mode/takeaway?brandId=70',
  brand: { modes: ['takeaway', 'delivery', 'dinein', 'web'] },
  settings: {
    showLastVisitedStoreDirectory: true,
    enableDeliveryStoreSelection: true,
    advanceTakeawayDays: 5,
    advanceDeliveryDays: 5,
  },
};

export const longChain: BrandPlan = {
  id: 71,
  name: ['Forkly Express', '福客里快餐', 'フォークリー・エクスプレス'],
  storeId: 70001,
  home: '/crm/brand/71/directory?brandId=71',
  brand: { modes: ['takeaway', 'delivery', 'dinein'] },
  settings: { enableDeliveryStoreSelection: true },
};

/** It has no map, and lists no store until the guest searches. */
export const plainChain: BrandPlan = {
  id: 74,
  name: ['Forkly Corner', '福客里小館', 'フォークリー・コーナー'],
  storeId: 709,
  home: '/crm/brand/74/directory?brandId=74',
  brand: { modes: ['takeaway', 'delivery'], integrations: [] },
  settings: { hideDefaultStoresInDirectory: true },
  context: { form: { search: { usePostal: false, useRegion: false, useGps: true } } },
};

export const hotel: BrandPlan = {
  id: 72,
  name: ['Forkly Harbour Hotel', '福客里海港酒店', 'フォークリー・ハーバーホテル'],
  storeId: 710,
  home: '/order/store/710/mode/pickup?brandId=72',
  brand: { colors: { primary: '#1e3a5f' } },
  settings: { enableStoreLevelDelivery: true },
};
