import type { BrandPlan } from './brand-plan';
import { agreements } from './forkly/agreements';
import { standardDocument } from './forkly';
import { clubRules } from './noodle-bar';

const plan = {
  id: 21,
  name: ['Forkly Tea House', '福客里茶館', 'フォークリー・ティーハウス'],
  storeId: 2021,
} as const;

/** Its own registration is closed; members come with an account from elsewhere. */
export const teaHouse: BrandPlan = {
  ...plan,
  brand: {
    colors: { primary: '#6d28d9' },
    features: [...standardDocument(plan).context.brand.features, 'glogin', 'flogin'],
  },
  context: {
    crm: {
      loginChannels: ['otp', 'oauth'],
      recruitable: false,
      googleClientId: 'demo-google',
      facebookClientId: 'demo-facebook',
    },
    agreements: [clubRules, ...agreements],
  },
};
