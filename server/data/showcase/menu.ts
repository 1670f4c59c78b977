/*
 * Plans the stores that show how a menu can be laid out, grouped, priced and timed. Most of them
 * differ in settings alone and keep the flagship's menu from studio. The others name a function
 * that calls marinaMenu and then alters the builder in place before handing it on; store() in
 * stores.ts runs it with the store's id. Such a function works on positions in the list of
 * categories, so the order of its steps matters.
 */
import { film, picture } from '../../pictures';
import { marinaMenu } from '../marina-menu';
import { longMenu } from '../menus';
import type { Category, MenuBuilder } from '../menu-builder';
import { hoursAroundNow, opensLater } from '../opening-hours';
import { ALL_DAY, period } from '../periods';
import type { StorePlan } from '../store-plan';
import { texts } from '../texts';
import { studio } from './studio';

/** Far from all other restaurants: whoever takes their clock for this one's is hours off. */
const LONDON = 'GMT+0';

/**
 * Groups go by position: categories 0 to 3 are mains, 4 and 5 bites, and whatever follows sweets
 * and drinks. A category added at the front of the flagship's menu would shift them all by one;
 * one added at the end joins the last group.
 */
function groupedMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  const { categories } = menu;
  menu.categoryGroup(['Mains', '主食', 'メイン'], categories.slice(0, 4));
  menu.categoryGroup(['Bites', '輕食', '軽食'], categories.slice(4, 6));
  menu.categoryGroup(['Sweets & Drinks', '甜品飲品', 'デザートと飲み物'], categories.slice(6));
  return menu;
}

/** The flagship's menu after categories that ask something of the guest, with banners. */
function dressedMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  // Counted before anything is added, so that it marks where the new categories begin.
  const own = menu.categories.length;
  const bar = menu.category(
    ['Wine & Sake', '葡萄酒與清酒', 'ワインと日本酒'],
    [
      { name: ['Junmai Ginjo', '純米吟釀', '純米吟醸'], emoji: '🍶', price: 14 },
      { name: ['Orange Wine', '橙酒', 'オレンジワイン'], emoji: '🍷', price: 16, prefix: 'N' },
    ],
  );
  Object.assign(bar, {
    verificationGroupIds: [1],
    ...texts('warning', [
      'We serve wine and sake with food only.',
      '葡萄酒與清酒只隨餐供應。',
      'ワインと日本酒はお食事と一緒にご注文ください。',
    ]),
  });
  const rewards = menu.category(
    ['Your Points', '積分換領', 'ポイント交換'],
    [
      { name: ['A Coffee on Us', '請您喝咖啡', 'コーヒーをどうぞ'], emoji: '☕', points: 120 },
      { name: ['Cake of the Day', '是日蛋糕', '本日のケーキ'], emoji: '🍰', points: 200 },
    ],
  );
  // The dishes above have points in place of a price; the type marks the category as a whole to
  // match.
  rewards.type = 'points';
  menu.category(
    ['Gold Table', '金卡餐桌', 'ゴールドテーブル'],
    [
      {
        name: ['Lobster Rice', '龍蝦飯', 'ロブスターごはん'],
        emoji: '🦞🍚',
        price: 42,
        members: 36,
        memberTier: ['Gold', 'Platinum'],
      },
    ],
  );
  // Cuts off the three categories added since the count and puts them in front in the same order.
  // If the flagship had 8, they would move from positions 8, 9 and 10 to 0, 1 and 2.
  menu.categories.unshift(...menu.categories.splice(own));
  // Has to follow the move. It adds a category at the end, which would otherwise travel to the
  // front with the other three and take the place of the rice below.
  sellForBoth(menu, rewards);
  // Skips the three categories in front, so these are the first two of the flagship's own. The
  // checks below leave out a banner when a category is missing.
  const [rice, noodles] = menu.categories.slice(3);
  if (rice) rice.images['banner'] = picture('🍋🦐🍛🍚🍣🥑🌶️', 'f4e3c8', 'strip');
  if (noodles) noodles.images['banner'] = picture('🥩🍄🍜🍝🥣🍅🥜', 'd9efd0', 'strip');
  // Found by its English name across all groups; if the dish is renamed, the menu merely goes
  // without the film.
  const ramen = menu.groups.flatMap(({ items }) => items).find(({ name }) => name === 'Tonkotsu Ramen');
  if (ramen) ramen.videos = { default: film };
  return menu;
}

/** A dish with a choice that is sold for money and, under the same id, for points. */
function sellForBoth(menu: MenuBuilder, rewards: Category): void {
  const sauce = menu.group(
    ['Sauce', '醬汁', 'ソース'],
    [{ name: ['Ponzu', '柚子醋', 'ポン酢'] }, { name: ['Chilli', '辣醬', 'チリ'] }],
  );
  const snacks = menu.category(
    ['Quick Bites', '輕巧小食', 'クイックバイツ'],
    [{ name: ['Crispy Tofu', '脆皮豆腐', 'カリカリ豆腐'], emoji: '🍢', price: 5, choices: [sauce] }],
  );
  // A category holds the ids of its groups, not the dishes, so the first id is looked up among the
  // menu's groups. Without a match the result is a new empty array, and what is pushed to it is
  // lost.
  const listedIn = ({ groupIds }: Category) => menu.groups.find(({ id }) => id === groupIds[0])?.items ?? [];
  // Copies the dish with its id and its choice of sauce, then sets the price from 5 to 0 and adds
  // 60 points. A copy is needed, as changing the dish itself would make it free in Quick Bites
  // too.
  listedIn(rewards).push(...listedIn(snacks).map((dish) => ({ ...dish, price: 0, points: 60 })));
}

