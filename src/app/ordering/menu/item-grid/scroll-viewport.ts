import { signal } from '@angular/core';

/**
 * An element that scrolls over sections which are only ever added at the end. The framework's viewport can do far more, and its code
 * would hold up the first dish.
 */
export class ScrollViewport {
  /** Height of the content, the sections that are not there yet included. */
  readonly totalSize = signal(0);
  /** How many sections there are, from the first one on. */
  readonly renderedCount = signal(0);

  constructor(private readonly element: HTMLElement) {}

  /** Before it is laid out it can be as high as the window. */
  getViewportSize(): number {
    return this.element.clientHeight || window.innerHeight;
  }

  measureScrollOffset(): number {
    return this.element.scrollTop;
  }

  scrollToOffset(top: number, behavior: ScrollBehavior): void {
    this.element.scrollTo({ top, behavior });
  }

  setTotalContentSize(size: number): void {
    this.totalSize.set(size);
  }

  setRenderedRange({ end }: { start: number; end: number }): void {
    this.renderedCount.update((count) => Math.max(count, end));
  }
}
