import type { BrandPlan } from './brand-plan';

export const noodleBar: BrandPlan = {
  id: 20,
  name: ['Forkly Noodle Bar', '福客里麵館', 'フォークリー・ヌードルバー'],
  storeId: 2020,
  brand: { colors: { primary: '#0f766e' } },
};
