import { picture } from '../pictures';
import { texts, type Texts } from './texts';

/** What the dialogs of an item go by. */
interface Rules {
  /** "coupon": a voucher, of which each is a line of its own. */
  type?: string;
  /** How many of it may be chosen. For a dish they count with the settings `checkItemMin` and `checkItemMax` only. */
  min?: number;
  max?: number;
  /** Units that come with the dish, and the choice that stands for none of them. */
  baseQty?: number;
  absentId?: number;
  /** Sub-group among modifiers, of which one can be chosen; and among the choices of a set. */
  mgroup?: string;
  group?: string;
  /** When it is on offer, in epoch milliseconds. */
  start?: number;
  end?: number;
  /** What it counts for where groups are limited by weight. */
  weighting?: number;
  /** Lines of a message, and the characters of each. */
  messageLimit?: number;
  messageMaxLength?: number;
  nutrients?: { name: string; value: number; unit: string }[];
  /** Tags of allergy badges. */
  allergy?: string[];
}

export interface Item extends Rules {
  id: number;
  backendId: string;
  name: string;
  price: number;
  /** Prices of the levels that the price rules choose from. */
  price1?: number;
  price2?: number;
  price3?: number;
  published: boolean;
  inventory: number;
  parentId?: number;
  groupIds: number[];
  mgroupIds: number[];
  /** Codes of the menu periods that serve the item. */
  periods?: string[];
  tags?: string[];
  nutriGrade?: { grade: 'A' | 'B' | 'C' | 'D'; value: number };
  setLayout?: 'single-page' | 'multi-steps';
  /** Answers to the questions of its group that lead to this variation. */
  filters?: string[];
  /** What it costs in a category that takes points. */
  points?: number;
  /** Only members of these tiers can order it. */
  memberTier?: string[];
  /** What it is like, to be compared with what a guest likes. */
  segments?: string[];
  prefix?: string;
  serviceChargeable?: boolean;
  /** Of a pass: its holders see the categories that name it. */
  marker?: string;
  /** A short film that plays in the place of the picture. */
  videos?: { default: { url: string } };
}

export interface ItemGroup {
  id: number;
  name: string;
  items: Item[];
  min: number;
  max: number;
  optional?: boolean;
  repeat?: boolean;
  /** How many different items may be chosen. */
  choiceLimit?: number;
  defaultId?: number;
  /** Limits by weight, in place of those by number. */
  minItemWeighting?: number;
  maxItemWeighting?: number;
  /** Questions that tell variations apart, and their answers. */
  filter?: string;
  filters?: string[];
  filter2?: string;
  filters2?: string[];
}

export interface Category {
  id: number;
  /** The same in every store. */
  backendId?: string;
  name: string;
  groupIds: number[];
  published: boolean;
  images: Record<string, ReturnType<typeof picture>>;
  /** "points": its items are paid with points. */
  type?: string;
  /** Only for members, or for holders of passes with these markers. */
  users?: string[];
  /** Of an unlocked category: how many picks the guest must make. */
  unlockBenefitMin?: number;
  /** And how many at most, where the discount allows more. */
  unlockBenefitMax?: number;
}

/** A discount that opens a category ("unlock") or adds an item ("unlockItem"); `code` names it. */
export interface Unlock {
  id: number;
  name: string;
  conditions: { type: string; code?: string; amount?: number }[];
  benefits: { type: string; code?: string; useCodes?: boolean; codes?: string[]; max?: number }[];
}

/** Several categories under one tab. */
export interface CategoryGroup {
  id: number;
  name: string;
  categoryIds: number[];
  images: Category['images'] | undefined;
}

/** A dish as the menu's author writes it. */
export interface Dish extends Partial<
  Pick<
    Item,
    'price' | 'periods' | 'tags' | 'nutriGrade' | 'setLayout' | 'filters' | 'points' | 'memberTier' | 'prefix'
  >
> {
  name: Texts;
  /** What the card of several variations is called. */
  title?: Texts;
  about?: Texts;
  emoji?: string;
  /** Lower prices: for everybody, and for members. */
  special?: number;
  members?: number;
  /** How many are left; -999 while more is being prepared. */
  stock?: number;
  /** The courses of a set. */
  courses?: ItemGroup[];
  /** What the guest may choose beside the dish. */
  choices?: ItemGroup[];
  variations?: Dish[];
  rules?: Rules;
}

const GROUNDS = ['fde3cf', 'fdecb2', 'd9efd0', 'f9d9d6', 'd3e6f5', 'f4e3c8', 'ead9f1', 'cfeae4'];

/** Collects one store's menu; ids follow from the store and the order of the calls. */
export class MenuBuilder {
  readonly categories: Category[] = [];
  readonly groups: ItemGroup[] = [];
  readonly categoryGroups: CategoryGroup[] = [];
  readonly accessories: Category[] = [];
  readonly unlocks: Category[] = [];
  readonly gifts: Category[] = [];
  readonly discounts: Unlock[] = [];
  pass?: Category;
  recommendation?: Category;
  private lastId: number;

  constructor(storeId: number) {
    this.lastId = storeId * 10_000;
  }

  /** The courses of a set or the choices beside a dish: exactly one unless the rules say otherwise. */
  group(name: Texts, dishes: Dish[], rules: Partial<Omit<ItemGroup, 'items'>> = {}): ItemGroup {
    const group = {
      id: ++this.lastId,
      ...texts('name', name),
      min: 1,
      max: 1,
      ...rules,
      items: this.items(dishes),
    };
    this.groups.push(group);
    return group;
  }

