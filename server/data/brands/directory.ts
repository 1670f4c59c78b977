/*
 * Describes four brands that differ in how guests reach a store: a city chain, a long chain, a
 * plain chain and a hotel. Small builders make the menu entries and popups, and the plans put them
 * together under settings and context. The home address of the city chain and of the hotel is a
 * constant, because the plan's home, the side menu and the tab bar all have to lead to the same
 * page.
 */
import { picture } from '../../pictures';
import { texts, type Texts } from '../texts';
import type { BrandPlan } from './brand-plan';
import { ads } from './forkly/ads';
import { homeAds } from './forkly/home';

/**
 * The extra fields are spread last, so they can add to an entry or override its title, route or
 * icon.
 */
export const entry = (title: string, icon: string, route?: string, more: object = {}) => ({
  title,
  route,
  icon: { src: 'mat', name: icon },
  ...more,
});
export const homeEntry = (home: string) =>
  entry('directory.components.side-menu.home', 'home', home, { isHome: true });
/** Pages that a tab matches have the side menu's button in the place of the way back. */
export const tabsOf = (home: string) => [{ ...homeEntry(home), match: 'order/store,/directory' }];
/**
 * One object shared by the city chain's menu and the hotel's, so a change to it shows in both.
 */
const logoutEntry = entry('ux.nav-bar.logout', 'logout', '#logout', { displayUserGroups: ['member'] });

/**
 * Takes a single trigger and wraps it in a list, which is the form the other ads have. The default
 * image and the thumbnail are the same picture.
 */
function ad(id: number, trigger: string, name: Texts, emoji: string, ground: string) {
  const image = picture(emoji, ground);
  return {
    id,
    trigger: [trigger],
    frequency: 'session',
    ...texts('name', name),
    images: { default: image, thumbnail: image },
  };
}

const CITY_HOME = '/home/brand/70?brandId=70';
/**
 * The hotel opens on the ordering page of its one default store, so 710 here has to match the
 * storeId of its plan, and 72 its id.
 */
const HOTEL_HOME = '/order/store/710/mode/pickup?brandId=72';

/**
 * Routes come in three forms: a path, a '#' action and a 'modal:' page. The info entry has no
 * route because it just holds its children. The 70 in the group's route is the brand's own id,
 * which also serves as its group id as the plan gives no other.
 */
const cityMenu = [
  homeEntry(CITY_HOME),
  entry('directory.components.side-menu.ordering', 'local_mall', '#ordering'),
  entry('directory.components.side-menu.queue', 'queue', 'modal:directory/queue'),
  entry('directory.pages.qr-code-scanner.title', 'qr_code_scanner', 'modal:directory/qr-code-scanner'),
  entry('directory.pages.article-detail-page.title', 'info', undefined, {
    children: [
      { title: 'Get the app', route: 'modal:directory/app-link' },
      { title: 'directory.pages.agreement-detail-page.title', route: 'modal:directory/terms' },
      { title: 'directory.pages.warning-page.title', route: 'modal:directory/warning' },
      { title: 'Our group', route: 'modal:directory/group/70' },
      { title: 'Our hotels', route: 'modal:side/side-menu' },
    ],
  }),
  logoutEntry,
];

/** A chain with a store in every state, to try the directory. */
export const cityChain: BrandPlan = {
  id: 70,
  name: ['Forkly City', '福客里都會', 'フォークリー・シティ'],
  storeId: 700,
  home: CITY_HOME,
  context: {
    domain: {
      iosAppUrl: 'https://apps.example/ios/forkly',
      androidAppUrl: 'https://apps.example/android/forkly',
    },
    ads: [
      ...ads,
      ...homeAds(700),
      ad(701, 'home-popup', ['Laksa week', '叻沙週', 'ラクサ・ウィーク'], '🍜🌶️', 'fde3cf'),
      ad(702, 'home-popup', ['Cake for two', '雙人蛋糕', 'ふたりでケーキ'], '🍰🍓', 'f9d9d6'),
      ad(703, 'app-link-banner', ['Our app', '我們的應用程式', '公式アプリ'], '📱🍛', 'd3e6f5'),
    ],
  },
  brand: { modes: ['takeaway', 'delivery', 'dinein', 'web'] },
  settings: {
    nav: { 'side-menu': cityMenu, tabbar: tabsOf(CITY_HOME) },
    showLastVisitedStoreDirectory: true,
    enableDeliveryStoreSelection: true,
    advanceTakeawayDays: 5,
    advanceDeliveryDays: 5,
  },
};

/**
 * Sets no navigation, so it keeps Forkly's, and its '/' leads to the directory itself.
 */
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

/**
 * The property's id, pmsId, stands in the brand's record, while the switch that checks room
 * numbers against it is a setting. The colours name just the primary one; as records are merged, a
 * secondary colour from the standard brand would remain.
 */
export const hotel: BrandPlan = {
  id: 72,
  name: ['Forkly Harbour Hotel', '福客里海港酒店', 'フォークリー・ハーバーホテル'],
  storeId: 710,
  home: HOTEL_HOME,
  brand: { colors: { primary: '#1e3a5f' }, pmsId: 'harbour' },
  settings: {
    enableStoreLevelDelivery: true,
    verifiedByPmsForRoomNumber: true,
    nav: {
      tabbar: tabsOf(HOTEL_HOME),
      'side-menu': [
        homeEntry(HOTEL_HOME),
        entry('directory.pages.hotel-room.checkout', 'hotel', '#hotelRoomCheckout'),
        logoutEntry,
      ],
    },
  },
};
