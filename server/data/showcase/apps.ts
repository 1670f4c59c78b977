import { picture } from '../../pictures';
import { appGiftMenu, appMenu } from '../app-menu';
import { weeklyHours } from '../opening-hours';
import type { StorePlan } from '../store-plan';
import { studio } from './studio';

const allDay = { startTime: '00:00', endTime: '23:59', type: 'open' as const };

/** The store of a brand with an app. */
export function appStore(brandId: number, plan: Partial<StorePlan> = {}): StorePlan {
  return studio(4000 + 10 * (brandId - 40), '', {
    brandId,
    name: ['Gillman Barracks', '吉門營房', 'ギルマン・バラックス'],
    menu: appMenu,
    emoji: '🍛🧋',
    modes: ['takeaway', 'dinein', 'delivery'],
    openings: weeklyHours(allDay.startTime, allDay.endTime, -1, allDay),
    ...plan,
  });
}

const splitWeek = Array.from({ length: 7 }, (_, weekday) => ({
  ...allDay,
  weekday,
  ...(weekday % 6 ? {} : { startTime: '08:30', endTime: '22:00' }),
}));

/** Stores 4000 to 4140: the brands' own apps. */
export const appStores: StorePlan[] = [
  ...[40, 41, 42, 43, 44, 45, 47, 48, 49].map((brandId) => appStore(brandId)),
  appStore(40, {
    id: 4001,
    name: ['Gift Shop', '禮品店', 'ギフトショップ'],
    menu: appGiftMenu,
    emoji: '🎁🎀',
    modes: ['web'],
  }),
  appStore(46, { changes: { extra: { customMenuUrl: 'https://www.forkly.example/menu' } } }),
  appStore(53, { hint: ['Gillman, Block 9', '吉門 9 座', 'ギルマン 9 番館'] }),
  appStore(53, {
    id: 4131,
    name: ['Seletar Drive-In', '實里達汽車餐廳', 'セレター・ドライブイン'],
    modes: ['takeaway'],
  }),
  appStore(54, {
    openings: { weekdays: splitWeek, holidays: [allDay] },
    changes: {
      fullPhone: '+65 6555 0140',
      themes: { byod: { welcome: [picture('🥗🍛🧋', 'fde3cf', 'wide')] } },
    },
  }),
];
