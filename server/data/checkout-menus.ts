import { snackSet } from './benefits-menu';
import { marinaMenu } from './marina-menu';
import type { MenuBuilder } from './menu-builder';

/** Marina's menu, and a few things that the cart suggests. */
export function suggestingMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  menu.recommend([
    { name: ['Miso Soup', '味噌湯', '味噌汁'], emoji: '🥣', price: 2.5 },
    { name: ['Salted Edamame', '鹽味枝豆', '塩ゆで枝豆'], emoji: '🫛', price: 3.8 },
    { name: ['Three Dango', '三色糰子', '三色だんご'], emoji: '🍡', price: 4.2 },
    { name: ['Barley Tea', '麥茶', '麦茶'], emoji: '🍵', price: 2 },
  ]);
  return menu;
}

/** A set is among the suggestions. */
export function suggestingSetMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  menu.recommend([
    snackSet(menu, ['Snack Set', '小食套餐', 'スナックセット'], 6),
    { name: ['Miso Soup', '味噌湯', '味噌汁'], emoji: '🥣', price: 2.5 },
    { name: ['Barley Tea', '麥茶', '麦茶'], emoji: '🍵', price: 2 },
  ]);
  return menu;
}

/** Marina's menu with sauces to tick and bags to count. */
export function accessoriesMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  menu.accessory(
    ['Sauces', '醬料', 'ソース'],
    [
      { name: ['Chilli Sauce', '辣椒醬', 'チリソース'], price: 0.5 },
      { name: ['Garlic Mayo', '蒜香蛋黃醬', 'ガーリックマヨ'], price: 0.5 },
      { name: ['Truffle Dip', '松露蘸醬', 'トリュフディップ'], price: 0.5, stock: 0 },
    ],
    { min: 0, max: 1 },
  );
  const sauces = menu.groups.at(-1);
  if (sauces) sauces.defaultId = sauces.items[0]?.id;
  menu.accessory(
    ['Bags', '購物袋', 'お持ち帰り袋'],
    [
      { name: ['Paper Bag', '紙袋', '紙袋'], price: 0.2 },
      { name: ['Cooler Bag', '保冷袋', '保冷バッグ'], price: 1.5, stock: 2 },
    ],
    { min: 0, max: 3 },
  );
  return menu;
}
