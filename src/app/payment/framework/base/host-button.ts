import { DestroyRef, ElementRef, afterEveryRender, inject } from '@angular/core';

/** Puts a button into the place, and answers how to take it away. */
type Draw = (place: HTMLElement) => () => void;

/**
 * Keeps a wallet's own button in the element that the host holds for it. That element may come later than the wallet's answer, or
 * be drawn anew. Made within the payment component's injection context.
 */
export class HostButton {
  private readonly component = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private draw?: Draw;
  private drawn?: { place: HTMLElement; remove: () => void };

  constructor(
    private readonly id: string,
    private readonly payment: { isJsCreateCheckoutBtn: boolean },
  ) {
    afterEveryRender(() => this.follow());
    inject(DestroyRef).onDestroy(() => this.drawn?.remove());
  }

  /** Replaces the button; without `draw` there is none. */
  show(draw?: Draw): void {
    this.remove();
    this.draw = draw;
    this.follow();
  }

  private follow(): void {
    if (this.drawn?.place.isConnected) return;
    this.remove();
    const place = this.draw && this.findPlace();
    if (place) this.drawn = { place, remove: this.draw!(place) };
    this.payment.isJsCreateCheckoutBtn = !!place;
  }

  private remove(): void {
    this.drawn?.remove();
    this.drawn = undefined;
  }

  /** The nearest one of the component's own page: a top-up or a paid tier may be open over a checkout. */
  private findPlace(): HTMLElement | undefined {
    for (let around = this.component.parentElement; around?.isConnected; around = around.parentElement) {
      const place = around.querySelector<HTMLElement>(`[id="${this.id}"]`);
      if (place || isPage(around)) return place ?? undefined;
    }
    return undefined;
  }
}

/** The router puts a page behind its outlet. */
function isPage(element: Element): boolean {
  return element.previousElementSibling?.localName === 'router-outlet';
}
