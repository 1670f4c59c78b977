import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** Grey bars in the place of a text that is on its way. */
@Component({
  selector: 'app-loading-bars',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex animate-pulse flex-col gap-3', 'aria-hidden': 'true' },
  template: `
    @for (bar of bars(); track $index) {
      <span class="h-4 rounded-sm bg-sunken last:w-2/3"></span>
    }
  `,
})
export class LoadingBarsComponent {
  readonly count = input.required<number>();

  protected readonly bars = computed(() => Array.from({ length: this.count() }));
}
