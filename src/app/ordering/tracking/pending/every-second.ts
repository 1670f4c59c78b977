import { DestroyRef, inject } from '@angular/core';

/**
 * Tells each second how many have passed since it was started, and ends with the component that has made it. It reads the clock:
 * timers sleep while the guest is in their banking app.
 */
export class EverySecond {
  private timer?: ReturnType<typeof setInterval>;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.stop());
  }

  start(tick: (passed: number) => void): void {
    const began = Date.now();
    this.timer = setInterval(() => tick(Math.round((Date.now() - began) / 1000)), 1000);
  }

  stop(): void {
    clearInterval(this.timer);
  }
}
