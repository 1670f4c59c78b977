import type { BrandPlan } from './brand-plan';
import { agreement } from './forkly/agreements';

export const clubRules = agreement(
  210,
  'register',
  ['Club rules', '會員守則', 'クラブ規約'],
  [
    'One account for each guest. Points last a year.',
    '每人限一個帳戶，積分有效期為一年。',
    'アカウントはお一人様ひとつ、ポイントの有効期限は1年です。',
  ],
);

/** Members sign in with a code by e-mail, and meet every kind of agreement on the way. */
export const noodleBar: BrandPlan = {
  id: 20,
  name: ['Forkly Noodle Bar', '福客里麵館', 'フォークリー・ヌードルバー'],
  storeId: 2020,
  brand: { colors: { primary: '#0f766e' } },
  settings: { loginReminderBeforeOrder: true },
  context: {
    crm: { loginChannels: ['otp'], verificationType: 'email' },
    agreements: [
      { ...clubRules, trigger: ['login', 'register'] },
      agreement(
        211,
        'login',
        ['Privacy policy', '私隱政策', 'プライバシーポリシー'],
        ['We never sell your details.', '我們絕不出售您的資料。', 'お客様の情報を販売することはありません。'],
        { passive: true },
      ),
      agreement(
        212,
        'login',
        ['Age notice', '年齡須知', '年齢について'],
        ['Members are 16 or older.', '會員須年滿 16 歲。', '会員は16歳以上の方に限ります。'],
        { passive: true, activeAccept: true },
      ),
    ],
  },
};
