import { ApiError } from '../http';
import { picture } from '../pictures';
import { brand, BRAND_ID, place } from './context';
import { marinaMenu } from './marina-menu';
import type { Item, MenuBuilder } from './menu-builder';
import { longMenu, orchardMenu, stallMenu } from './menus';
import { weeklyHours, type Openings } from './opening-hours';
import { texts, type Texts } from './texts';

export const COURT_ID = 50;
const HOUR = 60 * 60 * 1000;
const MINUTE = 60 * 1000;

interface Period {
  code: string;
  name: string;
  startTime: string;
  endTime: string;
  /** The same times as milliseconds since midnight. */
  start: number;
  end: number;
  openings?: Openings;
}

/** The three parts of the day. The last one also covers the odd minute between two others: these stores never close. */
const ALL_DAY: Period[] = [
  period('B', ['Breakfast', '早餐', '朝食'], 6, 11),
  period('L', ['Lunch', '午市', 'ランチ'], 11, 17),
  {
    ...period('D', ['Dinner & late night', '晚市及宵夜', 'ディナーと夜食'], 17, 6),
    openings: { always: true },
  },
];

function period(code: string, name: Texts, from: number, to: number): Period {
  const pad = (hours: number) => String(hours).padStart(2, '0');
  return {
    code,
    ...texts('name', name),
    startTime: `${pad(from)}:00`,
    endTime: `${pad(to - 1)}:59`,
    start: from * HOUR,
    end: to * HOUR - MINUTE,
  };
}

/** Everybody pays the special prices, members their own. */
const priceRules = [
  {
    id: 1,
    name: 'Specials',
    level: 2,
    displayPriceLevel: 1,
    displayPriceType: 'strikethrough',
    ...texts('displayPriceName', ['Special', '特價', '特別価格']),
  },
  {
    id: 2,
    name: 'Members',
    level: 3,
    priority: 1,
    users: ['member'],
    displayPriceLevel: 1,
    displayPriceType: 'strikethrough',
    ...texts('displayPriceName', ['Members', '會員價', '会員価格']),
  },
];

/** Tags on items, and the answers that tell variations apart. */
const badges = [
  { id: 1, tag: 'Bestseller', bgColor: '#b45309', name: ['Bestseller', '人氣', '人気'] },
  { id: 2, tag: 'Spicy', bgColor: '#b91c1c', name: ['Spicy', '辣', '辛口'] },
  { id: 3, tag: 'Vegetarian', bgColor: '#15803d', name: ['Vegetarian', '素食', 'ベジタリアン'] },
  { id: 4, tag: 'Hot', type: 'variation-filter', name: ['Hot', '熱', 'ホット'] },
  { id: 5, tag: 'Iced', type: 'variation-filter', name: ['Iced', '凍', 'アイス'] },
  { id: 6, tag: 'Regular', type: 'variation-filter', name: ['Regular', '中杯', 'レギュラー'] },
  { id: 7, tag: 'Large', type: 'variation-filter', name: ['Large', '大杯', 'ラージ'] },
].map(({ name, ...badge }) => ({
  ...badge,
  ...texts('name', name as unknown as Texts),
  published: true,
}));

interface StorePlan {
  id: number;
  name: Texts;
  menu: (storeId: number) => MenuBuilder;
  emoji: string;
  address: string;
  at: [latitude: number, longitude: number];
  phone?: string;
  modes?: string[];
  openings?: Openings;
  periods?: Period[];
  /** Settings beside the menu, such as the days for which orders are taken ahead. */
  config?: Record<string, unknown>;
  deliveryCharge?: number;
  features?: string[];
  /** Why the store is closed until further notice. */
  closedMessage?: Texts;
}

