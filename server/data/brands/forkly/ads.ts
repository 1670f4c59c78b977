import { picture } from '../../../pictures';

/** A picture above the menus, in one order mode. */
const banner = (id: number, mode: string, emoji: string, ground: string) => ({
  id,
  trigger: ['menu-banner'],
  modes: [mode],
  images: { banner: picture(emoji, ground, 'strip') },
});

/** A picture above the orders of store 600. */
const orderBanner = (id: number, name: string, emoji: string, ground: string) => ({
  id,
  name,
  trigger: ['order-detail-banner'],
  storeIds: [600],
  images: { default: picture(emoji, ground, 'banner') },
  links: { default: { url: 'https://www.forkly.example/offers' } },
});

export const ads = [
  orderBanner(601, 'Sweet afternoons', '🥐🍰🧋', 'f9d9d6'),
  orderBanner(602, 'Noodle week', '🥟🍜🍤', 'd3e6f5'),
  {
    id: 603,
    name: 'Dessert next time',
    trigger: ['paid-popup'],
    frequency: 'session',
    storeIds: [600],
    images: { default: picture('🍨🍒', 'f9d9d6') },
  },
  { ...banner(4, 'takeaway', '🥟🍜🍤🥢🍋🧋🍰', 'd3e6f5'), storeIds: [705] },
  banner(1, 'delivery', '🥑🍋🍛🥗🍰🍓🧋', 'fde3cf'),
  banner(2, 'dinein', '🌶️🦐🥟🍜🍤🥢🍋', 'd3e6f5'),
  banner(3, 'dinein', '🫐🥐🍩🍰🍓🧋🍪', 'f9d9d6'),
];
