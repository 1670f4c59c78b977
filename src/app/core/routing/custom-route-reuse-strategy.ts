import { Injectable } from '@angular/core';
import {
  type ActivatedRouteSnapshot,
  BaseRouteReuseStrategy,
  type DetachedRouteHandle,
  destroyDetachedRouteHandle,
} from '@angular/router';

/** A kept page; its component may want to know when it is shown again. */
interface PageHandle {
  componentRef?: { instance: { ngOnAttach?(): void } };
}

/** Keeps pages marked `reuse` alive when the guest moves forward, and puts them back when the guest comes back. */
@Injectable({ providedIn: 'root' })
export class CustomRouteReuseStrategy extends BaseRouteReuseStrategy {
  /** Kept pages by path; shared by every instance. */
  private static readonly reuseCache = new Map<string, PageHandle>();

  /** The navigation under way follows a step in the browser history. Set by the routing service. */
  backward = false;

  override shouldDetach(route: ActivatedRouteSnapshot): boolean {
    const { routeConfig } = route;
    if (!routeConfig?.data || routeConfig.loadChildren) return false;
    // A page that is left by going back is not coming back.
    if (this.backward) this.clear(pathOf(route));
    return !!routeConfig.data['reuse'] && !this.backward;
  }

  /** The router stores nothing when it puts a page back. */
  override store(route: ActivatedRouteSnapshot, handle: DetachedRouteHandle | null): void {
    const path = pathOf(route);
    if (handle) {
      this.clear(path);
      CustomRouteReuseStrategy.reuseCache.set(path, handle);
    } else {
      const page = CustomRouteReuseStrategy.reuseCache.get(path)?.componentRef?.instance;
      CustomRouteReuseStrategy.reuseCache.delete(path);
      // Once the page is in view again.
      void Promise.resolve().then(() => page?.ngOnAttach?.());
    }
  }

  override shouldAttach(route: ActivatedRouteSnapshot): boolean {
    return this.backward && this.retrieve(route) !== null;
  }

  override retrieve(route: ActivatedRouteSnapshot): DetachedRouteHandle | null {
    const { routeConfig } = route;
    if (!this.backward || !routeConfig || routeConfig.loadChildren || routeConfig.children) return null;
    return CustomRouteReuseStrategy.reuseCache.get(pathOf(route)) ?? null;
  }

  /** Drops the page kept under a path such as "order/store/12/mode/takeaway". */
  clear(path: string): void {
    const handle = CustomRouteReuseStrategy.reuseCache.get(path);
    CustomRouteReuseStrategy.reuseCache.delete(path);
    if (handle) destroyDetachedRouteHandle(handle);
  }

  clearAll(): void {
    for (const path of [...CustomRouteReuseStrategy.reuseCache.keys()]) this.clear(path);
  }
}

function pathOf(route: ActivatedRouteSnapshot): string {
  return route.pathFromRoot
    .map(({ url }) => url.map(String).join('/'))
    .filter(Boolean)
    .join('/');
}
