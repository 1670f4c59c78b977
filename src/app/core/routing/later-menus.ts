import { edition } from '../config/edition';
import type { MenuItem } from './menu-item';
import { appItem, defaultMenus, home } from './menu-tables';

const web = ['web', 'mobile'];

function webItem(title: string, route: string, more: Partial<MenuItem> = {}): MenuItem {
  return { title: `directory.components.side-menu.${title}`, route, channels: web, ...more };
}

const forMembers: Partial<MenuItem> = { back: true, crmEnabled: true, displayUserGroups: ['member'] };
const forGuests: Partial<MenuItem> = { crmEnabled: true, displayUserGroups: ['guest'] };
const crm = 'modal:crm/brand/@brandId';

/** Whoever shows the side menu or the footer calls this first: no first page needs their lists. */
export function addLaterMenus(): void {
  Object.assign(defaultMenus, laterMenus);
}

const laterMenus: Partial<typeof defaultMenus> = {
  'side-menu': [
    home,
    appItem('inbox', 'inbox', 'side-menu-inbox-outline', { features: ['crm:inbox'], crmEnabled: true }),
    appItem('news', 'news', 'side-menu-news-outline', { features: ['crm:news'] }),
    appItem('ordering', 'ordering', 'nav-bar-ordering-outline', { features: ['brand:byod'] }),
    appItem('stores', 'stores', 'nav-bar-store-list-outline'),
    appItem('reward', 'rewards', 'nav-bar-reward-outline', { features: ['brand:reward'], crmEnabled: true }),
    appItem('stamps', 'stamps', 'side-menu-stamps-outline', {
      features: ['crm:stampcard'],
      crmEnabled: true,
    }),
    appItem('membership', 'membership', 'nav-bar-member-outline', {
      features: ['brand:crm'],
      crmEnabled: true,
    }),
    appItem('order-history', 'reorder', 'nav-bar-order-history-outline', { features: ['brand:byod'] }),
    appItem('settings', 'settings', 'side-menu-settings-outline'),
    {
      title: 'app.tabs.customer-survey',
      link: 'surveyApp',
      icon: { name: 'side-menu-customer-survey-outline' },
      channels: ['app'],
    },
    webItem('home', '#home'),
    webItem('ordering', '#ordering'),
    webItem('rewards', `${crm}/reward`, { ...forMembers, features: ['brand:reward'] }),
    webItem('news', `${crm}/news`, { back: true, features: ['crm:news'] }),
    webItem('stamp', `${crm}/stamp`, { ...forMembers, features: ['crm:stampcard'] }),
    webItem('inbox', `${crm}/inbox`, { ...forMembers, features: ['crm:inbox'] }),
    webItem('order-history', '#orderHistory', { features: ['brand:byod'] }),
    webItem('queue', 'modal:directory/queue', { back: true, features: ['brand:queuing'] }),
    webItem('referral', `${crm}/membership/referral`, { back: true, features: ['crm:referral'] }),
  ],
  'side-menu-sticky': [
    webItem('login-or-signup', '#login', forGuests),
    webItem('login-or-signup', '#login', {
      ...forGuests,
      icon: { name: 'side-menu-login-outline' },
      channels: ['app'],
    }),
  ],
  'footer-directory': [
    { title: 'ux.footer-directory.home', route: '#home' },
    { title: 'ux.footer-directory.menu', route: '#ordering' },
    { title: 'ux.footer-directory.about-us', link: edition.links.aboutUs },
    { title: 'ux.footer-directory.allergens', link: edition.links.allergens },
  ],
};
