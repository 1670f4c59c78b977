import { Directive, OnDestroy, OnInit, input, output } from '@angular/core';

/** The button that took the last tap, until its pause ends. After another one, a tap on it is no double tap. */
let paused: { button: object; end: number } | undefined;

/**
 * Lets a double tap on a pay, confirm or add button count once. The click goes no further: neither its default action nor the
 * element around it hears of it. Whoever listens to `throttleClick` need not name the directive as well.
 */
@Directive({
  selector: '[appThrottleClick], [throttleClick]',
  host: { '(click)': 'stopAndThrottle($event)' },
})
export class ThrottleClickDirective implements OnInit, OnDestroy {
  /** Milliseconds in which further clicks are dropped; read when the element starts. */
  readonly throttleTime = input(300);
  readonly throttleClick = output<MouseEvent>();

  private pause = 0;

  ngOnInit(): void {
    this.pause = this.throttleTime();
  }

  ngOnDestroy(): void {
    if (paused?.button === this) paused = undefined;
  }

  protected stopAndThrottle(event: MouseEvent): void {
    event.preventDefault();
    event.stopPropagation();
    // A busy phone hands taps over late: a second one counts if it was made well after the first had its effect.
    if (paused?.button === this && event.timeStamp < paused.end) return;
    paused = { button: this, end: new Event('').timeStamp + this.pause };
    this.throttleClick.emit(event);
  }
}
