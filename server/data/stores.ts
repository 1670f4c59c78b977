/*
 * Turns store plans into the full records that the demo server sends, and keeps them. Plans lie in
 * one map by id, finished records in another. findStore links the two: it builds a record with
 * store(), lays the plan's changes over it, strips it for bare brands and remembers it. copyStore
 * adds a plan, whereas changeStore replaces a finished record and leaves its plan alone. The lists
 * for guests are made from the same records, without their menus.
 */
import { ApiError } from '../http';
import { picture } from '../pictures';
import { sentBare } from './bare-record';
import { BRAND_ID, brandPlan, findBrand } from './brands';
import { changed, type Changes } from './changes';
import type { Item } from './menu-builder';
import { ALL_DAY } from './periods';
import { place } from './place';
import { restaurants } from './restaurants';
import { showcase } from './showcase';
import { longChainStores } from './showcase/directory';
import type { PriceRule, StorePlan } from './store-plan';
import { texts, type Texts } from './texts';

/** Everybody pays the special prices, members their own. */
const priceRules: PriceRule[] = [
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

const sign = (emoji: string, ground: string) => ({ default: picture(emoji, ground) });

/** Tags on items, and the answers that tell variations apart. */
const badges = [
  {
    id: 1,
    tag: 'Bestseller',
    bgColor: '#b45309',
    images: sign('⭐', 'fdecb2'),
    name: ['Bestseller', '人氣', '人気'],
  },
  { id: 2, tag: 'Spicy', bgColor: '#b91c1c', images: sign('🌶️', 'f9d9d6'), name: ['Spicy', '辣', '辛口'] },
  {
    id: 3,
    tag: 'Vegetarian',
    bgColor: '#15803d',
    images: sign('🌿', 'd9efd0'),
    name: ['Vegetarian', '素食', 'ベジタリアン'],
  },
  { id: 4, tag: 'Hot', type: 'variation-filter', name: ['Hot', '熱', 'ホット'] },
  { id: 5, tag: 'Iced', type: 'variation-filter', name: ['Iced', '凍', 'アイス'] },
  { id: 6, tag: 'Regular', type: 'variation-filter', name: ['Regular', '中杯', 'レギュラー'] },
  { id: 7, tag: 'Large', type: 'variation-filter', name: ['Large', '大杯', 'ラージ'] },
  {
    id: 8,
    tag: 'Gold',
    type: 'item',
    memberTier: ['Gold', 'Platinum'],
    images: sign('🥇', 'fdecb2'),
    name: ['Gold', '金卡', 'ゴールド'],
  },
  { id: 9, tag: 'gluten', type: 'allergy', name: ['Gluten', '麩質', 'グルテン'] },
  { id: 10, tag: 'milk', type: 'allergy', name: ['Milk', '奶類', '乳'] },
].map(({ name, ...badge }) => ({
  ...badge,
  ...texts('name', name as unknown as Texts),
  published: true,
}));

/**
 * The name is the part of the address before the first comma: '2 Bayfront Avenue, Singapore
 * 018972' becomes '2 Bayfront Avenue'.
 */
function locationOf({ id, address, at }: StorePlan) {
  return { id, name: address.split(',')[0], latitude: at[0], longitude: at[1], full: address };
}

function store(plan: StorePlan) {
  // Defaults step in for fields that are missing or undefined, so a plan needs to state only what
  // differs. A closing message is also what marks the store as closed.
  const { id, emoji, openings = { always: true }, periods = ALL_DAY, closedMessage } = plan;
  const { serviceCharge = 0, tax = { name: 'GST', rate: 0.09, inclusive: true } } = plan;
  // The menu is built here, which is the slow part of making a record.
  const { categories, groups, categoryGroups, accessories, pass, recommendation, unlocks, gifts, discounts } =
    plan.menu(id);
  // The rate alone is not enough: the items are marked one by one as well. At 0 they are left as
  // the menu made them.
  if (serviceCharge) for (const item of groups.flatMap(({ items }) => items)) item.serviceChargeable = true;
  const brand = findBrand(plan.brandId);
  return {
    id,
    ...texts('name', plan.name),
    ...(plan.hint && texts('hint', plan.hint)),
    brandId: brand.id,
    brand,
    ...place,
    languages: brand.languages,
    modes: plan.modes ?? ['takeaway', 'dinein'],
    suspended: plan.suspended ?? [],
    features: plan.features ?? [],
    phone: plan.phone ?? '+65 6555 0100',
    location: locationOf(plan),
    images: { default: picture(emoji, 'f7e1d3', 'wide'), logo: picture([...emoji][0] ?? '', 'f7e1d3') },
    openings,
    periods,
    pos: {
      requireSpot: false,
      inputSpot: !plan.codesOnly,
      pickupDelay: 15,
    },
    menu: {
      categories,
      groups,
      ...(categoryGroups.length && { catGroup: true, cgroups: categoryGroups }),
      ...(accessories.length && { accessories }),
      ...(discounts.length && { unlocks, gifts }),
      discounts,
      pass,
      recommendation,
      periods,
      badges,
      priceRules: plan.priceRules ?? priceRules,
      taxRules: [
        {
          name: tax.name,
          priority: 1,
          itemType: 'all',
          rate1: tax.rate,
          alias1: tax.name,
          inclusive: tax.inclusive,
        },
      ],
      serviceCharge,
      deliveryCharge: plan.deliveryCharge ?? 0,
      settings: {
        quickAlacarte: true,
        showFav: true,
        inventory: 'server',
        serviceChargeTaxable: true,
        ...plan.settings,
      },
      config: plan.config ?? {},
    },
    closed: !!closedMessage,
    ...(closedMessage && texts('closedMessage', closedMessage)),
  };
}

export type Store = ReturnType<typeof store>;

/**
 * A plan replaces an earlier one with the same id, so ids must be unique across all three lists.
 */
const plans = new Map([...restaurants, ...showcase, ...longChainStores].map((plan) => [plan.id, plan]));

/** Built on first use: the long menu alone takes its time. */
const stores = new Map<number, Store>();

/**
 * Raised before use, so the first copy is 90001, well above the long chain, which ends at 72000.
 */
let lastCopy = 90_000;

export type StoreChanges = Changes & { items?: Record<string, Changes | null> };

export function findStore(id: unknown): Store {
  // Ids may come as text from an address: '330' and 330 find the same plan. Text that is no number
  // becomes NaN, which matches no plan and ends in the 404 below.
  const plan = plans.get(Number(id));
  if (!plan) throw new ApiError(404, 'UNKNOWN_STORE', 'This restaurant does not exist.');
  const known = stores.get(plan.id);
  if (known) return known;
  // The changes need the finished record to lie on, and sentBare comes last so that it sees them
  // too.
  const whole = changed(store(plan), plan.changes);
  const built = brandPlan(plan.brandId)?.isBare ? sentBare(whole) : whole;
  stores.set(plan.id, built);
  return built;
}

/** The same restaurant once more, under an id of its own. */
export function copyStore(like: unknown): Store {
  // This lookup throws for an unknown id, so the plan below is sure to exist.
  const { id } = findStore(like);
  // Copies the plan, not the record: what changeStore did to the original is not carried over.
  const copy = { ...plans.get(id)!, id: ++lastCopy };
  plans.set(copy.id, copy);
  return findStore(copy.id);
}

/** What staff change in the course of a day: fields of the record, dishes and choices by their English names. Null takes one off the menu. */
export function changeStore(id: unknown, { items = {}, ...fields }: StoreChanges): Store {
  // Starts from the present record, so one change builds on those before it. The fields go first,
  // since the dishes are then looked up in the groups that result.
  const store = changed(findStore(id), fields);
  const groups = store.menu.groups.map((group) => ({
    ...group,
    items: group.items.flatMap((item) => {
      // A name that isn't listed gives undefined and the item stays, whereas null drops it. A dish
      // listed in several groups is changed or dropped in each of them.
      const changes = items[item.name];
      return changes === null ? [] : changed(item, changes);
    }),
  }));
  const result = { ...store, menu: { ...store.menu, groups } };
  // From now on findStore returns this record, until the process ends.
  stores.set(store.id, result);
  return result;
}

export function isFullyBooked(id: unknown): boolean {
  // Read from the plan, so asking doesn't build the store; an unknown id counts as not booked.
  return !!plans.get(Number(id))?.fullyBooked;
}

export function ownerOfStore(id: unknown): number | undefined {
  const plan = plans.get(Number(id));
  // Undefined means that there is no such store. A plan without a brand belongs to the default
  // one.
  return plan && (plan.brandId ?? BRAND_ID);
}

/** The stores of a brand that guests can find, without their menus. */
export function listStores(brandId = BRAND_ID) {
  // The long chain is not part of the showcase, so the filter below would find none of its stores.
  if (brandId === longChainStores[0]?.brandId) return listLongChain();
  // For the default brand just the restaurants count. That keeps out the showcase stores without a
  // brandId, though findStore still opens them by id.
  const own = brandId === BRAND_ID ? restaurants : showcase.filter((plan) => plan.brandId === brandId);
  return own.map((plan) => withoutMenu(findStore(plan.id)));
}

/** Each is a short copy of the first: a menu is built only for the store that a guest enters. */
function listLongChain() {
  // Only store 70001 is built, instead of 2000 menus. Brand and periods are blanked, so they don't
  // repeat in 2000 entries.
  const first = changed(withoutMenu(findStore(longChainStores[0]?.id)), {
    brand: undefined,
    periods: undefined,
  });
  // Only id, name and location are set anew; the rest is shared with the first store, so a branch
  // that differed in its hours would not show it here.
  return longChainStores.map((plan) => ({
    ...first,
    id: plan.id,
    ...texts('name', plan.name),
    location: locationOf(plan),
  }));
}

export function withoutMenu({ menu: _menu, ...rest }: Store) {
  return rest;
}

/** Every item of a store by its id. */
export function itemsOf({ menu }: Store): Map<number, Item> {
  // When two groups hold the same id, as with a dish sold for money and for points, the item of
  // the later group remains.
  return new Map(menu.groups.flatMap((group) => group.items.map((item) => [item.id, item] as const)));
}
