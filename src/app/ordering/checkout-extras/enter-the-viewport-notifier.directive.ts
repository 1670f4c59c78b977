import {
  type AfterViewInit,
  Directive,
  ElementRef,
  NgZone,
  type OnDestroy,
  inject,
  output,
} from '@angular/core';

/** Tells whether any part of its element is on the screen: once at the start, and whenever that may have changed. */
@Directive({ selector: '[enterTheViewportNotifier]' })
export class EnterTheViewportNotifierDirective implements AfterViewInit, OnDestroy {
  readonly visibilityChange = output<'VISIBLE' | 'HIDDEN'>();

  private readonly element = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private observer?: IntersectionObserver;

  ngAfterViewInit(): void {
    const tell = (reports: IntersectionObserverEntry[]) => {
      for (const { isIntersecting } of reports)
        this.visibilityChange.emit(isIntersecting ? 'VISIBLE' : 'HIDDEN');
    };
    // Without the 0, Chromium calls an element hidden of which less than 80 % shows.
    this.observer = new IntersectionObserver((reports) => this.zone.run(() => tell(reports)), {
      threshold: [0, 0.8],
    });
    this.observer.observe(this.element);
  }

  ngOnDestroy(): void {
    this.observer?.disconnect();
  }
}
