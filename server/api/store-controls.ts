import { copyCourt } from '../data/courts';
import {
  changeStore,
  copyStore,
  findStore,
  withoutMenu,
  type Store,
  type StoreChanges,
} from '../data/stores';
import { text, type Routes } from '../http';
import { changeTable } from './menu';
import { clearTable } from './parties';
import { countStock } from './stock';

function change(id: unknown, changes: StoreChanges): { data: Omit<Store, 'menu'> } {
  const store = changeStore(id, changes);
  if (changes.items) countStock(store);
  return { data: withoutMenu(store) };
}

/** What only the demo has: the hand of staff, who change things while guests order. */
export const storeControlRoutes: Routes = {
  /** A copy of the store `like`, which nobody else orders from, with any other fields. */
  'POST /api/demo/stores.json': ({ body: { like, ...changes } }) => change(copyStore(like).id, changes),
  'POST /api/demo/stores/{id}.json': ({ params, body }) => change(params['id'], body),
  'POST /api/demo/courts.json': ({ body }) => ({ data: copyCourt(body['like']) }),
  /** The guests at a table get up, and the next ones may come, unless its `status` is "closed" now. */
  'POST /api/demo/tables.json': ({ body }) => {
    const [storeId, spot] = [Number(body['storeId']), text(body['spot'])];
    if (body['status']) changeTable(findStore(storeId), spot, { status: body['status'] });
    else clearTable(storeId, spot);
    return { data: { success: true } };
  },
};
