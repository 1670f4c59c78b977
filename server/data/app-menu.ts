/*
 * Builds two small menus, one of food and one of gift cards. Each function makes its own builder
 * for the store, adds categories to it and hands the builder back. Names come in threes: English,
 * Chinese, Japanese.
 */
import { MenuBuilder } from './menu-builder';

/** The short menu of the brands with an app. */
export function appMenu(storeId: number): MenuBuilder {
  const menu = new MenuBuilder(storeId);
  menu.category(
    ['Bowls', '碗飯', 'どんぶり'],
    [
      { name: ['Curry Rice', '咖喱飯', 'カレーライス'], emoji: '🍛', price: 9.8 },
      { name: ['Miso Ramen', '味噌拉麵', '味噌ラーメン'], emoji: '🍜', price: 11.5 },
      { name: ['Garden Salad', '田園沙律', 'ガーデンサラダ'], emoji: '🥗', price: 8.2 },
    ],
  );
  menu.category(
    ['Snacks', '小食', 'おつまみ'],
    [
      { name: ['Dumplings', '餃子', '餃子'], emoji: '🥟', price: 6.4 },
      { name: ['Fried Prawns', '炸蝦', 'エビフライ'], emoji: '🍤', price: 7.9 },
      { name: ['Fries', '薯條', 'フライドポテト'], emoji: '🍟', price: 3.9 },
    ],
  );
  menu.category(
    ['Sweets', '甜品', 'デザート'],
    [
      { name: ['Strawberry Cake', '士多啤梨蛋糕', 'ショートケーキ'], emoji: '🍰', price: 5.6 },
      { name: ['Pancakes', '班戟', 'パンケーキ'], emoji: '🥞', price: 6.9 },
    ],
  );
  menu.category(
    ['Drinks', '飲品', 'ドリンク'],
    [
      { name: ['Bubble Tea', '珍珠奶茶', 'タピオカティー'], emoji: '🧋', price: 4.5 },
      { name: ['Green Tea', '綠茶', '緑茶'], emoji: '🍵', price: 2.8 },
    ],
  );
  // Numbered by position from 1, so the first category gets C1 and the fourth C4. This has to
  // follow the last category call, and moving a category changes its id.
  menu.categories.forEach((category, at) => Object.assign(category, { backendId: `C${at + 1}` }));
  return menu;
}

export function appGiftMenu(storeId: number): MenuBuilder {
  const menu = new MenuBuilder(storeId);
  // One number gives both the name and the price: 20 becomes "$20 Gift Card" at 20, so the two
  // cannot drift apart.
  menu.category(
    ['Gift Cards', '禮品卡', 'ギフトカード'],
    [20, 50].map((price) => ({
      name: [`$${price} Gift Card`, `$${price} 禮品卡`, `$${price} ギフトカード`],
      emoji: '🎁',
      price,
      rules: { type: 'coupon' },
    })),
  );
  return menu;
}
