import { ChangeDetectionStrategy, Component, ElementRef, inject, input, output } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';

const steps: Record<string, number | undefined> = {
  ArrowRight: 1,
  ArrowLeft: -1,
  Home: -Infinity,
  End: Infinity,
};

/** Tabs in a row that scrolls sideways. */
@Component({
  selector: 'app-tab-strip',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'tablist',
    class: 'tab-bar no-scrollbar flex overflow-x-auto px-2',
    '(keydown)': 'moveFocus($event)',
  },
  template: `
    @for (record of records(); track $index) {
      @let isSelected = $index === selectedIndex();
      <button
        type="button"
        role="tab"
        class="label-wrapper h-11 flex-none rounded-full px-0.5 -outline-offset-2"
        [attr.aria-selected]="isSelected"
        [tabIndex]="isSelected ? 0 : -1"
        (click)="focusChange.emit($index); tapped.emit($index)"
      >
        <span
          class="btn-tab flex h-8 items-center gap-2 rounded-full px-3 whitespace-nowrap transition-colors {{
            isSelected ? 'selected-' : 'unselected-'
          }}{{ kind() }} {{ isSelected ? 'brand-fill font-semibold' : 'text-ink-soft' }}"
        >
          @if (picture()(record); as address) {
            <span class="-ml-3 w-8"><app-img class="rounded-full" [src]="address" [pw]="200" /></span>
          }
          <span [class]="nameClass()">{{ record | i18n: language() }}</span>
        </span>
      </button>
    }
  `,
})
export class TabStripComponent {
  readonly records = input.required<readonly object[]>();
  readonly selectedIndex = input(0);
  readonly language = input<string | null>();
  /** Address of the small picture before a name. */
  readonly picture = input<(record: object) => string | null | undefined>(() => null);
  readonly kind = input<'cat' | 'cat-group'>('cat');
  readonly nameClass = input('tab-button');
  /** The guest moved to a tab, by a tap or with the keyboard. */
  readonly focusChange = output<number>();
  /** After the change: the guest wants to see what belongs to the tab, and no further one. */
  readonly tapped = output<number>();

  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected moveFocus(event: KeyboardEvent): void {
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    const tabs = [...this.element.querySelectorAll<HTMLElement>('[role=tab]')];
    // Keys may follow each other faster than the selection is drawn.
    const focused = tabs.indexOf(event.target as HTMLElement);
    const from = focused < 0 ? this.selectedIndex() : focused;
    const index = Math.max(0, Math.min(from + step, tabs.length - 1));
    tabs[index]?.focus();
    this.focusChange.emit(index);
  }
}
