import type { Route, Routes } from '@angular/router';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { CrmStandardModule } from '../../crm/crm-standard.module';
import { CrmRootComponent } from '../../crm/shell/crm-root.component';

/** The member pages behind one route of the brand's own. What that route does not cover in full falls through to them. */
export function flavourRoutes(children?: Routes): Routes {
  return [{ path: 'brand/:brandId', component: CrmRootComponent, children }, ...CrmStandardModule.routes];
}

/** A member home of the brand's own, which guests may open too. */
export function ownHome(loadComponent: Route['loadComponent'], moreData: object = {}): Routes {
  return [
    { path: '', pathMatch: 'full', redirectTo: 'home' },
    {
      path: 'home',
      loadComponent,
      canActivate: [RouteGuardService],
      title: 'ux.nav-bar.home',
      data: { reuse: false, auth: false, entry: true, checkpoint: true, home: true, ...moreData },
    },
  ];
}
