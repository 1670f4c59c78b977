import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  effect,
  inject,
  output,
  signal,
} from '@angular/core';
import { PlatformService } from '../../../core/platform/platform.service';
import { screenParts } from '../../../ui/widgets/screen-parts';

export type CalendarKind = 'google' | 'IOS';

const calendars = [
  {
    kind: 'google',
    picture: 'assets/images/google-calendar.svg',
    text: 'byod.components.order-card.google-calendar',
  },
  { kind: 'IOS', picture: 'assets/images/ics-icon.svg', text: 'byod.components.order-card.apple-outlook' },
] as const;

/** Asks which calendar an order's time should go into. */
@Component({
  selector: 'app-add-to-calendar',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'relative block', '(keydown.escape)': 'showCalendarList.set(false)' },
  template: `
    <button
      type="button"
      class="ui-btn ui-btn-secondary ui-btn-small"
      [attr.aria-expanded]="showCalendarList()"
      (click)="showSelectCalendar()"
    >
      <app-icon name="calendar" size="16" />
      {{ 'byod.components.order-card.remind-me' | translate }}
    </button>
    @if (showCalendarList()) {
      <div class="ui-card absolute right-0 bottom-full z-10 mb-2 w-max border border-line">
        @for (calendar of calendars; track calendar.kind) {
          <button type="button" class="ui-row" (click)="addToCalendar(calendar.kind)">
            <img alt="" width="24" height="24" [src]="calendar.picture" />
            <span class="ui-row-text">{{ calendar.text | translate }}</span>
          </button>
        }
      </div>
    }
  `,
})
export class AddToCalendarComponent {
  readonly addToCalendarFun = output<CalendarKind>();
  readonly showCalendarList = signal(false);

  private readonly platformService = inject(PlatformService);
  /** An app's web view can't save a file. */
  protected readonly calendars = this.isSDK() ? calendars.slice(0, 1) : calendars;

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const closeFromOutside = ({ target }: Event) =>
      host.contains(target as Node) || this.showCalendarList.set(false);
    effect((onCleanup) => {
      if (!this.showCalendarList()) return;
      // On the way down: many buttons stop their click.
      document.addEventListener('click', closeFromOutside, true);
      onCleanup(() => document.removeEventListener('click', closeFromOutside, true));
    });
  }

  showSelectCalendar(): void {
    this.showCalendarList.update((isShown) => !isShown);
  }

  addToCalendar(kind: CalendarKind): void {
    this.showCalendarList.set(false);
    this.addToCalendarFun.emit(kind);
  }

  isSDK(): boolean {
    return this.platformService.isSDK() || this.platformService.isNative();
  }
}
