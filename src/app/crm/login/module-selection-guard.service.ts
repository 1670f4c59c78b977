import { Injectable, inject } from '@angular/core';
import { type ActivatedRouteSnapshot, PRIMARY_OUTLET, Router } from '@angular/router';
import { AppContext } from '../../core/context/app-context';
import { RoutingService } from '../../core/routing/routing.service';
import { GuardDetour } from '../shell/guard-detour';

/** The pages that a type of loyalty programme has of its own; for all others the default ones serve. */
const ownPages = new Map([
  ['quantrel', ['', 'reset', 'register', 'bind']],
  ['norvessa', ['', 'reset', 'register']],
  ['belvanne', ['', 'register']],
  ['fesko', ['']],
]);

/** Stands before the default login pages, and leads to the programme's own where it has one. */
@Injectable({ providedIn: 'root' })
export class ModuleSelectionGuardService {
  private readonly context = inject(AppContext);
  private readonly router = inject(Router);
  private readonly routingService = inject(RoutingService);
  private readonly detour = inject(GuardDetour);

  canActivate(route: ActivatedRouteSnapshot): boolean {
    const flavour = this.context.crm?.type ?? '';
    const segments = route.pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path));
    const afterId = segments.findIndex((segment) => segment === 'group' || segment === 'brand') + 2;
    if (!ownPages.get(flavour)?.includes(segments[afterId] ?? '')) return true;

    segments.splice(afterId, 0, flavour);
    const path = segments.join('/');
    if (route.pathFromRoot.some(({ outlet }) => outlet !== PRIMARY_OUTLET)) this.detour.forward(path, route);
    else {
      const state = this.router.currentNavigation()?.extras.state;
      this.routingService.navigate(path, { queryParams: route.queryParams, state });
    }
    return false;
  }
}
