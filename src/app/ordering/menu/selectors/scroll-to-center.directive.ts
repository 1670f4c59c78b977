import { Directive, ElementRef, inject } from '@angular/core';

/** Keeps the chosen tab of a strip that scrolls sideways in the middle of the window. */
@Directive({
  selector: '[scrollToCenter]',
  host: { '(click)': 'centerClicked($event)' },
})
export class ScrollToCenterDirective {
  private readonly strip = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Without a delay the tab must be there already. */
  scrollToCenter(index: number, delay = 0): void {
    if (delay) {
      setTimeout(() => this.scrollToCenter(index), delay);
      return;
    }
    const tab = this.strip.querySelectorAll<HTMLElement>('[role=tab]')[index];
    if (tab) this.scrollToButton(tab);
  }

  scrollToButton(element: HTMLElement): void {
    this.strip.scrollTo?.({
      left: this.calcScrollToCenterValue(element, this.strip.scrollLeft),
      behavior: window.matchMedia?.('(prefers-reduced-motion: reduce)').matches ? 'auto' : 'smooth',
    });
  }

  calcScrollToCenterValue(element: HTMLElement, scrollLeft: number): number {
    const { left, width } = element.getBoundingClientRect();
    return scrollLeft + left - (window.innerWidth - width) / 2;
  }

  protected centerClicked(event: Event): void {
    const tab = (event.target as HTMLElement).closest<HTMLElement>('[role=tab]');
    if (tab) this.scrollToButton(tab);
  }
}
