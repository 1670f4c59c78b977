import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { screenParts } from '../../../../ui/widgets/screen-parts';

/** A heading over some of a list, with the way to all of it. Takes texts or their keys. */
@Component({
  selector: 'app-section-header',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex items-end justify-between' },
  template: `
    <h2 class="ui-heading">{{ title() | translate }}</h2>
    <button
      type="button"
      class="ui-btn ui-btn-text ui-btn-small mb-1 flex-none gap-0 pr-1"
      (throttleClick)="headerClicked.emit()"
    >
      {{ buttonText() | translate }}
      <app-icon source="mat" name="chevron_right" [size]="20" />
    </button>
  `,
})
export class SectionHeaderComponent {
  readonly title = input.required<string>();
  readonly buttonText = input.required<string>();
  readonly headerClicked = output();
}
