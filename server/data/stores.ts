import { ApiError } from '../http';
import { brand, BRAND_ID, place } from './context';
import { MenuBuilder } from './menu-builder';
import { texts } from './texts';

function kitchenMenu() {
  const menu = new MenuBuilder(101);
  const spice = menu.group(
    ['Spice level', '辣度', '辛さ'],
    [{ name: ['Mild', '微辣', 'マイルド'] }, { name: ['Hot', '大辣', '激辛'] }],
  );
  menu.category(
    ['Rice & Curry', '米饭与咖喱', 'ごはんとカレー'],
    [
      {
        name: ['Chicken Katsu Curry', '日式炸鸡排咖喱饭', 'チキンカツカレー'],
        about: [
          'Crisp chicken, slow-cooked curry, warm rice',
          '香脆鸡排配慢炖咖喱',
          'サクサクのカツと煮込みカレー',
        ],
        emoji: '🍛',
        price: 12.9,
        choices: [spice],
      },
      { name: ['Salmon Onigiri', '三文鱼饭团', '鮭おにぎり'], emoji: '🍙', price: 4.5 },
    ],
  );
  menu.category(
    ['Drinks', '饮料', 'ドリンク'],
    [{ name: ['Iced Lemon Tea', '冰柠檬茶', 'アイスレモンティー'], emoji: '🧋', price: 3.2 }],
  );
  return { categories: menu.categories, groups: menu.groups };
}

const stores = new Map([
  [
    101,
    {
      id: 101,
      ...texts('name', ['Forkly Kitchen Marina', '福客里厨房滨海店', 'フォークリー・キッチン マリーナ店']),
      brandId: BRAND_ID,
      brand,
      ...place,
      modes: ['takeaway', 'dinein', 'byod', 'delivery'],
      features: [],
      location: { latitude: 1.2834, longitude: 103.8607, full: '10 Bayfront Avenue, Singapore 018956' },
      openings: { always: true },
      pos: { requireSpot: false, inputSpot: false, basePrep: 10, prepScale: 1 },
      menu: {
        ...kitchenMenu(),
        settings: { quickAlacarte: true, showFav: true, inventory: 'server' },
      },
    },
  ],
]);

export function findStore(id: unknown) {
  const store = stores.get(Number(id));
  if (!store) throw new ApiError(404, 'UNKNOWN_STORE', 'This restaurant does not exist.');
  return store;
}
