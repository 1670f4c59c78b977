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

/** News and promotions of the member home and the app's tabs. */
const story = (
  id: number,
  trigger: string[],
  name: string,
  subtitle: string,
  emoji: string,
  ground: string,
) => ({
  id,
  trigger,
  name,
  subtitle,
  start: `2026-03-${id % 100}`,
  images: {
    default: picture(emoji, ground),
    thumbnail: picture(emoji, ground),
    banner: picture(emoji, ground, 'banner'),
  },
});
const promotion = ['crm-home-promote', 'app-promote'];
const news = (place: string) => [`crm-home-${place}`, 'app-home-news', 'app-home-news-list'];

/** A picture of the app's home. */
const appBanner = (id: number, place: string, name: string, emoji: string, ground: string) => ({
  id,
  name,
  trigger: [`app-home-${place}`],
  images: { banner: picture(emoji, ground, 'double') },
});

export const ads = [
  appBanner(931, 'banner', 'Members eat better', '🍜🍣🥟', 'f6e7cf'),
  appBanner(932, 'banner', 'Something sweet', '🍰🧋🍩', 'f9d9d6'),
  appBanner(933, 'slider', 'Noodle week', '🥢🍜🍤', 'd3e6f5'),
  appBanner(934, 'slider', 'Tea time', '🍵🥞🧋', 'dcefd0'),
  story(911, ['crm-home-banner'], 'Members eat better', 'Points with every order', '🍜🍣🥟', 'f6e7cf'),
  story(912, ['crm-home-banner'], 'Something sweet', 'Desserts all afternoon', '🍰🧋🍩', 'f9d9d6'),
  story(913, promotion, 'Bento of the week', 'A new box every Monday', '🍱', 'fde3cf'),
  story(914, promotion, 'Tea time', 'From two to five', '🧋', 'dcefd0'),
  story(915, [...promotion, 'app-best-sellers'], 'Pancake mornings', 'Until eleven', '🥞', 'fbeeb8'),
  story(916, news('slider'), 'Noodle week', 'Seven days, seven bowls', '🥢🍜🍤', 'd3e6f5'),
  story(917, news('news'), 'New in Katong', 'Our third kitchen is open', '🎉', 'e6dff5'),
  story(918, news('news'), 'Greener boxes', 'Takeaway without plastic', '🥡🌱', 'dcefd0'),
  story(919, news('news-list'), 'Meet our cooks', 'The people behind the bowls', '🍳', 'fbeeb8'),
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
