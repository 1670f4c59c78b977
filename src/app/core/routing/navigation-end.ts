import {
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  type Router,
} from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';

const ends = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

export const isNavigationEnd = (event: object) => ends.some((end) => event instanceof end);

/** Waits until the router is at rest, also through redirects, and the new page has taken the focus. */
export async function navigationEnd(router: Router): Promise<void> {
  const ended = router.events.pipe(filter(isNavigationEnd));
  while (router.currentNavigation()) {
    await firstValueFrom(ended, { defaultValue: null });
    await new Promise((resolve) => setTimeout(resolve));
  }
}
