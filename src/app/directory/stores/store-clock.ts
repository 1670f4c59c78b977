import { interval, map, merge, share } from 'rxjs';
import { wakeUps } from '../../core/platform/wake-ups';

const MINUTE = 60_000;

/** Moments at which stores may have opened or closed while their cards are in view. */
export const storeClock = merge(wakeUps, interval(MINUTE)).pipe(
  map(() => Date.now()),
  share(),
);
