import { signal } from '@angular/core';
import { scrollerOf } from '../../../ui/behaviours/scroller';

/**
 * An element with sections which are only ever added at the end, and which scrolls over them itself or moves with the document. The
 * framework's viewport can do far more, and its code would hold up the first dish.
 */
export class ScrollViewport {
  /** Height of the content, the sections that are not there yet included. */
  readonly totalSize = signal(0);
  /** How many sections there are, from the first one on. */
  readonly renderedCount = signal(0);

  private top?: number;

  constructor(
    private readonly element: HTMLElement,
    /** Of the bars that stay above the sections where the document scrolls. */
    private readonly barsHeight = () => 0,
  ) {}

  /** Before it is laid out it can be as high as the window. */
  getViewportSize(): number {
    return scrollerOf(this.element).clientHeight || window.innerHeight;
  }

  measureScrollOffset(): number {
    if (scrollerOf(this.element) === this.element) return this.element.scrollTop;
    return Math.max(0, this.barsHeight() - this.element.getBoundingClientRect().top);
  }

  scrollToOffset(top: number, behavior: ScrollBehavior): void {
    const scroller = scrollerOf(this.element);
    const above = scroller === this.element ? 0 : this.startInDocument(scroller);
    scroller.scrollTo({ top: above + top, behavior });
  }

  /** The sections stay under the finger when something above them has grown. */
  scrollBy(way: number): void {
    scrollerOf(this.element).scrollTop += way;
  }

  /** For what grows above an element that scrolls by itself: it has been moved. */
  staysPut(): void {
    const { element } = this;
    if (scrollerOf(element) !== element || !element.clientHeight) return;
    const { top } = element.getBoundingClientRect();
    // Also writing the same place makes the browser lay out the page.
    if (this.top !== undefined && top !== this.top) this.scrollBy(top - this.top);
    this.top = top;
  }

  setTotalContentSize(size: number): void {
    this.totalSize.set(size);
  }

  setRenderedRange({ end }: { start: number; end: number }): void {
    this.renderedCount.update((count) => Math.max(count, end));
  }

  private startInDocument(scroller: Element): number {
    return scroller.scrollTop + this.element.getBoundingClientRect().top - this.barsHeight();
  }
}
