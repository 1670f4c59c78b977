import type { BrandPlan } from './brand-plan';
import { agreements } from './forkly/agreements';
import { staffProgramme } from './member-homes';
import { clubRules } from './noodle-bar';

const termsOfUse = agreements.slice(0, 1);
const extra = { otpLength: 6 };

/** Members hold cards, and sign in by phone. */
export const cardClub: BrandPlan = {
  id: 33,
  name: ['Forkly Deli', '福客里熟食店', 'フォークリー・デリ'],
  storeId: 3093,
  settings: { crm: { quantrelEnableBindCard: true } },
  context: { crm: { type: 'quantrel', extra }, agreements: [clubRules, ...termsOfUse] },
};

/** The same programme by e-mail. */
export const mailClub: BrandPlan = {
  id: 34,
  name: ['Forkly Patisserie', '福客里西餅店', 'フォークリー・パティスリー'],
  storeId: 3094,
  context: { crm: { type: 'quantrel', verificationType: 'email', extra } },
};

/** The member id is all it takes. */
export const idClub: BrandPlan = {
  id: 38,
  name: ['Forkly Campus', '福客里校園店', 'フォークリー・キャンパス'],
  storeId: 3098,
  context: staffProgramme,
};

/** Members sign in by phone; a site of the programme resets their passwords. */
export const phoneClub: BrandPlan = {
  id: 39,
  name: ['Forkly Bistro', '福客里小館', 'フォークリー・ビストロ'],
  storeId: 3099,
  context: {
    crm: { type: 'belvanne', extra, links: { forgetpw: { url: 'https://members.forkly.example/reset' } } },
    agreements: [clubRules],
  },
};
