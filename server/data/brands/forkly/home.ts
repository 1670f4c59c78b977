import { picture } from '../../../pictures';
import { categoryCode } from '../../menu-builder';
import { texts, type Texts } from '../../texts';

const banner = (id: number, name: Texts, emoji: string, ground: string) => ({
  id,
  trigger: ['home-banner'],
  ...texts('name', name),
  images: { banner: picture(emoji, ground, 'banner') },
});

/** The ads of the web's home pages, for a brand whose store has Marina's menu. */
export function homeAds(storeId: number) {
  let id = 800;
  const card = (
    trigger: string,
    name: string,
    subtitle: string,
    emoji: string,
    ground: string,
    item = 0,
  ) => ({
    id: ++id,
    trigger: [trigger],
    name,
    subtitle,
    images: { default: picture(emoji, ground), thumbnail: picture(emoji, ground) },
    ...(item && { promotionId: storeId * 10_000 + item, promotionType: 'Item' }),
  });
  return [
    banner(831, ['Bowls and noodles', '飯麵', 'ごはんと麺'], '🍛🍜🥟', 'fde3cf'),
    banner(832, ['Something sweet', '來點甜的', '甘いもの'], '🍰🧋🥞', 'dcefd0'),
    card('home-news', 'Noodle week', 'Seven days, seven bowls', '🍜🥢', 'd3e6f5'),
    card('home-news', 'New in Katong', 'Our third kitchen gets a new look', '🎉', 'e6dff5'),
    card('home-news', 'Greener boxes', 'Takeaway without plastic', '🥡🌱', 'dcefd0'),
    card('home-news', 'Meet our cooks', 'The people behind the bowls', '🍳', 'fbeeb8'),
    card('home-news', 'Tea from Uji', 'The new harvest is in', '🍵', 'cfeae4'),
    card('best-sellers', 'Chicken Katsu Curry', '', '🍛', 'fde3cf', 15),
    card('best-sellers', 'Katong Laksa', '', '🍜🌶️', 'fdecb2', 25),
    card('best-sellers', 'Forkly Cheeseburger', '', '🍔', 'd9efd0', 34),
    card('best-sellers', 'Pan-fried Gyoza', '', '🥟', 'd3e6f5', 70),
    card('best-sellers', 'Strawberry Shortcake', '', '🍰🍓', 'ead9f1', 86),
    card('home-promote', 'Bento of the week', 'A new box every Monday', '🍱', 'f9d9d6', 62),
    card('home-promote', 'Pizza night', 'One for the whole table', '🍕', 'fbeeb8', 64),
    card('home-promote', 'Ramen your way', 'Broth and toppings as you like', '🍜🥚', 'fde3cf', 63),
    card('home-promote', 'Tea time', 'From two to five', '🧋', 'dcefd0'),
    card('home-promote', 'Birthday treat', 'A slice of cake for members', '🎂', 'e6dff5'),
  ];
}

export function featuredCategories(storeId: number) {
  const category = (number: number, name: Texts, emoji: string, ground: string) => ({
    id: storeId * 10_000 + number,
    backendId: categoryCode(name),
    ...texts('name', name),
    images: { default: picture(emoji, ground) },
  });
  return [
    category(23, ['Rice Bowls', '飯類', 'ごはんもの'], '🍛', 'fde3cf'),
    category(32, ['Noodles & Soups', '麵與湯', '麺とスープ'], '🍜', 'fdecb2'),
    category(93, ['Desserts', '甜品', 'デザート'], '🍰', 'ead9f1'),
  ];
}
