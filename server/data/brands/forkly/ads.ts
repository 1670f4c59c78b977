import { picture } from '../../../pictures';

/** A picture above the menus, in one order mode. */
const banner = (id: number, mode: string, emoji: string, ground: string) => ({
  id,
  trigger: ['menu-banner'],
  modes: [mode],
  images: { banner: picture(emoji, ground, 'strip') },
});

export const ads = [
  banner(1, 'delivery', '🥑🍋🍛🥗🍰🍓🧋', 'fde3cf'),
  banner(2, 'dinein', '🌶️🦐🥟🍜🍤🥢🍋', 'd3e6f5'),
  banner(3, 'dinein', '🫐🥐🍩🍰🍓🧋🍪', 'f9d9d6'),
];
