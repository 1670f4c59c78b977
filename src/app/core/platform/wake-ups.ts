import { delay, filter, fromEvent, map, merge, of, share, switchMap, take, tap, timer } from 'rxjs';

const SOON = 5000;

let changed = Date.now();
let isPutAway = false;

const keptPage = (event: 'pagehide' | 'pageshow') =>
  fromEvent<PageTransitionEvent>(window, event).pipe(filter(({ persisted }) => persisted));

/**
 * The browser has kept the page while another site was open, and brings it back as it was left. A payment that has left with the guest has
 * ended: whoever has one under way ends it here, before the wake-up.
 */
export const returns = keptPage('pageshow').pipe(
  tap(() => (isPutAway = false)),
  share(),
);

/** The guest is back at a page that was out of view, for example on a locked phone. Tells for how many milliseconds it was. */
export const wakeUps = merge(
  // Some browsers tell it of a page that comes back, too, but too early.
  fromEvent(document, 'visibilitychange').pipe(filter(() => !isPutAway)),
  keptPage('pagehide').pipe(tap(() => (isPutAway = true))),
  returns.pipe(delay(0)),
).pipe(
  map(() => {
    const since = Date.now() - changed;
    changed = Date.now();
    return since;
  }),
  filter(() => !document.hidden && !isPutAway),
  share(),
);

/** A phone wakes up a moment before its network does. Some computers say "offline" for ever. */
export const lineIsBack = () =>
  navigator.onLine ? of(null) : merge(fromEvent(window, 'online'), timer(SOON)).pipe(take(1));

/** The guest is back, and what is shown can be renewed. */
export const wokenWithLine = wakeUps.pipe(switchMap(lineIsBack));
