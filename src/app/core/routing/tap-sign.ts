import { Injectable, NgZone, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { isNavigationEnd } from './navigation-end';

/** Marks the thing that was tapped while its page or code is on the way: the tap would seem lost on a slow line. */
@Injectable({ providedIn: 'root' })
export class TapSign {
  private readonly router = inject(Router);
  private readonly zone = inject(NgZone);
  private thing?: Element;
  /** What has begun, and what has not ended of it beside the way to a page. */
  private begun = 0;
  private open = 0;
  private tapped?: Element;
  /** Whose dialogs are on the way. */
  private readonly opening = new Set<Element | undefined>();

  constructor() {
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.begun++;
      else if (isNavigationEnd(event)) this.renew();
    });
    addEventListener('click', (event) => this.take(event), true);
  }

  /** For a dialog's code. It opens once, however often its button is tapped until then. */
  duringDialog<T>(work: Promise<T>): Promise<T> {
    const { tapped } = this;
    this.opening.add(tapped);
    return this.during(work).finally(() => this.opening.delete(tapped));
  }

  /** For code that a tap waits for. */
  during<T>(work: Promise<T>): Promise<T> {
    this.begun++;
    this.open++;
    return work.finally(() => {
      this.open--;
      this.renew();
    });
  }

  private take(event: Event): void {
    const target = event.target as Element;
    const thing = target.closest('a, button, label') ?? target;
    if (this.opening.has(thing)) {
      event.preventDefault();
      event.stopPropagation();
    } else {
      this.tapped = thing;
      this.renew(thing);
    }
  }

  /** Once whatever follows from the tap, or from what has ended, has begun. */
  private renew(tapped?: Element): void {
    const { begun } = this;
    this.zone.runOutsideAngular(() =>
      setTimeout(() => {
        if (tapped && this.begun > begun) {
          this.mark(false);
          this.thing = tapped;
        }
        this.mark(this.open > 0 || !!this.router.currentNavigation());
      }),
    );
  }

  private mark(isAwaited: boolean): void {
    this.thing?.toggleAttribute('data-awaited', isAwaited);
    if (!isAwaited) this.thing = undefined;
  }
}
