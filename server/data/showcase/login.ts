import type { StorePlan } from '../store-plan';
import { studio } from './studio';

/** Open nearly around the clock, and longest on Wednesdays and at weekends. */
const hoursOf = (weekday: number) => ({
  weekday,
  type: 'open' as const,
  startTime: '05:00',
  endTime: [0, 3, 6].includes(weekday) ? '04:59' : '04:30',
});

/** Stores 2000 to 2032 and from 3093: signing in, home pages and the wallet. */
export const loginStores: StorePlan[] = [
  studio(2020, 'Noodle Bar', { brandId: 20, emoji: '🍜🥟' }),
  studio(2021, 'Tea House', { brandId: 21, emoji: '🍵🥟' }),
  studio(2022, 'Bakehouse', {
    brandId: 22,
    emoji: '🥐🍰',
    openings: { weekdays: Array.from({ length: 7 }, (_, weekday) => hoursOf(weekday)) },
    settings: { clockTimeDisplay: '12-hour' },
  }),
  studio(2032, 'Bakehouse Gifts', { brandId: 22, emoji: '🎁🎂', modes: ['web'] }),
  studio(2023, 'Food Hall', { brandId: 23 }),
  studio(2024, 'Supper Club', { brandId: 24 }),
  studio(2025, 'Forkly Club', { brandId: 25 }),
  studio(660, 'Forkly Corner', { brandId: 60 }),
  studio(3093, 'Deli', { brandId: 33 }),
  studio(3094, 'Patisserie', { brandId: 34 }),
  studio(3095, 'Grill', { brandId: 35 }),
  studio(3096, 'Bakery', { brandId: 36 }),
  studio(3097, 'Canteen', { brandId: 37 }),
  studio(3098, 'Campus', { brandId: 38 }),
  studio(3099, 'Bistro', { brandId: 39 }),
  studio(661, 'Forkly Classic', { brandId: 61 }),
];
