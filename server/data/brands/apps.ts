/*
 * Builds the plans of brands 40 to 49, each with an app module of its own. appBrand derives the
 * store and home from the brand's id, sets up a common plan with features, ads and featured
 * categories, and lays the brand's differences over it. Since lists are replaced and not joined, a
 * brand that alters its ads or modes gives the whole list again. The menu entries further down are
 * shared objects, used by the two brands that bring their own navigation.
 */
import { appMenu } from '../app-menu';
import { changed } from '../changes';
import { appAds, appPopup, withSquareSlide } from './app-ads';
import type { BrandPlan } from './brand-plan';
import { standardDocument } from './forkly';
import { crm } from './forkly/crm';

/** A brand with an app of its own and the app's default menus. */
export function appBrand(id: number, name: string, module: string, more: Partial<BrandPlan> = {}): BrandPlan {
  // Stores are ten apart: brand 40 has store 4000 and brand 47 has 4070. The calls of appAds in
  // the list below write these numbers out, so a change here has to be made there too, or
  // promotions would come from another store's menu.
  const plan = { id, name, storeId: 4000 + 10 * (id - 40), home: `/app/home/brand/${id}` };
  // Read from the standard document because a list in a plan replaces the standard one: naming
  // just 'reward' and 'inbox' would drop the rest.
  const { features } = standardDocument(plan).context.brand;
  const common: BrandPlan = {
    ...plan,
    brand: { features: [...features, 'reward', 'inbox'], modes: ['takeaway', 'dinein', 'delivery'] },
    settings: { nav: undefined, mobileShowOrderPriceDetails: true },
    context: {
      crm: { features: [...crm.features, 'inbox'] },
      ads: appAds(plan.storeId),
      featuredCategories: appMenu(plan.storeId).categories,
    },
    page: { app: { module } },
  };
  return changed(common, more);
}

const colors = (primary: string, secondary: string) => ({ colors: { primary, secondary } });

const entry = (title: string, icon: string, route?: string, match?: string) => ({
  title: title.includes('.') ? title : `app.tabs.${title}`,
  icon: { name: `${icon}-outline` },
  route: route && (route.startsWith('#') ? route : `/app/${route}/brand/@brandId`),
  match,
});
const home = { ...entry('home', 'nav-bar-home', 'home', 'app/home'), isHome: true };
const ordering = entry('ordering', 'nav-bar-ordering', 'ordering', 'app/ordering');
const rewards = entry('reward', 'nav-bar-reward', 'rewards', 'app/rewards');
/**
 * The empty icon name would come out as '-outline', so the icon after the spread has to replace
 * the whole record. The same goes for the entry below.
 */
const more = { ...entry('buttons.menu', '', '#sideMenu'), icon: { name: 'menu', src: 'mat' } };
const code = {
  ...entry('crm.home-page.member-card', '', '#scanQR'),
  icon: { name: 'icon_scanQr' },
  displayType: 'bigBtn',
  member: true,
};

/**
 * The survey entry has a link in place of a route: 'surveyApp' is the key under which brand 42
 * keeps the address in its links.
 */
const ownNav = {
  tabbar: [home, ordering, code, rewards, more],
  'side-menu': [
    home,
    ordering,
    {
      ...entry('membership', 'nav-bar-member'),
      children: [
        rewards,
        { ...entry('stamps', 'side-menu-stamps', 'stamps'), back: true },
        { ...entry('inbox', 'side-menu-inbox', 'inbox'), member: true, back: true },
      ],
    },
    {
      ...entry('stores', 'nav-bar-store-list'),
      children: [
        entry('stores', 'nav-bar-store-list', 'stores'),
        entry('ordering', 'nav-bar-ordering', 'directory'),
      ],
    },
    { ...entry('settings', 'side-menu-settings', 'settings'), back: true },
    { ...entry('customer-survey', 'side-menu-customer-survey'), link: 'surveyApp' },
    { ...entry('ux.nav-bar.logout', 'side-menu-login', '#logout'), displayUserGroups: ['member'] },
  ],
};

/**
 * Brand 42 filters out 4002, 4004 and 4005, which leaves one banner and one slide. Brands 40 and
 * 48 repeat appAds to add a popup, as their list takes the place of the common one.
 */
export const appBrands: BrandPlan[] = [
  // Without the flag, every module's name stands for "ph".
  appBrand(40, 'Forkly Express', 'tolbrin', {
    brand: { modes: ['takeaway', 'dinein', 'delivery', 'web'] },
    settings: { app: { disalbeHardModule: undefined }, featuredCategoriesOrder: { C4: 1, C1: 2 } },
    context: { ads: [...appAds(4000), appPopup('once')] },
    page: { version: '2.4.0 (spring+2.4.118)' },
  }),
  appBrand(41, 'Forkly Manila', 'ph', { brand: { modes: ['takeaway', 'dinein', 'delivery', 'web'] } }),
  appBrand(42, 'Forkly Garden', 'tolbrin', {
    brand: {
      ...colors('#2f6b4f', '#b4530a'),
      links: { surveyApp: { url: 'https://www.forkly.example/survey' } },
    },
    settings: { nav: ownNav },
    context: { ads: appAds(4020, 'double').filter(({ id }) => ![4002, 4004, 4005].includes(id)) },
  }),
  appBrand(43, 'Forkly Grill', 'vexaro'),
  appBrand(44, 'Forkly Deli', 'kesmirel', { page: { crm: { module: 'kesmirel' } } }),
  appBrand(45, 'Forkly Harbour', 'ornavel-hk'),
  appBrand(46, 'Forkly Bistro', 'sarvento', {
    brand: colors('#27496d', '#a3411f'),
    settings: {
      crm: { showMemberQrcodeBtnOnHomePageNav: true, memberQrcodeWithId: true },
      showNewsDetailsDate: true,
    },
    context: { ads: appAds(4060, 'slide').map(withSquareSlide) },
  }),
  appBrand(47, 'Forkly Leaf', 'lumbrae', {
    brand: colors('#33413a', '#8a5a19'),
    settings: { nav: { tabbar: [home, ordering, rewards, more], 'side-menu': undefined } },
    context: { ads: appAds(4070, 'screen') },
  }),
  appBrand(48, 'Forkly Lion', 'tembalsg', {
    context: { ads: [...appAds(4080, 'poster'), appPopup('session')] },
    page: { crm: { module: 'tembalsg' } },
  }),
  appBrand(49, 'Forkly Peak', 'tembalhk', { context: { ads: appAds(4090, 'poster') } }),
];
