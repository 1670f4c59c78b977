import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { LateCode, isOutOfReach } from '../core/platform/late-code';

/** The checkout is drawn by then. */
const AFTER_CHECKOUT = 1500;

/**
 * For a page that follows the post of an order. No tap leads there a second time, and a guest who is left at the checkout would
 * order again: so the navigation waits until the line is back.
 */
export function afterPost<T>(load: () => Promise<T>): () => Promise<T> {
  return () => {
    const [router, location] = [inject(Router), inject(Location)];
    if (!router.navigated) return load();
    const navigation = router.currentNavigation();
    return inject(LateCode).keepTrying(load, (error) => {
      // "Reload", which the guest is offered meanwhile, must lead to the order too.
      if (navigation?.extras.replaceUrl && navigation.id === router.currentNavigation()?.id)
        location.replaceState(String(navigation.finalUrl), '', location.getState());
      return isOutOfReach(error);
    });
  };
}

/** Fetches such pages while the guest is still typing. A failure is told when the page is needed. */
export function fetchAhead(...loads: (() => Promise<unknown>)[]): void {
  setTimeout(() => void Promise.allSettled(loads.map((load) => load())), AFTER_CHECKOUT);
}
