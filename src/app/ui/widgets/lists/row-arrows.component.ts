import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  NgZone,
  type OnInit,
  inject,
  input,
  signal,
} from '@angular/core';
import { screenParts } from '../screen-parts';

/** For a mouse: arrows over both ends of a row that scrolls sideways, while there is more than fits. Their parent holds the row, too. */
@Component({
  selector: 'app-row-arrows',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'contents' },
  template: `
    @if (!(startMaxScrol() && endMaxScroll())) {
      @for (direction of [-1, 1]; track direction) {
        <button
          [appIconButton]="direction < 0 ? 'chevron_left' : 'chevron_right'"
          class="absolute hidden bg-surface text-ink shadow-card desktop:flex"
          [label]="direction < 0 ? 'buttons.previous' : 'buttons.next'"
          [class]="place() + (direction < 0 ? ' left-0' : ' right-0')"
          [class.ui-dim]="direction < 0 ? startMaxScrol() : endMaxScroll()"
          (click)="clickToScroll(direction)"
        ></button>
      }
    }
  `,
})
export class RowArrowsComponent implements OnInit {
  readonly row = input.required<HTMLElement>();
  /** Pixels for a click; most of what is in view without it. */
  readonly scrollUnit = input<number>();
  readonly place = input('top-1/2 -translate-y-1/2');

  protected readonly startMaxScrol = signal(true);
  protected readonly endMaxScroll = signal(true);
  private readonly zone = inject(NgZone);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    const row = this.row();
    const measure = () => this.measure();
    this.zone.runOutsideAngular(() => {
      // What the row holds grows without it.
      const observer = new ResizeObserver(measure);
      for (const element of [row, ...row.children]) observer.observe(element);
      row.addEventListener('scroll', measure, { passive: true });
      this.destroyRef.onDestroy(() => {
        observer.disconnect();
        row.removeEventListener('scroll', measure);
      });
    });
  }

  protected clickToScroll(direction: number): void {
    const row = this.row();
    row.scrollBy({ left: direction * (this.scrollUnit() ?? row.clientWidth * 0.8), behavior: 'smooth' });
  }

  private measure(): void {
    const { scrollLeft, clientWidth, scrollWidth } = this.row();
    this.startMaxScrol.set(scrollLeft <= 0);
    this.endMaxScroll.set(Math.round(scrollLeft + clientWidth) >= scrollWidth);
  }
}
