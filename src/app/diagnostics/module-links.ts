import type { Params } from '@angular/router';
import { orderLink, testSettings } from './test-settings';

export interface ModuleLink {
  path: string;
  query?: Params;
  /** The place whose context is loaded first. */
  context?: { storeId: number } | { groupId: number } | { courtId: number };
  newTab?: boolean;
}

/** Buttons that lead to no page. */
export type ModuleDemo = 'analytics' | 'auxDialog' | 'login' | 'scanner';

const {
  storeId,
  brandId,
  groupId,
  courtId,
  cnStoreId,
  order2StoreId,
  giftStoreId,
  appBrandId,
  hotelGroupId,
} = testSettings;
const back = { back: true };
const testPage = (name: string, id = storeId) => ({ path: `/test/${name}/store/${id}` });

/** The buttons of the index page, by their labels. Some lead to pages that only other editions have. */
export const moduleLinks: Record<string, ModuleLink | ModuleDemo> = {
  'Go ChatGPT': testPage('chat'),
  'Go Search': testPage('search'),
  'Go Dynamic Home': { path: `/home/group/${groupId}` },
  'Go ABTEST': testPage('abtest'),
  'Go Layout': { path: '/test/layout' },
  'Go Layout2': { path: '/test/layout2' },
  'Go Image': { path: '/test/image' },
  'Go Theme': { ...testPage('theme'), query: back, context: { storeId } },
  'Go Font': testPage('font'),
  'Go DeepLink': testPage('deeplink'),
  'Go China Network Test': {
    ...testPage('access', cnStoreId),
    query: { ...back, network: 'cn' },
    context: { storeId: cnStoreId },
  },
  'Test GA': 'analytics',
  'Go Order': { path: orderLink, query: back },
  'Go Order 2': {
    path: `/order/store/${order2StoreId}/mode/takeaway`,
    query: back,
    context: { storeId: order2StoreId },
  },
  'Go AUX Dialog': 'auxDialog',
  'Go App Home': { path: `/app/home/brand/${appBrandId}`, newTab: true },
  'Go App Test': { path: `/app/test/app/store/${storeId}` },
  'Go Mini App Home': { path: `/miniapp/home/brand/${appBrandId}`, newTab: true },
  'Go Mini App Test': { path: `/miniapp/test/miniapp/store/${storeId}` },
  'Go Mini App Promotion': { path: `/miniapp/promotion/brand/${brandId}`, newTab: true },
  'Go Custom Vallesca': { path: `/vallesca/home/group/${hotelGroupId}`, context: { groupId: hotelGroupId } },
  'Go Giftcard (Morvanne)': {
    path: `/home/store/${giftStoreId}`,
    query: { mode: 'web' },
    context: { storeId: giftStoreId },
  },
  'Go Brand Home': { path: `/home/brand/${brandId}` },
  'Go BYOD (Store) Home': { path: `/home/store/${storeId}`, query: { mode: 'byod', ...testSettings.table } },
  'Go Court Home': { path: `/home/court/${courtId}`, context: { courtId } },
  'Go Order Court': { path: orderLink, query: { courtId } },
  'Go Assist Channels': { path: `/assist/store/${testSettings.assistStoreId}/channels`, newTab: true },
  'Go Queue': { path: `/queue/store/${storeId}` },
  'Settings Demo': testPage('setting', testSettings.settingsStoreId),
  'Go Crm': { path: `/crm/brand/${brandId}/welcome` },
  'Go Crm Login Popup': 'login',
  'PWA Test 1': { path: `/test/pwa/brand/${testSettings.pwaBrandIds[0]}` },
  'PWA Test 2': { path: `/test/pwa/brand/${testSettings.pwaBrandIds[1]}` },
  'QR Scanner': 'scanner',
  'Test Page': testPage('adhoc'),
  'Fingerprint Page': testPage('fingerprint'),
  'Animated Tabbar Page': testPage('animation-tabbar'),
  'Test Component': testPage('test-component'),
};