function store(plan: StorePlan) {
  const { id, emoji, address, at, openings = { always: true }, periods = ALL_DAY, closedMessage } = plan;
  const { categories, groups } = plan.menu(id);
  return {
    id,
    ...texts('name', plan.name),
    brandId: BRAND_ID,
    brand,
    ...place,
    modes: plan.modes ?? ['takeaway', 'dinein'],
    features: plan.features ?? [],
    phone: plan.phone ?? '+65 6555 0100',
    location: { id, name: address.split(',')[0], latitude: at[0], longitude: at[1], full: address },
    images: { default: picture(emoji, 'f7e1d3', 'wide'), logo: picture([...emoji][0] ?? '', 'f7e1d3') },
    openings,
    periods,
    pos: {
      requireSpot: false,
      inputSpot: true,
      basePrep: 10,
      prepScale: 1,
      pickupDelay: 15,
      deliveryDelay: 35,
    },
    menu: {
      categories,
      groups,
      periods,
      badges,
      priceRules,
      // Prices include the goods and services tax.
      taxRules: [{ name: 'GST', priority: 1, itemType: 'all', rate1: 0.09, alias1: 'GST', inclusive: true }],
      deliveryCharge: plan.deliveryCharge ?? 0,
      settings: { quickAlacarte: true, showFav: true, inventory: 'server' },
      config: plan.config ?? {},
    },
    closed: !!closedMessage,
    ...(closedMessage && texts('closedMessage', closedMessage)),
  };
}

export type Store = ReturnType<typeof store>;

const plans: StorePlan[] = [
  {
    id: 101,
    name: ['Forkly Kitchen Marina', '福客里廚房濱海店', 'フォークリー・キッチン マリーナ店'],
    menu: marinaMenu,
    emoji: '🍛🍜🥗🍰',
    address: '10 Bayfront Avenue, Singapore 018956',
    at: [1.2834, 103.8607],
    modes: ['takeaway', 'dinein', 'byod', 'delivery'],
    deliveryCharge: 4,
  },
  {
    id: 102,
    name: ['Forkly Kitchen Orchard', '福客里廚房烏節店', 'フォークリー・キッチン オーチャード店'],
    menu: orchardMenu,
    emoji: '🥗🥩🥧',
    address: '290 Orchard Road, Singapore 238859',
    at: [1.3036, 103.8354],
    modes: ['takeaway'],
    openings: weeklyHours('11:00', '21:00', 1, {
      weekday: 101,
      startTime: '12:00',
      endTime: '18:00',
      type: 'open',
    }),
    periods: [
      period('L', ['Lunch', '午市', 'ランチ'], 11, 15),
      period('D', ['Afternoon & dinner', '下午及晚市', '午後とディナー'], 15, 21),
    ],
    config: { advanceTakeawayDays: 5 },
    features: ['takeaway-advance-order'],
  },
  {
    id: 103,
    name: ['Forkly Kitchen Katong', '福客里廚房加東店', 'フォークリー・キッチン カトン店'],
    menu: orchardMenu,
    emoji: '🥘🍚',
    address: '112 East Coast Road, Singapore 428802',
    at: [1.3052, 103.9051],
    closedMessage: [
      'We are giving our kitchen a new look and open again soon. See you at Marina until then!',
      '廚房翻新中，很快重開。這段時間歡迎光臨濱海店！',
      'ただいま改装中です。再開までマリーナ店でお待ちしています！',
    ],
  },
  {
    id: 201,
    name: ['Uncle Lim’s Satay', '林叔沙嗲', 'リムおじさんのサテ'],
    menu: (id) =>
      stallMenu(
        id,
        ['From the Charcoal Grill', '炭火燒烤', '炭火焼き'],
        [
          { name: ['Chicken Satay', '雞肉沙嗲', 'チキンサテ'], emoji: '🍢🥜', price: 7.5 },
          { name: ['Grilled Prawns', '烤大蝦', '海老の炭火焼き'], emoji: '🦐🍋', price: 12 },
          { name: ['Ketupat', '馬來粽', 'クトゥパット'], emoji: '🍚', price: 1.5 },
        ],
      ),
    emoji: '🍢🦐',
    address: 'Lau Pa Sat, 18 Raffles Quay, Singapore 048582',
    at: [1.2807, 103.8504],
  },
  {
    id: 202,
    name: ['Dough & Steam', '麵點蒸坊', 'ドウ＆スチーム'],
    menu: (id) =>
      stallMenu(
        id,
        ['Fresh from the Steamer', '新鮮出籠', '蒸したて'],
        [
          { name: ['Soup Dumplings', '小籠包', '小籠包'], emoji: '🥟', price: 8.8 },
          { name: ['Scallion Pancake', '蔥油餅', '葱油餅'], emoji: '🫓', price: 4.5 },
          { name: ['Sesame Noodles', '麻醬麵', '胡麻だれ麺'], emoji: '🍜', price: 6.8 },
        ],
      ),
    emoji: '🥟🫓',
    address: 'Lau Pa Sat, 18 Raffles Quay, Singapore 048582',
    at: [1.2807, 103.8504],
  },
  {
    id: 203,
    name: ['Sweet Corner', '甜角落', 'スイートコーナー'],
    menu: (id) =>
      stallMenu(
        id,
        ['Cool & Sweet', '冰涼甜品', 'ひんやりスイーツ'],
        [
          { name: ['Ice Kachang', '紅豆冰', 'アイスカチャン'], emoji: '🍧🌽', price: 4.5 },
          { name: ['Pandan Waffle', '班蘭窩夫', 'パンダンワッフル'], emoji: '🧇', price: 3.8 },
          { name: ['Durian Puff', '榴槤泡芙', 'ドリアンシュー'], emoji: '🧁', price: 5 },
        ],
      ),
    emoji: '🍧🧇',
    address: 'Lau Pa Sat, 18 Raffles Quay, Singapore 048582',
    at: [1.2807, 103.8504],
  },
  {
    id: 900,
    name: 'Forkly Test Kitchen',
    menu: longMenu,
    emoji: '🍆🍣🍤🍗🍄',
    address: '1 Fusionopolis Way, Singapore 138632',
    at: [1.2995, 103.7877],
  },
];