  category(name: Texts, dishes: Dish[], rules: Partial<Omit<ItemGroup, 'items'>> = {}): Category {
    const ground = this.ground();
    const group = this.group(name, dishes, { max: 99, ...rules });
    // No limit. Without any, a store that counts with limits would refuse the dish.
    for (const item of group.items) item.max ??= 0;
    const emoji = dishes.flatMap((dish) => dish.emoji ?? []);
    // Without the garnish of each
    const three = emoji.slice(0, 3).map((pair) => [...new Intl.Segmenter().segment(pair)][0]?.segment);
    const category: Category = {
      id: ++this.lastId,
      backendId: categoryCode(name),
      ...texts('name', name),
      groupIds: [group.id],
      published: true,
      images: {
        default: picture(emoji[0] ?? '🍽️', ground),
        listLayout: picture(three.join('') || '🍽️', ground, 'wide'),
      },
    };
    this.categories.push(category);
    return category;
  }

  /** What the checkout offers beside the dishes; with `max` 1 as boxes to tick. */
  accessory(name: Texts, dishes: Dish[], rules: Partial<Omit<ItemGroup, 'items'>> = {}): void {
    this.accessories.push({ ...this.withoutTab(name, dishes, rules), type: 'accessory' });
  }

  /** What the cart suggests. */
  recommend(dishes: Dish[]): void {
    this.recommendation = this.withoutTab(['Recommended', '推薦', 'おすすめ'], dishes);
  }

  /** The pass that the store sells. */
  sellPass(dish: Dish, marker: string): void {
    this.pass = { ...this.withoutTab(dish.name, [dish]), type: 'pass' };
    for (const item of this.groups.at(-1)?.items ?? []) item.marker = marker;
  }

  /** A category that only a discount opens. */
  unlockable(name: Texts, dishes: Dish[], { min = 0, max = 0 } = {}): Category {
    const category = {
      ...this.withoutTab(name, dishes),
      type: 'unlock',
      unlockBenefitMin: min,
      unlockBenefitMax: max,
    };
    this.unlocks.push(category);
    return category;
  }

  /** With a promo code, or from an amount on, the guest picks from categories (one item of each, unless `max` is given) or gets a dish. */
  unlock(
    name: Texts,
    by: { code: string; type?: 'couponSet' } | { amount: number },
    gain: { categories: Category[]; max?: number } | { dish: Dish },
  ): void {
    const benefit =
      'categories' in gain
        ? {
            type: 'unlock',
            useCodes: true,
            codes: gain.categories.map(({ id }) => `${id}`),
            max: gain.max ?? 1,
          }
        : { type: 'unlockItem', code: `${this.gift(gain.dish)?.id}` };
    const conditions = [{ type: 'code' in by ? 'code' : 'total', ...by }];
    this.discounts.push({ id: ++this.lastId, ...texts('name', name), conditions, benefits: [benefit] });
  }

  private gift(dish: Dish): Item | undefined {
    this.gifts.push({ ...this.withoutTab(dish.name, [dish]), type: 'gift' });
    return this.groups.at(-1)?.items[0];
  }

  private withoutTab(...plan: Parameters<MenuBuilder['category']>): Category {
    const category = this.category(...plan);
    this.categories.pop();
    return category;
  }

  /** Puts categories under a common tab. */
  categoryGroup(name: Texts, categories: Category[]): void {
    this.categoryGroups.push({
      id: ++this.lastId,
      ...texts('name', name),
      categoryIds: categories.map(({ id }) => id),
      images: categories[0]?.images,
    });
  }

  private ground(): string {
    return GROUNDS[this.categories.length % GROUNDS.length] ?? '';
  }

  private items(dishes: Dish[]): Item[] {
    return dishes.flatMap((dish) => {
      const item = this.item(dish);
      if (!dish.variations) return [item];
      const { emoji, choices } = dish;
      const others = dish.variations.map((other) => this.item({ emoji, choices, ...other }, item.id));
      return [{ ...item, parentId: item.id }, ...others];
    });
  }

  private item(dish: Dish, parentId?: number): Item {
    const { name, title, about, emoji, price = 0, special = price, members = special, stock = -1 } = dish;
    const { courses = [], choices = [], periods, tags, nutriGrade, setLayout, filters } = dish;
    const { points, memberTier, prefix } = dish;
    const id = ++this.lastId;
    return {
      id,
      backendId: `P${id}`,
      ...texts('name', name),
      ...(title && texts('title', title)),
      ...(about && texts('desc', about)),
      ...(emoji && { images: { default: picture(emoji, this.ground()) } }),
      price,
      ...(members !== price && { price1: price, price2: special, price3: members }),
      published: true,
      inventory: stock,
      groupIds: courses.map((group) => group.id),
      mgroupIds: choices.map((group) => group.id),
      segments: tags,
      ...dish.rules,
      // Fields that nobody filled in are left out of the JSON.
      ...{ parentId, periods, tags, nutriGrade, setLayout, filters, points, memberTier, prefix },
    };
  }
}

export function categoryCode(name: Texts): string {
  return texts('name', name).name.toUpperCase().replace(/\W+/g, '-');
}
