import type { Route, Routes, UrlSegment } from '@angular/router';
import { courtGuard } from '../../core/routing/court.guard';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { AuthGuardService } from '../../crm/shell/auth-guard.service';
import { brandPageList, navbarConfig } from './brand-pages';
import type { BrandShell } from './brand-shell';

/** A page at `<name>/brand/:brandId`. */
export function brandPage(name: string, route: Route, requireMember = false): Route {
  return {
    // A module guards its own pages; they inherit the data.
    ...(requireMember && route.loadComponent && { canActivate: [AuthGuardService] }),
    ...route,
    path: `${name}/brand/:brandId`,
    data: {
      reuse: true,
      auth: false,
      entry: true,
      checkpoint: true,
      navbarConfig,
      authGurard: { requireMember },
      ...route.data,
    },
  };
}

/** The routes of a brand's module. None is "**": what the brand does not claim goes on to the common modules. */
export function brandRoutes(shell: BrandShell): Routes {
  const named = (screen?: string) => shell.screens && screen && { screen };
  const home = brandPage('home', {
    loadComponent: shell.home,
    title: 'ux.action.home',
    canActivate: [courtGuard, RouteGuardService],
    data: { preloader: true, home: true, ...named('Home'), ...shell.homeData },
  });
  const pages = brandPageList().map(([name, { screen, title, data, ...loader }]) =>
    brandPage(
      name,
      { ...(shell.pages?.[name] ?? loader), ...(title && { title }), data: { ...data, ...named(screen) } },
      name === 'membership' || shell.membersOnly.includes(name),
    ),
  );
  const data = { brandShell: shell };
  return [
    {
      path: '',
      // The bare mount point would show an empty frame.
      canMatch: [(_route: Route, segments: UrlSegment[]) => segments.length > 0],
      loadComponent: () => import('./brand-app-root.component'),
      data,
      children: [home, ...pages, ...(shell.morePages ?? [])],
    },
    {
      path: 'menu',
      loadComponent: () => import('./brand-side-menu-page.component'),
      data,
    },
    ...(shell.besideRoot ?? []),
  ];
}
