import { marinaMenu } from './marina-menu';
import { MenuBuilder, type Dish, type ItemGroup } from './menu-builder';
import { texts } from './texts';

const OPTIONAL = { min: 0, optional: true };

/** The flagship's menu after a category with every kind of choice. */
export function choicesMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  const category = menu.category(
    ['Your Way', '隨心配', 'お好みで'],
    [burger(menu), cake(menu), ...sets(menu)],
  );
  const morning = menu.category(['All Day Breakfast', '全日早餐', '終日モーニング'], breakfast(menu));
  menu.categories.splice(-2);
  menu.categories.unshift(category, morning);
  return menu;
}

/** Four in all by weight: a large dish counts twice. */
export function weighedMenu(storeId: number): MenuBuilder {
  const menu = choicesMenu(storeId);
  const ofSets = new Set(menu.groups.flatMap(({ items }) => items.flatMap(({ groupIds }) => groupIds)));
  for (const group of menu.groups.filter(({ id }) => ofSets.has(id))) {
    const isMixed = group.items.some(({ weighting }) => weighting);
    group.minItemWeighting = isMixed ? 4 : group.min;
    group.maxItemWeighting = group.max;
    for (const item of group.items) item.weighting ??= 1;
  }
  return menu;
}

/** Burgers go by two to four. */
export function limitedMenu(storeId: number): MenuBuilder {
  const menu = choicesMenu(storeId);
  const listed = new Set(menu.categories.flatMap(({ groupIds }) => groupIds));
  for (const item of menu.groups.flatMap(({ id, items }) => (listed.has(id) ? items : [])))
    Object.assign(item, item.name === 'Your Way Burger' ? { min: 2, max: 4 } : { min: 1 });
  return menu;
}

export function giftMenu(storeId: number): MenuBuilder {
  const menu = new MenuBuilder(storeId);
  const voucher = (price: number, emoji: string, stock?: number): Dish => ({
    name: [`$${price} Gift Voucher`, `$${price} 禮券`, `$${price} ギフト券`],
    about: [
      'Sent by e-mail, good at every Forkly',
      '以電郵發送，各分店通用',
      'メールでお届け、全店で使えます',
    ],
    ...{ emoji, price, stock },
    rules: { type: 'coupon' },
  });
  menu.category(['Gift Vouchers', '禮券', 'ギフト券'], [voucher(20, '🎁'), voucher(50, '🎁✨', 2)]);
  return menu;
}

function burger(menu: MenuBuilder): Dish {
  const onion = menu.group(
    ['Onion', '洋蔥', '玉ねぎ'],
    [
      { name: ['Onion', '洋蔥', '玉ねぎ'], price: 0.5, rules: { baseQty: 1, min: 0, max: 3 } },
      { name: ['No onion', '走洋蔥', '玉ねぎ抜き'] },
    ],
    { ...OPTIONAL, max: 3 },
  );
  const [included, absent] = onion.items;
  if (included) included.absentId = absent?.id;
  const sauces = menu.group(
    ['Sauces', '醬汁', 'ソース'],
    [
      { name: ['Ketchup', '番茄醬', 'ケチャップ'], rules: { min: 0 } },
      { name: ['Smoky barbecue', '煙燻燒烤醬', 'スモーキーBBQ'], price: 0.4, rules: { min: 0 } },
      { name: ['Truffle mayo', '松露蛋黃醬', 'トリュフマヨ'], price: 0.9, rules: { min: 0 } },
    ],
    { ...OPTIONAL, max: 4, repeat: true, choiceLimit: 2 },
  );
  const bun = menu.group(
    ['Bun', '麵包', 'バンズ'],
    [
      { name: ['Brioche', '布里歐', 'ブリオッシュ'] },
      { name: ['Sesame', '芝麻', '胡麻'] },
      { name: ['Lettuce wrap', '生菜包', 'レタス包み'], price: 1 },
    ],
  );
  const [cheese, onTop] = [{ mgroup: 'Cheese' }, { mgroup: 'On top' }];
  const extras = menu.group(
    ['Extras', '加配', '追加'],
    [
      { name: ['Cheddar', '車打芝士', 'チェダー'], price: 1.2, rules: cheese },
      { name: ['Blue cheese', '藍芝士', 'ブルーチーズ'], price: 1.8, rules: cheese },
      { name: ['Bacon', '煙肉', 'ベーコン'], price: 2, rules: onTop },
      { name: ['Fried egg', '煎蛋', '目玉焼き'], price: 1.5, stock: 0, rules: onTop },
      {
        name: ['Summer pineapple', '夏日菠蘿', '夏のパイナップル'],
        price: 1,
        rules: { ...onTop, end: Date.UTC(2020, 8, 1) },
      },
    ],
    { ...OPTIONAL, max: 3 },
  );
  return {
    name: ['Your Way Burger', '隨心漢堡', 'お好みバーガー'],
    about: [
      'Two smashed patties; the rest is up to you',
      '兩塊香煎牛肉餅，其餘由您決定',
      'パティ二枚、あとはお好みで',
    ],
    emoji: '🍔🧅',
    price: 12,
    tags: ['Bestseller'],
    choices: [onion, sauces, bun, extras],
    rules: {
      nutrients: [
        { ...texts('name', ['Energy', '熱量', 'エネルギー']), value: 720, unit: 'kcal' },
        { ...texts('name', ['Protein', '蛋白質', 'たんぱく質']), value: 38, unit: 'g' },
        { ...texts('name', ['Fat', '脂肪', '脂質']), value: 41, unit: 'g' },
        { ...texts('name', ['Sodium', '鈉', 'ナトリウム']), value: 980, unit: 'mg' },
      ],
      allergy: ['gluten', 'milk'],
    },
  };
}

