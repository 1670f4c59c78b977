import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../../../../ui/widgets/pictures/icon.component';

const SCROLL_UNIT = 100;

/** A row that scrolls sideways; for a mouse it can have arrows while there is more than fits. */
@Component({
  selector: 'app-scroll-row',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'relative block' },
  template: `
    <div #row class="no-scrollbar -mx-edge flex gap-2 overflow-x-auto px-edge py-1" (scroll)="measure()">
      <ng-content />
    </div>
    @if (arrows() && !(startMaxScrol() && endMaxScroll())) {
      @for (direction of [-1, 1]; track direction) {
        <button
          type="button"
          class="icon-button absolute top-1/3 hidden bg-surface shadow-card desktop:flex"
          [class]="direction < 0 ? 'left-0' : 'right-0'"
          [class.ui-dim]="direction < 0 ? startMaxScrol() : endMaxScroll()"
          [attr.aria-label]="(direction < 0 ? 'buttons.previous' : 'buttons.next') | translate"
          (click)="clickToScroll(direction)"
        >
          <app-icon source="mat" [name]="direction < 0 ? 'chevron_left' : 'chevron_right'" [size]="24" />
        </button>
      }
    }
  `,
})
export class ScrollRowComponent {
  readonly arrows = input(false);

  protected readonly startMaxScrol = signal(true);
  protected readonly endMaxScroll = signal(true);
  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');

  constructor() {
    const observer = new ResizeObserver(() => this.measure());
    afterNextRender(() => observer.observe(this.row().nativeElement));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  protected clickToScroll(direction: number): void {
    this.row().nativeElement.scrollBy({ left: direction * SCROLL_UNIT, behavior: 'smooth' });
  }

  protected measure(): void {
    const { scrollLeft, clientWidth, scrollWidth } = this.row().nativeElement;
    this.startMaxScrol.set(scrollLeft <= 0);
    this.endMaxScroll.set(Math.round(scrollLeft + clientWidth) >= scrollWidth);
  }
}