/** The flagship's menu with what has no tab: accessories, and a pass that opens a category of its own. */
function clubMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  const club = menu.category(
    ['Lunch Club', '午餐會', 'ランチクラブ'],
    [{ name: ['Club Bento', '會員便當', 'クラブ弁当'], emoji: '🍱', price: 8 }],
  );
  // The same word is given to sellPass below; the two must agree for the pass to open this
  // category.
  club.users = ['lunch-club'];
  // Moves the last category to the front, so nothing may add another one between its creation and
  // this line.
  menu.categories.unshift(...menu.categories.splice(-1));
  menu.sellPass(
    { name: ['Lunch Club Pass', '午餐會通行證', 'ランチクラブパス'], emoji: '🎫', price: 20 },
    'lunch-club',
  );
  menu.accessory(
    ['Cutlery & Bags', '餐具與袋', 'カトラリーと袋'],
    [
      { name: ['Chopsticks', '筷子', 'お箸'], emoji: '🥢' },
      { name: ['Paper Bag', '紙袋', '紙袋'], emoji: '🛍️', price: 0.2 },
    ],
    { min: 0, max: 4 },
  );
  return menu;
}

/**
 * Stores for layouts, then for dressed-up menus, then for states in which ordering is limited. In
 * store 322, prestop is 24 * 60 = 1440 minutes, as long as the whole period from 0 to 24, so last
 * orders are over at whatever hour it is opened.
 */
export const menuStores: StorePlan[] = [
  studio(301, 'two columns', { settings: { catLayout: 'grid', itemLayout: 'grid' } }),
  studio(302, 'three columns', { settings: { catLayout: 'grid3', itemLayout: 'grid3' } }),
  studio(303, 'wide pictures', { settings: { catLayout: 'list' } }),
  studio(304, 'categories at the side', { settings: { catLayout: 'sideMenu', itemLayout: 'grid' } }),
  studio(305, 'grouped tabs', { menu: groupedMenu }),
  studio(306, 'grouped pictures', {
    menu: groupedMenu,
    settings: { catLayout: 'groupCat', itemLayout: 'grid' },
  }),
  studio(307, 'groups at the side', { menu: groupedMenu, settings: { catLayout: 'sideMenu' } }),

  studio(310, 'all dressed up', {
    menu: dressedMenu,
    // The article that opens with the menu belongs to the first period.
    periods: [{ ...period('NEWS', 'News', 0, 24), openings: { always: true } }, ...ALL_DAY],
    // Guests see what members pay.
    priceRules: [
      {
        id: 1,
        name: 'Guests',
        level: 1,
        displayPriceLevel: 3,
        displayPriceType: 'displaySpecial',
        ...texts('displayPriceName', ['Members', '會員價', '会員価格']),
      },
      { id: 2, name: 'Members', level: 3, priority: 1, users: ['member'] },
    ],
    settings: { enableSearch: true },
    config: { toolbarCartButton: true, isItemTagImage: true, showRecommendationScore: true },
  }),

  studio(311, 'lunch club', { menu: clubMenu }),

  // Takeaway outside its hours, delivery suspended, table ordering with a code only
  studio(321, 'dine-in only', {
    suspended: ['delivery'],
    codesOnly: true,
    periods: [{ ...period('T', 'All day', 0, 24), openings: { always: true }, modes: ['dinein', 'byod'] }],
  }),
  studio(322, 'last orders taken', { periods: [{ ...period('D', 'Dinner', 0, 24), prestop: 24 * 60 }] }),
  studio(323, 'empty menu', { menu: emptyMenu }),
  studio(324, 'fully booked', {
    features: ['pickup-quota', 'takeaway-advance-order'],
    config: { advanceTakeawayDays: 5, enableStoreLevelAdvanceOrder: true },
    fullyBooked: true,
  }),
  studio(325, 'opens later', {
    settings: { clockTimeDisplay: '12-hour' },
    openings: opensLater(),
    features: ['takeaway-advance-order'],
    config: { advanceTakeawayDays: 5, enableStoreLevelAdvanceOrder: true },
  }),
  studio(326, 'London time', {
    priceRules: [
      { id: 1, name: 'Happy hours', level: 2, openings: hoursAroundNow(LONDON) },
      { id: 2, name: 'All day', level: 1 },
    ],
    config: { advanceTakeawayDays: 5, enableStoreLevelAdvanceOrder: true },
    changes: { timezone: LONDON },
  }),
  studio(900, 'long menu', { menu: longMenu }),
];

/**
 * Declared as a function, it can be named in the list above; a const arrow function down here
 * would not be initialised yet when that list is built.
 */
function emptyMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  // Empties the builder's own array instead of assigning a new one. The groups and their dishes
  // stay in the menu, but no category leads to them.
  menu.categories.length = 0;
  return menu;
}
