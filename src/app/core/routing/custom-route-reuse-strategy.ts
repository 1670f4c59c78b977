import { Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, BaseRouteReuseStrategy, DetachedRouteHandle } from '@angular/router';

/** Keeps pages marked `reuse` alive when the guest moves forward, and puts them back when the guest comes back. */
@Injectable({ providedIn: 'root' })
export class CustomRouteReuseStrategy extends BaseRouteReuseStrategy {
  override shouldDetach(_route: ActivatedRouteSnapshot): boolean {
    return false;
  }

  override store(_route: ActivatedRouteSnapshot, _handle: DetachedRouteHandle | null): void {
    return;
  }

  override retrieve(_route: ActivatedRouteSnapshot): DetachedRouteHandle | null {
    return null;
  }

  clear(_path: string): void {
    throw new Error('not built yet');
  }

  clearAll(): void {
    throw new Error('not built yet');
  }
}
