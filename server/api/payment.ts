import type { Routes } from '../http';

/** Everything under `pay/`, and the demo's own bank and gateways. */
export const paymentRoutes: Routes = {};
