/*
 * Describes two brands abroad, one in Manila and one in Taipei, as plain data. Each plan names its
 * store and spreads the constants of its country into the context, next to what is special there:
 * discount cards and their agreements in Manila, a form for receipts in Taipei. The settings
 * switch on the matching feature.
 */
import { idCardAgreements, idCardDiscounts } from '../id-card-discounts';
import { texts } from '../texts';
import type { BrandPlan } from './brand-plan';
import { entry, homeEntry, tabsOf } from './directory';

/** The demo keeps its prices, as numbers. */
export const philippines = { country: 'PH', currency: 'PHP', currencySign: '₱' };
/**
 * Sets no currency, unlike the Philippines, so the plan for Taipei states none either.
 */
export const taiwan = { country: 'TW' };

/**
 * Repeats the store id 611 and the brand id 73 of the plan below, so they have to change together.
 * Both the side menu and the tab bar start from it.
 */
const MANILA_HOME = '/order/store/611/mode/takeaway?brandId=73';

/** No screen opens these dialogs; here they can be looked at. */
const manilaMenu = [
  homeEntry(MANILA_HOME),
  entry('Terms', 'info', 'modal:order/dialog/tnc'),
  entry('Order code', 'qr_code', 'modal:order/dialog/byod-qrcode'),
  entry('Change time', 'schedule', 'modal:order/dialog/changeTime'),
  entry('Remove cards', 'badge', 'modal:order/dialog/ph-discount-delete-confirmation-dialog'),
];

/** Senior citizens and persons with disability pay less. */
export const manila: BrandPlan = {
  id: 73,
  name: ['Forkly Manila', '福客里馬尼拉', 'フォークリー・マニラ'],
  storeId: 611,
  settings: {
    openPhDiscountCardFeature: true,
    nav: { 'side-menu': manilaMenu, tabbar: tabsOf(MANILA_HOME) },
  },
  context: { ...philippines, discounts: idCardDiscounts, agreements: idCardAgreements },
};

/**
 * The input decides what else an entry holds: "none" needs nothing more, "select" lists values,
 * and "field" nests further fields as its options. Paper is the one that starts checked. The
 * backslash is doubled because the pattern is a string: it accepts 12345678, but neither seven
 * digits nor 1234-5678.
 */
const receiptOptionFields = [
  {
    name: 'paper',
    input: 'none',
    checked: true,
    ...texts('title', ['Paper receipt', '紙本發票', '紙のレシート']),
  },
  {
    name: 'carrier',
    input: 'text',
    ...texts('title', ['Mobile carrier', '手機條碼載具', 'モバイルキャリア']),
    ...texts('display', ['Carrier number, like /AB12345', '載具號碼，例如 /AB12345', '番号（例：/AB12345）']),
  },
  {
    name: 'donate',
    input: 'select',
    ...texts('title', ['Donate', '捐贈發票', '寄付する']),
    options: [
      { value: '8801', ...texts('display', ['Harbour Food Bank', '海港食物銀行', 'ハーバー・フードバンク']) },
      { value: '8802', ...texts('display', ['Friends of Strays', '浪浪之友', '保護動物の会']) },
    ],
  },
  {
    name: 'company',
    input: 'field',
    ...texts('title', ['Company', '公司發票', '会社宛て']),
    options: [
      {
        name: 'taxId',
        input: 'text',
        regex: '^\\d{8}$',
        ...texts('display', ['Tax ID (8 digits)', '統一編號（8 碼）', '統一番号（8桁）']),
      },
      {
        name: 'counter',
        input: 'none',
        ...texts('display', ['I’ll tell the counter', '到櫃檯提供', 'レジで伝える']),
      },
    ],
  },
];

/** Guests choose how their electronic receipt is issued. */
export const taipei: BrandPlan = {
  id: 62,
  name: ['Forkly Taipei', '福客里台北', 'フォークリー・台北'],
  storeId: 612,
  settings: { showReceiptOptionFields: true },
  context: { ...taiwan, form: { receiptOptionFields } },
};
