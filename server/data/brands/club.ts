import { picture } from '../../pictures';
import type { BrandPlan } from './brand-plan';
import { standardDocument } from './forkly';
import { ads } from './forkly/ads';
import { crm } from './forkly/crm';

const plan = { id: 25, name: ['Forkly Club', '福客里會所', 'フォークリー・クラブ'], storeId: 2025 } as const;

const popup = {
  id: 920,
  name: 'Double points',
  trigger: ['crm-home-popup'],
  images: { default: picture('🎁⭐', 'f9d9d6') },
};

/** Has all that the member home can show, and asks guests to sign in before they order. */
export const club: BrandPlan = {
  ...plan,
  brand: { features: [...standardDocument(plan).context.brand.features, 'reward', 'queuing', 'inbox'] },
  settings: { loginReminderBeforeOrder: true },
  context: { crm: { features: [...crm.features, 'point-as-cash'] }, ads: [...ads, popup] },
};
