import {
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  type Router,
} from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';

const ends = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

/** Waits until the router is at rest, also through redirects, and the new page has taken the focus. */
export async function navigationEnd(router: Router): Promise<void> {
  const ended = router.events.pipe(filter((event) => ends.some((end) => event instanceof end)));
  while (router.currentNavigation()) {
    await firstValueFrom(ended, { defaultValue: null });
    await new Promise((resolve) => setTimeout(resolve));
  }
}
