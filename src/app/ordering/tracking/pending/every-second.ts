import { DestroyRef, inject } from '@angular/core';

/**
 * Tells each second how many have passed since the page was first shown, and ends with the component that has made it. It reads the clock:
 * timers sleep while the guest is in their banking app.
 */
export class EverySecond {
  private timer?: ReturnType<typeof setInterval>;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.stop());
  }

  start(tick: (passed: number) => void): void {
    const { shownAt } = (history.state ?? {}) as { shownAt?: number };
    const began = shownAt ?? Date.now();
    this.timer = setInterval(() => tick(Math.round((Date.now() - began) / 1000)), 1000);
  }

  stop(): void {
    clearInterval(this.timer);
  }
}
