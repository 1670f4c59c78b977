import { logo, picture } from '../pictures';
import { publicHolidays } from './opening-hours';
import { texts } from './texts';

export const BRAND_ID = 10;
const GROUP_ID = 1;
const LANGUAGES = ['en', 'zh', 'ja'];
const HOME = '/order/store/101/mode/takeaway';

export const place = { country: 'SG', currency: 'SGD', currencySign: '$', timezone: 'GMT+8' };

const name = texts('name', ['Forkly Kitchen', '福客里廚房', 'フォークリー・キッチン']);

export const brand = {
  id: BRAND_ID,
  groupId: GROUP_ID,
  ...name,
  ...place,
  languages: LANGUAGES,
  modes: ['takeaway', 'dinein', 'byod', 'delivery'],
  features: ['byod', 'login', 'crm', 'recommend'],
  verificationGroups: [
    {
      id: 1,
      ...texts('message', [
        'Are you 18 or older? We check at the counter.',
        '您是否年滿 18 歲？取餐時需出示證件。',
        '18歳以上ですか？受け渡しの際に確認します。',
      ]),
    },
  ],
  links: {},
  themes: {},
  payments: [],
  colors: { primary: '#c0392b' },
  openings: { ph1: publicHolidays() },
  images: { default: logo, logo },
};

/** A picture above the menus, in one order mode. */
const banner = (id: number, mode: string, emoji: string, ground: string) => ({
  id,
  trigger: ['menu-banner'],
  modes: [mode],
  images: { banner: picture(emoji, ground, 'strip') },
});

/** Texts that the brand brings along. */
const promo = (text: string) => ({ home: { 'brand-page': { 'header-promo': text } } });

const context = {
  groupId: GROUP_ID,
  brandId: BRAND_ID,
  group: { id: GROUP_ID, ...name, images: brand.images, colors: brand.colors },
  brand,
  crm: { id: 1, brandId: BRAND_ID, type: 'standard', features: [], modes: [] },
  ...place,
  languages: LANGUAGES,
  language: 'en',
  defaultStoreId: 101,
  defaultStoreMode: 'takeaway',
  domain: { name: 'Forkly Kitchen', home: HOME },
  config: {
    data: {
      app: { disalbeHardModule: true, enabledUniversalLinkFeature: true },
      translations: {
        en: promo('A free green tea with every rice bowl'),
        zh: promo('每碗飯附送綠茶一杯'),
        ja: promo('ごはんものに緑茶をサービス'),
      },
      nav: { 'side-menu': [{ title: 'directory.components.side-menu.home', route: HOME, isHome: true }] },
    },
  },
  agreements: [],
  ads: [
    banner(1, 'delivery', '🥑🍋🍛🥗🍰🍓🧋', 'fde3cf'),
    banner(2, 'dinein', '🌶️🦐🥟🍜🍤🥢🍋', 'd3e6f5'),
    banner(3, 'dinein', '🫐🥐🍩🍰🍓🧋🍪', 'f9d9d6'),
  ],
  payments: [],
  // Part of what stored members are encrypted with.
  seed: 'forkly-demo',
  fields: ['form', 'config', 'crm', 'agreements', 'ads', 'campaigns', 'discounts', 'integration'],
};

/** The context of the brand; `extra` adds the court or store that a page was opened for. */
export function contextRecord(extra: object = {}) {
  return { ...context, ...extra };
}

/** What the app gets at its start, by request or from the page that serves it. */
export function initDocument(extra?: object) {
  return {
    app: { module: 'standard', webUrl: HOME },
    crm: { module: 'standard' },
    // An empty host is this server.
    profile: { api: '', backend: '', name: 'demo', production: true },
    version: '1.0.0',
    context: contextRecord(extra),
  };
}
