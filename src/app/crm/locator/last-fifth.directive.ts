import {
  Directive,
  ElementRef,
  NgZone,
  afterRenderEffect,
  inject,
  input,
  output,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, audit, tap, timer } from 'rxjs';
import { followScrolling, scrollerOf } from '../../ui/behaviours/scroller';

/**
 * On a list that scrolls and has no end mark: tells each scroll down into its last fifth. Unlike `appNearEnd` it tells again
 * while the list stays as long, so that a page that has failed is asked for once more.
 */
@Directive({ selector: '[appLastFifth]' })
export class LastFifthDirective {
  /** Milliseconds between two looks at the position. */
  readonly lookEvery = input.required<number>();
  readonly rowCount = input.required<number>();
  readonly appLastFifth = output();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private lastTop = 0;
  private isDownward = false;

  constructor() {
    const { host } = this;
    // Scrolling by itself draws nothing.
    this.zone.runOutsideAngular(() =>
      new Observable<void>((scrolls) => followScrolling(host, () => scrolls.next()))
        .pipe(
          tap(() => this.noteDirection()),
          audit(() => timer(this.lookEvery())),
          takeUntilDestroyed(),
        )
        .subscribe(() => this.look()),
    );

    // On a screen that is taller than the list, nobody could scroll for more.
    afterRenderEffect(() => {
      if (!this.rowCount() || !host.clientHeight) return;
      const { scrollHeight, clientHeight } = scrollerOf(host);
      if (scrollHeight <= clientHeight) untracked(() => this.tell());
    });
  }

  private noteDirection(): void {
    const { scrollTop } = scrollerOf(this.host);
    this.isDownward = scrollTop > this.lastTop;
    this.lastTop = scrollTop;
  }

  private look(): void {
    const { scrollHeight, scrollTop, clientHeight } = scrollerOf(this.host);
    if (this.isDownward && scrollHeight - scrollTop - clientHeight <= scrollHeight / 5) this.tell();
  }

  private tell(): void {
    this.zone.run(() => this.appLastFifth.emit());
  }
}
