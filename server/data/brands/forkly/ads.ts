/*
 * Makes Forkly's own list of ads, for the menus, the orders, the member home and the app. Each
 * builder knows the images and fields that one kind of place takes, and the list calls them with
 * texts, emoji and a background. Where an ad shows is decided by its triggers, narrowed by modes
 * or storeIds if it has them. Other plans, such as the club and the city chain, spread this list
 * into theirs to keep these ads beside their own.
 */
import { picture, type Shape } from '../../../pictures';
import { texts, type Texts } from '../../texts';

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
  name: Texts,
  subtitle: Texts,
  emoji: string,
  ground: string,
  shape?: Shape,
) => ({
  id,
  trigger,
  ...texts('name', name),
  ...texts('subtitle', subtitle),
  start: `2026-03-${id % 100}`,
  images: {
    default: picture(emoji, ground, shape),
    thumbnail: picture(emoji, ground, shape),
    banner: picture(emoji, ground, 'banner'),
  },
});
/**
 * A story with these triggers stands in the web's member home and in the app at once. Story 915
 * spreads the list to add a third place, which leaves the shared one unchanged for 913 and 914.
 */
const promotion = ['crm-home-promote', 'app-promote'];
/**
 * The place changes just the first trigger: news('slider') gives 'crm-home-slider' followed by the
 * two app triggers, so slider stories turn up among the app's news too.
 */
const news = (place: string) => [`crm-home-${place}`, 'app-home-news', 'app-home-news-list'];

/** A picture of the app's home. */
const appBanner = (id: number, place: string, name: string, emoji: string, ground: string) => ({
  id,
  name,
  trigger: [`app-home-${place}`],
  images: { banner: picture(emoji, ground, 'double') },
});

/**
 * A story's start day is the last two digits of its id: 911 starts on 2026-03-11 and 919 on
 * 2026-03-19. The day isn't padded, so a new story needs an id that ends in 10 to 31. Among the
 * menu banners, the takeaway one is bound to store 705, while delivery and dinein have no store
 * list; dinein has two, so that mode can show more than one. Ids have to stay distinct from those
 * that other plans add, such as 920 of the club and 701 to 703 of the city chain.
 */
export const ads = [
  appBanner(931, 'banner', 'Members eat better', '🍜🍣🥟', 'f6e7cf'),
  appBanner(932, 'banner', 'Something sweet', '🍰🧋🍩', 'f9d9d6'),
  appBanner(933, 'slider', 'Noodle week', '🥢🍜🍤', 'd3e6f5'),
  appBanner(934, 'slider', 'Tea time', '🍵🥞🧋', 'dcefd0'),
  story(
    911,
    ['crm-home-banner'],
    ['Members eat better', '會員吃得更好', '会員はもっとおいしく'],
    ['Points with every order', '每單賺取積分', 'ご注文ごとにポイント'],
    '🍜🍣🥟',
    'f6e7cf',
  ),
  story(
    912,
    ['crm-home-banner'],
    ['Something sweet', '來點甜的', '甘いもの'],
    ['Desserts all afternoon', '整個下午都有甜品', '午後はずっとデザート'],
    '🍰🧋🍩',
    'f9d9d6',
  ),
  story(
    913,
    promotion,
    ['Bento of the week', '本週便當', '今週のお弁当'],
    ['A new box every Monday', '每週一推出新款', '毎週月曜に新メニュー'],
    '🍱',
    'fde3cf',
  ),
  story(
    914,
    promotion,
    ['Tea time', '下午茶時光', 'ティータイム'],
    ['From two to five', '下午二時至五時', '14時から17時まで'],
    '🧋',
    'dcefd0',
  ),
  story(
    915,
    [...promotion, 'app-best-sellers'],
    ['Pancake mornings', '班戟早晨', 'パンケーキの朝'],
    ['Until eleven', '至上午十一時', '11時まで'],
    '🥞',
    'fbeeb8',
  ),
  story(
    916,
    news('slider'),
    ['Noodle week', '麵食週', '麺ウィーク'],
    ['Seven days, seven bowls', '七天，七碗麵', '7日間、7種の麺'],
    '🥢🍜🍤',
    'd3e6f5',
    'card',
  ),
  story(
    917,
    news('news'),
    ['New in Katong', '加東新貌', 'カトン店が新しく'],
    ['Our third kitchen is open', '第三間廚房開幕了', '3号店がオープンしました'],
    '🎉',
    'e6dff5',
    'card',
  ),
  story(
    918,
    news('news'),
    ['Greener boxes', '更環保的餐盒', '環境にやさしい容器'],
    ['Takeaway without plastic', '外帶不用塑膠', 'テイクアウトもプラスチックなし'],
    '🥡🌱',
    'dcefd0',
    'card',
  ),
  story(
    919,
    news('news-list'),
    ['Meet our cooks', '認識我們的廚師', '料理人のご紹介'],
    ['The people behind the bowls', '每一碗背後的人', '一杯を支える人たち'],
    '🍳',
    'fbeeb8',
    'card',
  ),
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
