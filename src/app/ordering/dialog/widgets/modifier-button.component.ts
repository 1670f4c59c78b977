import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** Opens a dialog on top of a set's, and says whether something is still to choose there. Its label is the content. */
@Component({
  selector: 'app-modifier-button',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'relative z-2 flex max-w-full' },
  template: `
    <button
      type="button"
      class="ui-btn ui-btn-secondary ui-btn-small"
      [class]="isCompleted() ? 'border-good text-good' : ''"
      (throttleClick)="pressed.emit()"
    >
      <ng-content />
      @if (isCompleted()) {
        <app-icon source="mat" name="check" size="16" />
      } @else {
        <span class="size-2 flex-none rounded-full bg-bad"></span>
        @if (isCompleted() === false) {
          <span class="sr-only">{{ 'byod.dialogs.combo-dialog.require' | translate }}</span>
        }
      }
    </button>
  `,
})
export class ModifierButtonComponent {
  /** Without one the dot only draws the eye. */
  readonly isCompleted = input<boolean>();
  readonly pressed = output();
}
