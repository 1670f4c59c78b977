import { signal } from '@angular/core';

/** The wait before another code may be asked for. It ends by itself. */
export class Countdown {
  /** Whole seconds. */
  readonly left = signal(0);

  private timer?: ReturnType<typeof setInterval>;

  start(seconds: number, ended?: () => void): void {
    this.stop();
    // By the clock: timers rest while the guest reads the code in another app.
    const end = Date.now() + seconds * 1000;
    this.left.set(seconds);
    this.timer = setInterval(() => {
      this.left.set(Math.round((end - Date.now()) / 1000));
      if (this.left() > 0) return;
      this.stop();
      ended?.();
    }, 1000);
  }

  stop(): void {
    clearInterval(this.timer);
    this.left.set(0);
  }
}
