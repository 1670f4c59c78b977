import { tierPolicies } from '../tiers';
import type { BrandPlan } from './brand-plan';
import { crm } from './forkly/crm';

/** The other looks of the member's pages. */
export const oneTier: BrandPlan = {
  id: 60,
  name: ['Forkly Corner', '福客里小館', 'フォークリー・コーナー'],
  storeId: 660,
  settings: {
    showLifetimeStamps: true,
    crm: {
      useCombinedActivityView: true,
      displayMemberDetailsInMembershipPage: true,
      showMemberTagGroup: true,
      showOfferNameOnRecord: true,
      showPointRuleOnProfilePage: true,
      datePickerSkipDay: false,
      inputPageUsePrimaryColorBackground: true,
      hideGlobalMessage: true,
      showNotActiveRewards: false,
      showCouponId: true,
    },
  },
  context: {
    crm: {
      type: 'external',
      accountDeleteType: undefined,
      features: crm.features.filter((feature) => feature !== 'point-v2'),
      memberTierPolicies: tierPolicies.filter(({ tier }) => tier === 'Gold'),
    },
  },
};
