import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { MatFormField, MatOption, MatSelect } from '@angular/material/select';

@Component({
  selector: 'app-option-select',
  imports: [MatFormField, MatOption, MatSelect],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <p class="ui-label">{{ label() }}</p>
    <mat-form-field appearance="outline">
      <mat-select [aria-label]="label()" [(value)]="value">
        @for (option of options(); track option) {
          <mat-option [value]="option">{{ titles()[$index] ?? option }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
})
export class OptionSelectComponent<T extends string> {
  readonly label = input.required<string>();
  readonly options = input.required<readonly T[]>();
  readonly titles = input<readonly (string | undefined)[]>([]);
  readonly value = model.required<T>();
}
