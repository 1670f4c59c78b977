/*
 * Extends Marina's menu with extras that a code or a sum unlocks. Each menu function takes a
 * builder, adds unlocks to it and returns that same builder. The functions stack: the unlock menu
 * starts from the gift menu, which starts from Marina's, so the code GIFT is on both. Groups and
 * unlockable categories are made on the builder first, and their results are then passed on to a
 * dish or an unlock.
 */
import { marinaMenu } from './marina-menu';
import type { Dish, MenuBuilder } from './menu-builder';

/** Marina's menu with what two codes and two sums unlock. */
export function benefitsMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  // The unlock offers a category to choose from instead of one fixed dish. Apple Pie alone carries
  // a price, 1, although the title speaks of a free dessert.
  menu.unlock(
    ['A free dessert', '免費甜品', 'デザート無料'],
    { code: 'DESSERT', type: 'couponSet' },
    {
      categories: [
        menu.unlockable(
          ['Your dessert', '自選甜品', 'デザートを選ぶ'],
          [
            { name: ['Vanilla Soft Serve', '雲呢拿軟雪糕', 'バニラソフト'], emoji: '🍦' },
            { name: ['Chocolate Cookie', '朱古力曲奇', 'チョコクッキー'], emoji: '🍪' },
            { name: ['Apple Pie', '蘋果批', 'アップルパイ'], emoji: '🥧', price: 1 },
          ],
          { min: 1 },
        ),
      ],
    },
  );
  menu.unlock(
    ['A free tea', '免費茶飲', 'お茶無料'],
    { code: 'TEA' },
    { dish: { name: ['Jasmine Tea', '茉莉花茶', 'ジャスミン茶'], emoji: '🍵' } },
  );
  // Sums are in whole dollars, like the prices: 30 here is the $30 of the title, which repeats it
  // in three languages and has to change with it.
  menu.unlock(
    ['A free side from $30', '滿 $30 送小食', '$30以上で小皿無料'],
    { amount: 30 },
    { dish: { name: ['Pickled Cucumber', '醃青瓜', 'きゅうりの浅漬け'], emoji: '🥒' } },
  );
  // A separate unlock with its own sum: an order of $55 reaches both 30 and 50, one of $35 only
  // the first.
  menu.unlock(
    ['A treat from $50', '滿 $50 送驚喜', '$50以上でおまけ'],
    { amount: 50 },
    {
      categories: [
        menu.unlockable(
          ['Your treat', '自選驚喜', 'おまけを選ぶ'],
          [
            { name: ['Fortune Cookie', '幸運曲奇', 'フォーチュンクッキー'], emoji: '🥠' },
            { name: ['Rice Cracker', '米餅', 'せんべい'], emoji: '🍘' },
          ],
        ),
      ],
    },
  );
  return menu;
}

/** A set of two courses; each store needs its own. */
export function snackSet(menu: MenuBuilder, name: Dish['name'], price = 0): Dish {
  // The groups are made on the builder that is passed in, so the dish belongs on that same menu.
  // Every call makes both groups anew, even for a second set on one menu.
  return {
    name,
    price,
    about: ['A bun and a side of your choice', '自選包點及配菜', 'お好きなバオとサイド'],
    emoji: '🍱',
    courses: [
      menu.group(
        ['Your bun', '自選包點', 'バオを選ぶ'],
        [
          { name: ['Chicken Bao', '雞肉包', 'チキンバオ'], emoji: '🥟' },
          { name: ['Mushroom Bao', '蘑菇包', 'きのこバオ'], emoji: '🍄' },
        ],
      ),
      menu.group(
        ['Your side', '自選配菜', 'サイドを選ぶ'],
        [
          { name: ['Buttered Corn', '牛油粟米', 'バターコーン'], emoji: '🌽' },
          { name: ['Sweet Potato', '烤番薯', '焼きいも'], emoji: '🍠', price: 1 },
        ],
      ),
    ],
  };
}

/** Marina's menu; the code GIFT brings a drink and a set. */
export function giftMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  const drink: Dish = { name: ['Iced Lime Tea', '凍青檸茶', 'アイスライムティー'], emoji: '🧋' };
  menu.unlock(['A free drink', '免費飲品', 'ドリンク無料'], { code: 'GIFT' }, { dish: drink });
  // The second unlock under the code GIFT. The price is left out and falls back to 0, yet Sweet
  // Potato within the set still has its own price of 1.
  const set = snackSet(menu, ['Gift Set', '禮品套餐', 'ギフトセット']);
  menu.unlock(['A free set', '免費套餐', 'セット無料'], { code: 'GIFT' }, { dish: set });
  return menu;
}

/** And the code UNLOCK opens two categories. */
export function unlockMenu(storeId: number): MenuBuilder {
  const menu = giftMenu(storeId);
  // Mixes the cases a choice can meet: a dish without a price, one at 1.5, a whole set at 3 with
  // courses of its own, and one with a stock of 0.
  const snacks = menu.unlockable(
    ['Snacks', '小食', 'スナック'],
    [
      {
        name: ['Curry Puff', '咖喱角', 'カレーパフ'],
        about: ['Flaky, with potato and egg', '酥皮包薯仔雞蛋', 'じゃがいもと卵のパイ'],
        emoji: '🥟',
        tags: ['Spicy'],
      },
      { name: ['Fish Balls', '魚蛋', 'フィッシュボール'], emoji: '🍢', price: 1.5 },
      snackSet(menu, ['Snack Set', '小食套餐', 'スナックセット'], 3),
      { name: ['Egg Tart', '蛋撻', 'エッグタルト'], emoji: '🥧', stock: 0 },
    ],
    { min: 1 },
  );
  const fruit = menu.unlockable(
    ['Fruit', '水果', 'フルーツ'],
    [
      { name: ['Watermelon Slice', '西瓜', 'スイカ'], emoji: '🍉' },
      { name: ['Pineapple Stick', '菠蘿', 'パイナップル'], emoji: '🍍', price: 0.5 },
    ],
    { max: 1 },
  );
  // One code opens both categories. The max of 2 is set on the unlock itself, beside the min of 1
  // on the snacks and the max of 1 on the fruit.
  menu.unlock(
    ['Snacks and fruit', '小食及水果', 'スナックとフルーツ'],
    { code: 'UNLOCK' },
    { categories: [snacks, fruit], max: 2 },
  );
  return menu;
}
