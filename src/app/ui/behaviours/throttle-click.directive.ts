import { Directive, OnDestroy, OnInit, input, output } from '@angular/core';
import { Subject, throttleTime } from 'rxjs';

/**
 * Lets a double tap on a pay, confirm or add button count once. The click goes no further: neither its default action nor the
 * element around it hears of it.
 */
@Directive({ selector: '[appThrottleClick]', host: { '(click)': 'stopAndThrottle($event)' } })
export class ThrottleClickDirective implements OnInit, OnDestroy {
  /** Milliseconds in which further clicks are dropped; read when the element starts. */
  readonly throttleTime = input(300);
  readonly throttleClick = output<MouseEvent>();

  private readonly clicks = new Subject<MouseEvent>();

  ngOnInit(): void {
    this.clicks.pipe(throttleTime(this.throttleTime())).subscribe((event) => this.throttleClick.emit(event));
  }

  ngOnDestroy(): void {
    this.clicks.complete();
  }

  protected stopAndThrottle(event: MouseEvent): void {
    event.preventDefault();
    event.stopPropagation();
    this.clicks.next(event);
  }
}
