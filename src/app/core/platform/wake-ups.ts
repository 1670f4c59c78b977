import { filter, fromEvent, map, merge, share } from 'rxjs';

let changed = Date.now();

/** The guest is back at a page that was out of view, for example on a locked phone. Tells for how many milliseconds it was. */
export const wakeUps = merge(
  fromEvent(document, 'visibilitychange'),
  // Back from another site to a page that the browser has put aside.
  fromEvent<PageTransitionEvent>(window, 'pageshow').pipe(filter(({ persisted }) => persisted)),
).pipe(
  map(() => {
    const since = Date.now() - changed;
    changed = Date.now();
    return since;
  }),
  filter(() => !document.hidden),
  share(),
);
