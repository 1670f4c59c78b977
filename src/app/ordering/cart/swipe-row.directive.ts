import { Directive, ElementRef, NgZone, inject, input } from '@angular/core';

/** In pixels: how far a row slides, and from where on a touch is a swipe. */
const REACH = 100;
const SLOP = 8;

/** Lets a row slide to the left, off what lies behind its right edge. While it is aside it has the attribute `data-swiped`. */
@Directive({
  selector: '[appSwipeRow]',
  exportAs: 'appSwipeRow',
  host: { '[class.touch-pan-y]': 'appSwipeRow()' },
})
export class SwipeRowDirective {
  /** Whether the row can be swiped. */
  readonly appSwipeRow = input(true);

  private readonly row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private offset = 0;
  private start?: { x: number; y: number; offset: number };
  private hasDragged = false;

  constructor() {
    const { row } = this;
    // Nothing but this row changes while it moves. The listeners go with the element.
    inject(NgZone).runOutsideAngular(() => {
      row.addEventListener('pointerdown', (event) => this.press(event));
      row.addEventListener('pointermove', (event) => this.drag(event));
      row.addEventListener('pointerup', () => this.release());
      row.addEventListener('pointercancel', () => this.release());
      row.addEventListener('click', (event) => this.dropTap(event), true);
    });
  }

  close(): void {
    this.moveTo(0, true);
  }

  private press({ clientX: x, clientY: y, isPrimary }: PointerEvent): void {
    this.hasDragged = false;
    if (isPrimary && this.appSwipeRow()) this.start = { x, y, offset: this.offset };
  }

  private drag({ clientX, clientY, pointerId, buttons }: PointerEvent): void {
    const { start } = this;
    if (!start) return;
    if (!buttons) return this.release();
    const left = start.x - clientX;
    if (!this.hasDragged) {
      if (Math.abs(left) < Math.max(SLOP, Math.abs(start.y - clientY))) return;
      this.hasDragged = true;
      this.row.setPointerCapture(pointerId);
    }
    this.moveTo(Math.min(Math.max(start.offset + left, 0), REACH), false);
  }

  private release(): void {
    if (this.start && this.hasDragged) this.moveTo(this.offset > REACH / 2 ? REACH : 0, true);
    this.start = undefined;
  }

  /** The end of a swipe is no tap, and a tap on a row that is aside only brings it back. A key press has no `detail`. */
  private dropTap(event: MouseEvent): void {
    if (!event.detail || (!this.hasDragged && !this.offset)) return;
    event.stopPropagation();
    if (!this.hasDragged) this.close();
  }

  private moveTo(offset: number, glides: boolean): void {
    this.offset = offset;
    this.row.style.transition = glides ? 'translate 150ms ease-out' : 'none';
    this.row.style.translate = `${-offset}px`;
    this.row.toggleAttribute('data-swiped', offset > 0);
  }
}
