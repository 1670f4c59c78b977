import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** Lies over a row or chip: those are buttons themselves and can't hold one. */
@Component({
  selector: 'app-modifier-minus',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'absolute top-1/2 flex -translate-y-1/2' },
  template: `
    <button
      appIconButton="remove"
      class="minus-btn size-8 touch-manipulation border border-line bg-surface"
      size="20"
      [label]="('global.stepper.minus' | translate) + ': ' + name()"
      (click)="minus.emit()"
    ></button>
  `,
})
export class ModifierMinusComponent {
  readonly name = input.required<string>();
  readonly minus = output();
}
