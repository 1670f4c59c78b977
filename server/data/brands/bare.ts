/*
 * Holds three brands that have set nothing, and builds the start document such a brand gets. The
 * document is written out in full here and doesn't begin from Forkly's standard one. From the plan
 * it takes the id, group, name and store; changes in a plan's brand, settings or context would
 * have no effect on it.
 */
import { place } from '../place';
import type { BrandPlan } from './brand-plan';

const cash = { id: 'cash', gateway: 'cash', method: 'cash' };

/** They send only what docs/backend.md and docs/members.md ask for, so that everything else shows as it is by default. */
export const bakery = { id: 75, name: 'Corner Bakery', storeId: 750, isBare: true } satisfies BrandPlan;
export const noodleHouses = { id: 76, name: 'Noodle House', storeId: 760, isBare: true } satisfies BrandPlan;
export const yardStalls = { id: 77, name: 'Harbour Yard', storeId: 770, isBare: true } satisfies BrandPlan;

/** The smallest start document of a brand with members. */
export function bareDocument({ id, groupId = id, name, storeId }: BrandPlan) {
  // Country and currency follow the place, but the '+65' further down is written out, so the two
  // have to be kept in step. Without a groupId the brand is its own group: 75 gives group 75.
  const { country, currency } = place;
  return {
    profile: { api: '', production: true },
    app: { webUrl: `/order/store/${storeId}/mode/takeaway` },
    context: {
      groupId,
      brandId: id,
      brand: {
        id,
        groupId,
        name,
        modes: ['takeaway', 'dinein'],
        features: ['login', 'byod', 'reward'],
        payments: [cash],
      },
      crm: {
        id: 1,
        features: ['registration', 'point'],
        recruitable: true,
        verificationType: 'email',
      },
      country,
      currency,
      form: {
        country,
        countryCode: '+65',
        regFields: [
          { name: 'firstName', input: 'text', title: 'First name', required: true, editable: true },
          { name: 'email', input: 'email', title: 'Email', required: true },
        ],
      },
      config: { data: { itemPricePrecision: 2, cashOrderHideGuestInfo: true } },
    },
  };
}
