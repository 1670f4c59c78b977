import { Injectable, computed, signal } from '@angular/core';
import {
  type Observable,
  type ObservableInput,
  Subject,
  catchError,
  defer,
  finalize,
  firstValueFrom,
  fromEvent,
  merge,
  switchMap,
  take,
  timer,
} from 'rxjs';

const FIRST_PAUSE = 2000;
const LONGEST_PAUSE = 16_000;

/** An `import()` failed for want of the file; some servers send a page in its place. Each browser says it in its own words. */
export function isOutOfReach(error: unknown): boolean {
  return /dynamically imported module|importing a module script|javascript mime type/i.test(String(error));
}

/** Knows when a part of the app can't be downloaded; the root component says so. */
@Injectable({ providedIn: 'root' })
export class LateCode {
  private readonly waiting = signal(0);
  private readonly hasFailed = signal(false);
  private readonly isHidden = signal(false);
  private readonly taps = new Subject<void>();

  readonly isMissing = computed(() => this.hasFailed() || (this.waiting() > 0 && !this.isHidden()));

  /** What the guest has just asked for did not come. */
  tell(): void {
    this.hasFailed.set(true);
  }

  /** For what the screen needs without a tap: tries until it is there, and the guest is told meanwhile. */
  keepTrying<T>(load: () => Promise<T>, mayPass = isOutOfReach): Promise<T> {
    return firstValueFrom(this.keepAsking(load, mayPass));
  }

  /** The same until nobody waits for it any more. */
  keepAsking<T>(load: () => ObservableInput<T>, mayPass: (error: unknown) => boolean): Observable<T> {
    let isCounted = false;
    const ask = (pause: number): Observable<T> =>
      defer(load).pipe(
        catchError((error: unknown) => {
          if (!mayPass(error)) throw error;
          if (!isCounted) {
            isCounted = true;
            this.waiting.update((count) => count + 1);
            this.isHidden.set(false);
          }
          return merge(timer(pause), fromEvent(window, 'online'), this.taps).pipe(
            take(1),
            switchMap(() => ask(Math.min(pause * 2, LONGEST_PAUSE))),
          );
        }),
      );
    return ask(FIRST_PAUSE).pipe(
      finalize(() => {
        if (isCounted) this.waiting.update((count) => count - 1);
      }),
    );
  }

  /** The guest goes on: this tap either works or tells anew. */
  tryAgain(): void {
    this.hasFailed.set(false);
    this.taps.next();
  }

  dismiss(): void {
    this.hasFailed.set(false);
    this.isHidden.set(true);
  }

  /** The build sends the download of every `@defer` block here: see tools/patient-blocks.mjs. */
  serveBlocks(): void {
    Object.assign(globalThis, { loadBlock: (load: () => Promise<unknown>) => this.keepTrying(load) });
  }
}