/** A milk that another one replaces, and a plate of which there is only one kind. */
function breakfast(menu: MenuBuilder): Dish[] {
  const milk = menu.group(
    ['Milk', '奶類', 'ミルク'],
    [
      { name: ['Full cream', '全脂奶', '全乳'], rules: { baseQty: 1, min: 0, max: 1 } },
      { name: ['Oat', '燕麥奶', 'オーツ'], price: 2 },
    ],
  );
  const plate = menu.group(
    ['On the plate', '拼盤', 'プレート'],
    [
      { name: ['Egg', '雞蛋', '卵'], emoji: '🍳', rules: { max: 2 } },
      { name: ['Toast', '多士', 'トースト'], emoji: '🍞', rules: { max: 2 } },
    ],
    { min: 4, max: 4, repeat: true },
  );
  return [
    {
      name: ['Flat White', '澳白咖啡', 'フラットホワイト'],
      about: ['Two shots and silky milk', '雙份濃縮咖啡配幼滑奶泡', 'ダブルショットとなめらかなミルク'],
      emoji: '☕',
      price: 5,
      choices: [milk],
    },
    {
      name: ['Eggs and Toast', '雞蛋多士', 'エッグ＆トースト'],
      about: ['Two of each, with butter', '各兩件，配牛油', '二つずつ、バター添え'],
      emoji: '🍳🍞',
      price: 8,
      courses: [plate],
    },
  ];
}

function cake(menu: MenuBuilder): Dish {
  const flavour = menu.group(
    ['Flavour', '口味', 'フレーバー'],
    [
      { name: ['Chocolate', '朱古力', 'チョコレート'], emoji: '🍫' },
      { name: ['Strawberry', '士多啤梨', 'いちご'], emoji: '🍓', price: 3 },
    ],
  );
  const plaque = menu.group(
    ['Say it on the cake', '蛋糕上的祝福', 'メッセージ'],
    [
      {
        name: ['Message plaque', '祝福牌', 'メッセージプレート'],
        emoji: '💌',
        price: 2,
        rules: { messageLimit: 2, messageMaxLength: 20 },
      },
    ],
    OPTIONAL,
  );
  return {
    name: ['Celebration Cake', '慶祝蛋糕', 'お祝いケーキ'],
    about: [
      'Eight slices, with your words on top',
      '八件份量，寫上您的祝福',
      '8ピース、お好きな言葉を添えて',
    ],
    emoji: '🎂',
    price: 38,
    courses: [flavour, plaque],
  };
}

