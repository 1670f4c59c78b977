import type { Routes } from '../http';

/** The checks and one-time codes of signing in. */
export const loginRoutes: Routes = {};
