import { contextRecord, initDocument } from '../data/context';
import { findCourt } from '../data/courts';
import { findStore, withoutMenu } from '../data/stores';
import type { Routes } from '../http';
import { directoryRoutes } from './directory';
import { extraRoutes } from './extras';
import { memberRoutes } from './members';
import { menuRoutes } from './menu';
import { orderRoutes } from './orders';

/** The court or store that a page was opened for. */
export function contextExtra(query: URLSearchParams): object {
  const courtId = query.get('courtId');
  const storeId = query.get('storeId');
  return {
    ...(courtId && { courtId: Number(courtId), court: findCourt(courtId) }),
    ...(storeId && { storeId: Number(storeId), store: withoutMenu(findStore(storeId)) }),
  };
}

const startRoutes: Routes = {
  'GET /api/v1/store/config.json': () => ({ data: { data: { disableNewApp: true } } }),
  'GET /api/v1/asset/init.json': () => ({ data: initDocument() }),
  'GET /api/v1/asset/context.json': ({ query }) => ({ data: contextRecord(contextExtra(query)) }),
  'GET /api/v1/store/context.json': ({ query }) => ({ data: contextRecord(contextExtra(query)) }),
};

export const routes: Routes = {
  ...startRoutes,
  ...memberRoutes,
  ...menuRoutes,
  ...orderRoutes,
  ...directoryRoutes,
  ...extraRoutes,
};
