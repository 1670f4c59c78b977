import { Component, input, output } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** A code or coupon that the order has, and the one button that takes it off. */
@Component({
  selector: 'app-applied-benefit',
  imports: [screenParts],
  host: { class: 'flex min-h-11 items-center gap-3' },
  template: `
    <app-icon class="text-good" source="mat" name="check_circle" size="24" />
    <span class="ui-row-text font-semibold">{{ name() }}</span>
    <button
      appIconButton="delete_outline"
      class="-mr-2.5 text-ink-soft"
      size="22"
      [label]="('buttons.remove' | translate) + ' ' + name()"
      (click)="$event.detail > 1 || removed.emit()"
    ></button>
  `,
})
export class AppliedBenefitComponent {
  readonly name = input.required<string>();
  readonly removed = output();
}
