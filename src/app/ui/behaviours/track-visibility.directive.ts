import { Directive, ElementRef, Injectable, NgZone, OnDestroy, OnInit, inject, output } from '@angular/core';

/** One observer for all elements of the app: a menu has a thousand of them. */
@Injectable({ providedIn: 'root' })
export class VisibilityObserver {
  private readonly zone = inject(NgZone);
  private readonly listeners = new WeakMap<Element, (visible: boolean) => void>();
  private observer?: IntersectionObserver;

  /** The listener is called outside change detection. */
  observe(element: Element, listener: (visible: boolean) => void): void {
    this.listeners.set(element, listener);
    this.zone.runOutsideAngular(() => {
      this.observer ??= new IntersectionObserver((entries) => {
        for (const entry of entries) this.listeners.get(entry.target)?.(entry.isIntersecting);
      });
      this.observer.observe(element);
    });
  }

  unobserve(element: Element): void {
    this.listeners.delete(element);
    this.observer?.unobserve(element);
  }
}

/** Tells when its element comes into view and leaves it. A handler that changes what is drawn asks for a redraw itself. */
@Directive({ selector: '[appTrackVisibility]' })
export class TrackVisibilityDirective implements OnInit, OnDestroy {
  /** Spelt as its listeners know it. */
  readonly visibile = output<true>();
  /** Only after the element has been in view. */
  readonly hidden = output<false>();

  private readonly element = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly observer = inject(VisibilityObserver);
  private entered = false;

  ngOnInit(): void {
    this.observer.observe(this.element, (visible) => {
      if (visible) {
        this.entered = true;
        this.visibile.emit(true);
      } else if (this.entered) {
        this.hidden.emit(false);
      }
    });
  }

  ngOnDestroy(): void {
    this.observer.unobserve(this.element);
  }
}