/** Built on first use: the long menu alone takes its time. */
const stores = new Map<number, Store>();

export function findStore(id: unknown): Store {
  const plan = plans.find((candidate) => candidate.id === Number(id));
  if (!plan) throw new ApiError(404, 'UNKNOWN_STORE', 'This restaurant does not exist.');
  const store_ = stores.get(plan.id) ?? store(plan);
  stores.set(plan.id, store_);
  return store_;
}

/** All stores without their menus. */
export function listStores() {
  return plans.map((plan) => withoutMenu(findStore(plan.id)));
}

export function withoutMenu({ menu: _menu, ...rest }: Store) {
  return rest;
}

export function findCourt(id: unknown) {
  if (Number(id) !== COURT_ID) throw new ApiError(404, 'UNKNOWN_COURT', 'This food court does not exist.');
  return {
    id: COURT_ID,
    groupId: brand.groupId,
    ...texts('name', ['Lau Pa Sat Corner', '老巴剎美食角', 'ラオパサ・コーナー']),
    ...place,
    languages: brand.languages,
    modes: ['takeaway', 'dinein'],
    features: ['dynamic-waiting-time'],
    colors: brand.colors,
    images: { default: picture('🍢🥟🍧', 'f7e1d3', 'wide'), logo: picture('🍢', 'f7e1d3') },
    openings: { always: true },
    discounts: [],
    stores: [201, 202, 203].map((storeId) => withoutMenu(findStore(storeId))),
  };
}

/** Every item of a store by its id. */
export function itemsOf({ menu }: Store): Map<number, Item> {
  return new Map(menu.groups.flatMap((group) => group.items.map((item) => [item.id, item] as const)));
}
