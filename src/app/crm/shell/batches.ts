import { DestroyRef, inject, signal } from '@angular/core';

const PAUSE = 30;

/** How many entries of a long list are drawn so far: all at once would freeze a slow phone. */
export class Batches {
  readonly count = signal(0);
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly size: number) {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  start(total: number): void {
    this.count.set(0);
    this.growTo(total);
  }

  /** Keeps what is drawn, and with it the scroll position. */
  growTo(total: number): void {
    clearTimeout(this.timer);
    this.count.update((count) => count + this.size);
    if (this.count() < total) this.timer = setTimeout(() => this.growTo(total), PAUSE);
  }
}
