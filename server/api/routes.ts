import { initDocument } from '../data/context';
import type { Routes } from '../http';
import { memberRoutes } from './members';
import { orderingRoutes } from './ordering';

const startRoutes: Routes = {
  'GET /api/v1/store/config.json': () => ({ data: { data: { disableNewApp: true } } }),
  'GET /api/v1/asset/init.json': () => ({ data: initDocument() }),
};

export const routes: Routes = { ...startRoutes, ...memberRoutes, ...orderingRoutes };
