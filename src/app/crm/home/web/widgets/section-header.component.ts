import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { ThrottleClickDirective } from '../../../../ui/behaviours/throttle-click.directive';
import { IconComponent } from '../../../../ui/widgets/pictures/icon.component';

@Component({
  selector: 'app-section-header',
  imports: [IconComponent, ThrottleClickDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex items-end justify-between' },
  template: `
    <h2 class="ui-heading">{{ title() }}</h2>
    <button
      type="button"
      class="ui-btn ui-btn-text ui-btn-small mb-1 flex-none gap-0 pr-1"
      (throttleClick)="headerClicked.emit()"
    >
      {{ buttonText() }}
      <app-icon source="mat" name="chevron_right" [size]="20" />
    </button>
  `,
})
export class SectionHeaderComponent {
  readonly title = input.required<string>();
  readonly buttonText = input.required<string>();
  readonly headerClicked = output();
}
