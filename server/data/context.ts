import { picture } from '../pictures';
import { texts } from './texts';

export const GROUP_ID = 1;
export const BRAND_ID = 10;
export const LANGUAGES = ['en', 'zh', 'ja'];
export const COLOR = '#c0392b';
const HOME = '/order/store/101/mode/takeaway';

export const place = { country: 'SG', currency: 'SGD', currencySign: '$', timezone: 'GMT+8' };

export const brand = {
  id: BRAND_ID,
  groupId: GROUP_ID,
  ...texts('name', ['Forkly Kitchen', '福客里厨房', 'フォークリー・キッチン']),
  ...place,
  languages: LANGUAGES,
  modes: ['takeaway', 'dinein', 'byod', 'delivery'],
  features: [],
  links: {},
  themes: {},
  payments: [],
  colors: { primary: COLOR },
  openings: { ph1: [], ph2: [] },
  images: { default: picture('🍽️', 'f6dfd9'), logo: picture('🍽️', 'f6dfd9') },
};

/** What the app gets at its start, by request or from the page that serves it. */
export function initDocument() {
  return {
    app: { module: 'standard', webUrl: HOME },
    crm: { module: 'standard' },
    profile: { api: '', api2: '', backend: '', name: 'demo', production: true },
    version: '1.0.0',
    context: {
      groupId: GROUP_ID,
      brandId: BRAND_ID,
      group: { id: GROUP_ID, name: 'Forkly Kitchen' },
      brand,
      crm: { id: 1, type: 'standard', features: [], modes: [] },
      ...place,
      languages: LANGUAGES,
      language: 'en',
      defaultStoreId: 101,
      defaultStoreMode: 'takeaway',
      domain: { name: 'Forkly Kitchen', home: HOME },
      config: {
        data: {
          app: { disalbeHardModule: true },
          crm: {},
          nav: { 'side-menu': [{ name: 'Home', path: HOME, isHome: true }] },
        },
      },
      agreements: [],
      ads: [],
      payments: [],
      fields: ['form', 'config', 'crm', 'agreements', 'ads'],
    },
  };
}
