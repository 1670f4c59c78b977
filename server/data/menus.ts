/*
 * Fills a MenuBuilder for each kind of demo store and returns it. Ids come from one counter that
 * starts at storeId times 10,000, so the order of the calls and of the dishes settles them: a dish
 * inserted early shifts the ids after it. The long menu with choices takes the plain long one and
 * alters its items in place.
 */
import { MenuBuilder, type Dish } from './menu-builder';
import type { Texts } from './texts';

/** The small menu of the store with opening hours: lunch only until three o'clock. */
export function orchardMenu(storeId: number): MenuBuilder {
  const menu = new MenuBuilder(storeId);
  // Made first because the Harvest Salad below refers to it, and an item keeps only the ids of its
  // choices. With a storeId of 7 this group gets 70001, its options 70002 to 70004, and the group
  // of the next category 70005.
  const dressing = menu.group(
    ['Dressing', '沙律醬', 'ドレッシング'],
    [
      { name: ['Sesame', '芝麻', '胡麻'] },
      { name: ['Yuzu', '柚子', 'ゆず'] },
      { name: ['Olive oil', '橄欖油', 'オリーブオイル'] },
    ],
  );
  const lunch: Dish[] = [
    {
      name: ['Roast Chicken Plate', '烤雞餐盤', 'ローストチキンプレート'],
      about: ['Half a chicken, greens and gravy', '半隻烤雞、時蔬與肉汁', '半羽のチキン、青菜、グレイビー'],
      emoji: '🍗🥦',
      price: 14.9,
    },
    {
      name: ['Steak Frites', '牛扒配薯條', 'ステークフリット'],
      about: [
        'Bavette, fries and herb butter',
        '腹肉牛扒、薯條與香草牛油',
        'バヴェット、フリット、ハーブバター',
      ],
      emoji: '🥩🍟',
      price: 22.5,
    },
  ];
  // Each dish is copied to receive its period code, so the objects in `lunch` stay without one.
  // Dishes of the other categories carry no periods.
  menu.category(
    ['Lunch Plates', '午市餐盤', 'ランチプレート'],
    lunch.map((dish) => ({ ...dish, periods: ['L'] })),
  );
  menu.category(
    ['Salads & Soups', '沙律與湯', 'サラダとスープ'],
    [
      {
        name: ['Harvest Salad', '豐收沙律', 'ハーベストサラダ'],
        about: [
          'Roast pumpkin, seeds and goat’s cheese',
          '烤南瓜、果仁與羊奶芝士',
          'かぼちゃ、シード、山羊チーズ',
        ],
        emoji: '🥗',
        price: 12.5,
        choices: [dressing],
      },
      {
        name: ['Avocado Tartine', '牛油果開面三文治', 'アボカドタルティーヌ'],
        about: ['On toasted rye, with a soft egg', '烤黑麥包配溏心蛋', 'ライ麦トーストに半熟卵'],
        emoji: '🥑🍞',
        price: 11.8,
      },
      {
        name: ['Sweetcorn Chowder', '粟米周打湯', 'コーンチャウダー'],
        about: ['Thick, golden and smoky', '濃稠金黃，帶煙燻香', 'とろり黄金色、燻製の香り'],
        emoji: '🥣🌽',
        price: 8.4,
      },
    ],
  );
  menu.category(
    ['Sweet Things', '甜點', '甘いもの'],
    [
      { name: ['Apple Pie', '蘋果批', 'アップルパイ'], emoji: '🥧🍎', price: 6.9 },
      { name: ['Vanilla Gelato', '雲呢拿意式雪糕', 'バニラジェラート'], emoji: '🍨', price: 5.5 },
    ],
  );
  return menu;
}

/** A stall of the food court: one category of signature dishes and one of drinks. */
export function stallMenu(storeId: number, name: Texts, dishes: Dish[]): MenuBuilder {
  const menu = new MenuBuilder(storeId);
  menu.category(name, dishes);
  menu.category(
    ['Drinks', '飲品', 'ドリンク'],
    [
      { name: ['Barley Water', '薏米水', '麦茶'], emoji: '🥛', price: 2 },
      { name: ['Iced Lemon Tea', '凍檸茶', 'アイスレモンティー'], emoji: '🥤🍋', price: 2.5 },
    ],
  );
  return menu;
}

const COURSES = ['Rice', 'Noodles', 'Curry', 'Dumplings', 'Salads', 'Soups', 'Grill', 'Desserts'];
const KITCHENS = ['Peranakan', 'Kyoto', 'Sichuan', 'Levantine', 'Oaxacan'];
const STYLES = ['Grilled', 'Steamed', 'Crispy', 'Smoked', 'Slow-cooked'];
const FOODS = [
  ['Aubergine', '🍆'],
  ['Salmon', '🍣'],
  ['Prawn', '🍤'],
  ['Chicken', '🍗'],
  ['Mushroom', '🍄'],
] as const;

/** Forty categories with 25 items each, to see how the pages bear a long menu. */
export function longMenu(storeId: number): MenuBuilder {
  // Each category uses 27 ids (its group, 25 items and itself), so all forty take 1,080 of the
  // 10,000 between neighbouring storeIds. Prices run from 6 to 6 + 4 * 1.5 + 4 = 16.
  const menu = new MenuBuilder(storeId);
  for (const kitchen of KITCHENS)
    for (const course of COURSES)
      menu.category(
        `${kitchen} ${course}`,
        STYLES.flatMap((style, row) =>
          FOODS.map(([food, emoji], column) => ({
            name: `${style} ${food}`,
            about: `${kitchen} style, from our ${course.toLowerCase()} kitchen`,
            emoji,
            price: 6 + row * 1.5 + column,
          })),
        ),
      );
  return menu;
}

/** The long menu with a name for each item; every fifth has modifiers, and every tenth is a set. */
export function longChoicesMenu(storeId: number): MenuBuilder {
  const menu = longMenu(storeId);
  // Has to be listed before the groups below are added to `menu.groups`; otherwise the options
  // would be renamed and given choices too.
  const items = menu.groups.flatMap((group) => group.items.map((item) => ({ item, group })));
  // The position sets the price: 0 for the first option, then 0.5, 1 and 1.5.
  const named = (...names: string[]): Dish[] => names.map((name, at) => ({ name, price: at / 2 }));
  const heat = menu.group('How spicy?', named('Mild', 'Medium', 'Fiery'));
  const toppings = menu.group('Add toppings', named('Herbs', 'Peanuts', 'Egg'), {
    min: 0,
    max: 3,
    optional: true,
  });
  const sides = menu.group('Pick two sides', named('Pickles', 'Slaw', 'Greens', 'Fries'), { min: 2, max: 2 });
  const drink = menu.group('And to drink', named('Water', 'Tea', 'Soda'));
  items.forEach(({ item, group }, at) => {
    item.name = `${item.name} ${group.name}`;
    if (at % 5 === 0) item.mgroupIds = [heat.id, toppings.id];
    // Positions 1, 11, 21 and so on become sets, while modifiers go to 0, 5, 10 and so on, so no
    // item has both.
    if (at % 10 === 1) item.groupIds = [sides.id, drink.id];
  });
  return menu;
}
