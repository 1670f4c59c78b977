import type { Item, ItemGroup, MenuBuilder } from './menu-builder';

/** The rest has defaults, or stays with the demo. */
const STORE = ['id', 'name', 'location', 'timezone', 'currency', 'modes', 'brand'];
const MENU = ['categories', 'groups', 'periods'];
const CATEGORY = ['id', 'name', 'groupIds', 'published'];
const GROUP = ['id', 'name', 'min', 'max', 'items'];
const ITEM = ['id', 'name', 'price', 'mgroupIds', 'groupIds', 'published'];
/** What staff change in the course of a day. */
const STAFF = ['closed', 'closedMessage', 'suspended'];

type Menu = Pick<MenuBuilder, 'categories' | 'groups'>;

const says = (value: unknown) => !!value && !(Array.isArray(value) && !value.length);

function pick(record: object, fields: string[], ifSet: string[] = []) {
  return Object.fromEntries(
    Object.entries(record).filter(
      ([field, value]) => fields.includes(field) || (ifSet.includes(field) && says(value)),
    ),
  );
}

const bareItem = (item: Item) => ({
  ...pick(item, ITEM),
  ...(!item.groupIds.length && { groupIds: undefined }),
  ...(item.inventory !== -1 && { inventory: item.inventory }),
});
const bareGroup = (group: ItemGroup) => ({ ...pick(group, GROUP), items: group.items.map(bareItem) });

/** The demo works with the whole record, and sends the fields that docs/backend.md asks for. */
export function sentBare<Store extends object>(store: Store): Store {
  return {
    ...store,
    toJSON(this: { menu?: Menu }) {
      const { menu } = this;
      return {
        ...pick(this, STORE, STAFF),
        ...(menu && {
          menu: {
            ...pick(menu, MENU),
            categories: menu.categories.map((category) => pick(category, CATEGORY)),
            groups: menu.groups.map(bareGroup),
            settings: {},
          },
        }),
      };
    },
  };
}
