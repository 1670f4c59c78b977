import { Component, DestroyRef, ElementRef, afterRenderEffect, inject, input, signal } from '@angular/core';
import { VisibilityObserver } from '../../ui/behaviours/track-visibility.directive';

/** How many entries of a long list are drawn so far: all at once would freeze a slow phone. */
export class Batches {
  readonly count = signal(0);

  constructor(private readonly size: number) {
    this.start();
  }

  /** For another list. One that is only renewed keeps what is drawn, and with it the scroll position. */
  start(): void {
    this.count.set(this.size);
  }

  more(): void {
    this.count.update((count) => count + this.size);
  }
}

/** The end of such a list, in a `relative` box around it. It reaches a screen upwards, so that the next entries stand before they are in view. */
@Component({
  selector: 'app-list-end',
  host: { class: 'pointer-events-none absolute bottom-0 h-screen w-px' },
  template: '',
})
export class ListEndComponent {
  readonly batches = input.required<Batches>();

  constructor() {
    const host = inject<ElementRef<Element>>(ElementRef).nativeElement;
    const observer = inject(VisibilityObserver);
    // Observed anew for each length: the end may still be near.
    afterRenderEffect(() => {
      const batches = this.batches();
      batches.count();
      observer.unobserve(host);
      observer.observe(host, (isNear) => isNear && batches.more());
    });
    inject(DestroyRef).onDestroy(() => observer.unobserve(host));
  }
}
