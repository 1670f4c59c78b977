import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { loginPath } from '../../core/routing/login-path';
import { GuardDetour } from './guard-detour';

/** "crm/brand/10/login/register" is another name for "auth/login/brand/10/register". */
export const forwardToLogin: CanActivateFn = (route) => {
  inject(GuardDetour).forward(loginPath(route.params, route.url.map(({ path }) => path).join('/')), route);
  return false;
};
