import { Data, Json } from '../app/model/data';
import { Store } from '../app/model/store/store';
import { processMenu } from '../app/model/store/menu-links';

/** A store with a linked menu. */
export function makeStore(menu: Json, fields: Json = {}): Store {
  const store = Data.toData(Store, { id: 900, currency: 'SGD', ...fields, menu });
  processMenu(store.menu!);
  return store;
}

/** A menu with one plain category (1) of one group (10); items are numbered from 100 where they have no id. */
export function menuOf(items: Json[], { groups, ...menu }: Json & { groups?: Json[] } = {}): Json {
  const numbered = items.map((item, at) => ({ id: 100 + at, name: `Item ${at}`, ...item }));
  return {
    categories: [{ id: 1, name: 'Mains', groupIds: [10], published: true }],
    groups: [{ id: 10, name: 'Mains', items: numbered }, ...(groups ?? [])],
    ...menu,
  };
}
