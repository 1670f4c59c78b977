import type { BrandPlan } from './brand-plan';
import { entry, homeEntry, tabsOf } from './directory';
import { agreement, agreements } from './forkly/agreements';
import { crm } from './forkly/crm';
import { clubRules } from './noodle-bar';

const features = [...crm.features, 'referral'];
const byPhone = { crm: { initLoginType: 'phone' } };

const cookies = agreement(
  350,
  'register',
  ['Cookie notice', 'Cookie 聲明', 'Cookie について'],
  ['Cookies keep you signed in.', 'Cookie 用於保持您的登入狀態。', 'Cookie はログイン状態の維持に使います。'],
  { passive: true },
);

/** Its members are kept by an outside programme, and sign in with their phone and a password. */
export const grill: BrandPlan = {
  id: 35,
  name: ['Forkly Grill', '福客里燒烤', 'フォークリー・グリル'],
  storeId: 3095,
  settings: byPhone,
  context: { crm: { type: 'norvessa', features }, agreements: [...agreements, cookies, clubRules] },
};

/** The same programme without passwords. */
export const bakery: BrandPlan = {
  id: 36,
  name: ['Forkly Bakery', '福客里烘焙坊', 'フォークリー・ベーカリー'],
  storeId: 3096,
  settings: byPhone,
  context: { crm: { type: 'norvessa', loginChannels: ['otp'], verificationType: 'email' } },
};

const CANTEEN_HOME = '/order/store/3097/mode/takeaway?brandId=37';

/** For a programme of another type, that login begins with the account check. */
export const canteen: BrandPlan = {
  id: 37,
  name: ['Forkly Canteen', '福客里食堂', 'フォークリー食堂'],
  storeId: 3097,
  settings: {
    nav: {
      'side-menu': [
        homeEntry(CANTEEN_HOME),
        entry('Partner login', 'account_circle', 'modal:auth/login/brand/37/norvessa'),
      ],
      tabbar: tabsOf(CANTEEN_HOME),
    },
  },
  context: { crm: { type: 'standard', features } },
};
