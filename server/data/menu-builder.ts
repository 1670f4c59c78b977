import { picture } from '../pictures';
import { texts, type Texts } from './texts';

export interface Item {
  id: number;
  name: string;
  price: number;
  published: boolean;
  inventory: number;
  groupIds: number[];
  mgroupIds: number[];
  [field: string]: unknown;
}

export interface ItemGroup {
  id: number;
  name: string;
  items: Item[];
  min: number;
  max: number;
  [field: string]: unknown;
}

export interface Category {
  id: number;
  name: string;
  groupIds: number[];
  published: boolean;
  [field: string]: unknown;
}

/** A dish as the menu's author writes it: name, picture, price and what differs from a plain item. */
export interface Dish {
  name: Texts;
  about?: Texts;
  emoji?: string;
  price?: number;
  /** Groups of a set, and of choices beside an item. */
  sets?: ItemGroup[];
  choices?: ItemGroup[];
  more?: Partial<Item>;
}

const GROUNDS = ['fde8d7', 'fdeeb9', 'e0f0d4', 'f9dedc', 'd9ebf5', 'ece0f3', 'f3e6d2', 'd8efe9'];

/** Collects one store's menu; ids follow from the store and the order of the calls. */
export class MenuBuilder {
  readonly categories: Category[] = [];
  readonly groups: ItemGroup[] = [];
  private lastId: number;

  constructor(storeId: number) {
    this.lastId = storeId * 10_000;
  }

  group(name: Texts, dishes: Dish[], rules: Partial<ItemGroup> = {}): ItemGroup {
    const ground = GROUNDS[this.categories.length % GROUNDS.length] ?? '';
    const group: ItemGroup = {
      id: ++this.lastId,
      name: '',
      ...texts('name', name),
      min: 1,
      max: 1,
      ...rules,
      items: dishes.map((dish) => this.item(dish, ground)),
    };
    this.groups.push(group);
    return group;
  }

  category(name: Texts, dishes: Dish[], more: Partial<Category> = {}): Category {
    const group = this.group(name, dishes, { max: 99 });
    const category = {
      id: ++this.lastId,
      name: '',
      ...texts('name', name),
      groupIds: [group.id],
      published: true,
      ...more,
    };
    this.categories.push(category);
    return category;
  }

  private item({ name, about, emoji, price = 0, sets = [], choices = [], more }: Dish, ground: string): Item {
    const id = ++this.lastId;
    return {
      id,
      backendId: `P${id}`,
      name: '',
      ...texts('name', name),
      ...(about ? texts('description', about) : {}),
      ...(emoji ? { images: { default: picture(emoji, ground) } } : {}),
      price,
      published: true,
      inventory: -1,
      groupIds: sets.map((group) => group.id),
      mgroupIds: choices.map((group) => group.id),
      ...more,
    };
  }
}
