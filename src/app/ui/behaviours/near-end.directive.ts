import { DestroyRef, Directive, ElementRef, NgZone, inject, input, output } from '@angular/core';
import { followScrolling, scrollerOf } from './scroller';

/** On an element that scrolls: tells when its end comes near, once for each length of its content. */
@Directive({ selector: '[appNearEnd]' })
export class NearEndDirective {
  /** How near, in heights of the element. */
  readonly nearEndDistance = input(1);
  readonly appNearEnd = output();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private toldAt?: number;

  constructor() {
    // Scrolling by itself draws nothing.
    const stop = this.zone.runOutsideAngular(() => followScrolling(this.host, () => this.follow()));
    inject(DestroyRef).onDestroy(stop);
  }

  private follow(): void {
    const { scrollHeight, scrollTop, clientHeight } = scrollerOf(this.host);
    const isNear =
      scrollTop > 0 && scrollHeight - scrollTop - clientHeight <= clientHeight * this.nearEndDistance();
    const isNew = this.toldAt !== scrollHeight;
    this.toldAt = isNear ? scrollHeight : undefined;
    if (isNear && isNew) this.zone.run(() => this.appNearEnd.emit());
  }
}
