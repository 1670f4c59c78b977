/*
 * Makes the ads and the featured categories of the web's home pages for a given store. Both work
 * out ids from the store's id and a number within its menu, so the numbers here have to agree with
 * the ones the menu uses. The ads come as two banners with fixed ids, then cards for news, best
 * sellers and promotions with counted ids.
 */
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
  // The counter starts anew with each call, so the same card has the same id for every store. The
  // fifteen cards take 801 to 815 in the order they are written; a card put in between shifts the
  // ids after it, and a thirty-first would reach 831, the first banner's id.
  let id = 800;
  // Without an item the number is 0, and spreading 0 adds nothing, so the card has no promotion
  // fields. With one, the id is the store's times 10,000 plus the item: 15 in store 700 gives
  // 7000015. Numbers must stay below 10,000, or they would run into the next store's ids.
  const card = (trigger: string, name: Texts, subtitle: Texts, emoji: string, ground: string, item = 0) => ({
    id: ++id,
    trigger: [trigger],
    ...texts('name', name),
    ...texts('subtitle', subtitle),
    images: { default: picture(emoji, ground), thumbnail: picture(emoji, ground) },
    ...(item && { promotionId: storeId * 10_000 + item, promotionType: 'Item' }),
  });
  return [
    banner(831, ['Bowls and noodles', '飯麵', 'ごはんと麺'], '🍛🍜🥟', 'fde3cf'),
    banner(832, ['Something sweet', '來點甜的', '甘いもの'], '🍰🧋🥞', 'dcefd0'),
    card(
      'home-news',
      ['Noodle week', '麵食週', '麺ウィーク'],
      ['Seven days, seven bowls', '七天，七碗麵', '7日間、7種の麺'],
      '🍜🥢',
      'd3e6f5',
    ),
    card(
      'home-news',
      ['New in Katong', '加東新貌', 'カトン店が新しく'],
      ['Our third kitchen gets a new look', '第三間廚房換上新裝', '3号店を改装中です'],
      '🎉',
      'e6dff5',
    ),
    card(
      'home-news',
      ['Greener boxes', '更環保的餐盒', '環境にやさしい容器'],
      ['Takeaway without plastic', '外帶不用塑膠', 'テイクアウトもプラスチックなし'],
      '🥡🌱',
      'dcefd0',
    ),
    card(
      'home-news',
      ['Meet our cooks', '認識我們的廚師', '料理人のご紹介'],
      ['The people behind the bowls', '每一碗背後的人', '一杯を支える人たち'],
      '🍳',
      'fbeeb8',
    ),
    card(
      'home-news',
      ['Tea from Uji', '宇治茶', '宇治のお茶'],
      ['The new harvest is in', '新茶上市', '新茶が届きました'],
      '🍵',
      'cfeae4',
    ),
    card(
      'best-sellers',
      ['Chicken Katsu Curry', '日式炸雞排咖喱飯', 'チキンカツカレー'],
      '',
      '🍛',
      'fde3cf',
      15,
    ),
    card('best-sellers', ['Katong Laksa', '加東叻沙', 'カトン・ラクサ'], '', '🍜🌶️', 'fdecb2', 25),
    card(
      'best-sellers',
      ['Forkly Cheeseburger', '福客里芝士漢堡', 'フォークリー・チーズバーガー'],
      '',
      '🍔',
      'd9efd0',
      34,
    ),
    card('best-sellers', ['Pan-fried Gyoza', '香煎餃子', '焼き餃子'], '', '🥟', 'd3e6f5', 70),
    card(
      'best-sellers',
      ['Strawberry Shortcake', '士多啤梨鮮奶蛋糕', 'いちごのショートケーキ'],
      '',
      '🍰🍓',
      'ead9f1',
      86,
    ),
    card(
      'home-promote',
      ['Bento of the week', '本週便當', '今週のお弁当'],
      ['A new box every Monday', '每週一推出新款', '毎週月曜に新メニュー'],
      '🍱',
      'f9d9d6',
      62,
    ),
    card(
      'home-promote',
      ['Pizza night', '薄餅之夜', 'ピザナイト'],
      ['One for the whole table', '一個全桌分享', 'みんなで一枚'],
      '🍕',
      'fbeeb8',
      64,
    ),
    card(
      'home-promote',
      ['Ramen your way', '自選拉麵', 'お好みラーメン'],
      ['Broth and toppings as you like', '湯底配料隨心配', 'スープも具もお好みで'],
      '🍜🥚',
      'fde3cf',
      63,
    ),
    card(
      'home-promote',
      ['Tea time', '下午茶時光', 'ティータイム'],
      ['From two to five', '下午二時至五時', '14時から17時まで'],
      '🧋',
      'dcefd0',
    ),
    card(
      'home-promote',
      ['Birthday treat', '生日禮遇', 'お誕生日の特典'],
      ['A slice of cake for members', '會員可享蛋糕一件', '会員の方にケーキを一切れ'],
      '🎂',
      'e6dff5',
    ),
  ];
}

export function featuredCategories(storeId: number) {
  // The id follows the same sum as the items' ids, so Desserts in store 700 is 7000093, and a
  // number can't stand for both an item and a category without a clash. The `backendId` is worked
  // out from the name instead, so rewording a name can change it.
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
