import { Injectable, NgZone, inject } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { LocalStorageHelper } from '../core/storage/local-storage-helper';
import { pagePath } from '../core/routing/url-params';

/** A page that is built anew may need that long until it is as high as it was. */
const PATIENCE = 5000;
const KEY = 'pagePlaces';

/** Where the document scrolls, a new page begins at its top, and a step back or a reload leads to where the guest was. */
@Injectable({ providedIn: 'root' })
export class PagePlaces {
  private readonly places = new Map(LocalStorageHelper.getSessionStorage<[string, number][]>(KEY));
  private readonly router = inject(Router);
  private readonly zone = inject(NgZone);
  private path = pagePath(this.router.url);
  private isBack = false;
  private stopWaiting?: () => void;

  follow(): void {
    // The browser would move the page that is still there.
    history.scrollRestoration = 'manual';
    addEventListener('pagehide', () => {
      this.places.set(this.path, window.scrollY);
      LocalStorageHelper.setSessionStorage(KEY, [...this.places]);
    });
    const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    // Who has begun to scroll meanwhile stays there.
    if (visit && visit.type !== 'navigate' && !window.scrollY) this.show(this.places.get(this.path) ?? 0);
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) {
        this.isBack = event.navigationTrigger === 'popstate';
        this.places.set(this.path, window.scrollY);
      } else if (event instanceof NavigationEnd) {
        const path = pagePath(event.urlAfterRedirects);
        if (path === this.path) return;
        this.path = path;
        this.stopWaiting?.();
        this.show(this.isBack ? (this.places.get(path) ?? 0) : 0);
      }
    });
  }

  private show(top: number): void {
    window.scrollTo({ top, behavior: 'instant' });
    if (window.scrollY >= top - 1) return;
    this.zone.runOutsideAngular(() => this.wait(top));
  }

  /** Its content is still coming. A guest who moves meanwhile is not moved again. */
  private wait(top: number): void {
    const page = document.querySelector('.app-page');
    const growth = new ResizeObserver(() => {
      window.scrollTo({ top, behavior: 'instant' });
      if (window.scrollY >= top - 1) stop();
    });
    const moves = ['wheel', 'keydown', 'pointerdown'];
    const stop = (this.stopWaiting = () => {
      this.stopWaiting = undefined;
      clearTimeout(timer);
      growth.disconnect();
      for (const name of moves) window.removeEventListener(name, stop);
    });
    const timer = setTimeout(stop, PATIENCE);
    for (const name of moves) window.addEventListener(name, stop, { passive: true });
    if (page) growth.observe(page);
  }
}
