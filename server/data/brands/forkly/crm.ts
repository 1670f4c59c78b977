import { texts } from '../../texts';
import { tierPolicies } from '../../tiers';

/** The loyalty programme. */
export const crm = {
  id: 1,
  type: 'kolvex',
  recruitable: true,
  verificationType: 'phone',
  features: [
    'ecredit',
    'registration',
    'point',
    'news',
    'stampcard',
    'profile-picture',
    'point-v2',
    'member-tier-policy',
    'referral',
    'account-deletion',
  ],
  modes: [] as string[],
  pointToMoneyRatio: 100,
  redeemPointFactor: 10,
  pointRatio: 1,
  ecreditStoreId: 2000,
  showMemberQr: true,
  showPointExpiry: true,
  memberTierPolicies: tierPolicies,
  earliestRenewablePeriod: 2,
  accountDeleteType: 'direct',
  referralMsgTemplate: {
    ...texts('name', ['Join me at Forkly', '一起加入福客里', 'フォークリーに入会しませんか']),
    ...texts('template', [
      'Sign up with my code %s, and we both get a treat.',
      '用我的推薦碼 %s 註冊，我們都可獲得獎賞。',
      '紹介コード %s で登録すると、ふたりに特典があります。',
    ]),
  },
};