function sets(menu: MenuBuilder): Dish[] {
  const doneness = menu.group(
    ['How well done?', '生熟程度', '焼き加減'],
    [{ name: ['Medium rare', '三成熟', 'ミディアムレア'] }, { name: ['Well done', '全熟', 'ウェルダン'] }],
  );
  const large = { weighting: 2 };
  const dishes = menu.group(
    ['Dishes', '菜式', 'おかず'],
    [
      { name: ['Stir-fried greens', '清炒時蔬', '青菜炒め'], emoji: '🥬' },
      { name: ['Soy eggs', '滷蛋', '煮卵'], emoji: '🥚' },
      { name: ['Chilli prawns', '辣椒蝦', '海老チリ'], emoji: '🦐', price: 4, rules: { ...large, max: 2 } },
      {
        name: ['Roast duck (quarter)', '燒鴨（例牌）', 'ローストダック（1/4羽）'],
        emoji: '🦆',
        price: 3,
        variations: [
          { name: ['Roast duck (half)', '燒鴨（半隻）', 'ローストダック（半羽）'], price: 9, rules: large },
        ],
      },
      {
        name: ['Pepper steak', '黑椒牛扒', 'ペッパーステーキ'],
        emoji: '🥩',
        price: 6,
        choices: [doneness],
        rules: large,
      },
    ],
    { min: 2, max: 4, repeat: true },
  );
  const rice = (choices: ItemGroup[] = []) =>
    menu.group(
      ['Rice', '米飯', 'ごはん'],
      [{ name: ['Jasmine rice', '茉莉香米', 'ジャスミンライス'], emoji: '🍚', choices }],
    );
  const [hot, cold] = [{ group: 'hot-drink' }, { group: 'cold-drink' }];
  const drinks = menu.group(
    ['Drink', '飲品', 'ドリンク'],
    [
      { name: ['Jasmine tea', '茉莉花茶', 'ジャスミン茶'], emoji: '🍵', rules: hot },
      { name: ['Black coffee', '黑咖啡', 'ブラックコーヒー'], emoji: '☕', rules: hot },
      { name: ['Warm soy milk', '熱豆漿', 'ホット豆乳'], emoji: '🥛', rules: hot },
      { name: ['Lime juice', '青檸汁', 'ライムジュース'], emoji: '🍹', price: 1, rules: cold },
      { name: ['Bubble tea', '珍珠奶茶', 'タピオカティー'], emoji: '🧋', price: 2, rules: cold },
      { name: ['Apple juice', '蘋果汁', 'りんごジュース'], emoji: '🧃', price: 1, rules: cold },
    ],
  );
  drinks.defaultId = drinks.items[0]?.id;
  const dessert = menu.group(
    ['Dessert', '甜品', 'デザート'],
    [
      { name: ['Mango pudding', '芒果布甸', 'マンゴープリン'], emoji: '🍮', price: 3.5 },
      { name: ['Coconut ice cream', '椰子雪糕', 'ココナッツアイス'], emoji: '🍨', price: 3 },
    ],
    OPTIONAL,
  );
  const broth = menu.group(
    ['Broth', '湯底', 'スープ'],
    [
      { name: ['Chicken broth', '雞湯', '鶏スープ'] },
      { name: ['Tomato broth', '番茄湯', 'トマトスープ'] },
      { name: ['Mala broth', '麻辣湯', '麻辣スープ'], price: 2 },
    ],
  );
  const portion = menu.group(
    ['Portion', '份量', '量'],
    [{ name: ['Small bowl', '細碗', '小盛り'] }, { name: ['Large bowl', '大碗', '大盛り'], price: 1 }],
  );
  const hotpot: Omit<Dish, 'name'> = {
    emoji: '🍲🌶️',
    setLayout: 'multi-steps',
    choices: [broth],
    courses: [dishes, rice([portion]), drinks, dessert],
  };
  return [
    {
      name: ['Family Feast', '家庭盛宴', 'ファミリーフィースト'],
      about: [
        'Two to four dishes, rice and a drink',
        '兩至四款菜式，配米飯與飲品',
        'おかず2〜4品にごはんとドリンク',
      ],
      emoji: '🥘🥢',
      price: 42,
      courses: [dishes, rice(), drinks, dessert],
    },
    {
      ...hotpot,
      title: ['Hotpot', '火鍋', '火鍋'],
      name: ['Hotpot for two', '二人火鍋', '火鍋（2人前）'],
      about: [
        'Your broth and your dishes, step by step',
        '湯底與菜式，逐步搭配',
        'スープと具材を順番に選んで',
      ],
      price: 36,
      variations: [{ ...hotpot, name: ['Hotpot for four', '四人火鍋', '火鍋（4人前）'], price: 64 }],
    },
  ];
}
