import { ReactiveFormsModule } from '@angular/forms';
import { MatError, MatFormField, MatHint, MatInput, MatPrefix, MatSuffix } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { TidyDirective } from '../../behaviours/tidy.directive';

/** What a form's fields are made of. */
export const fieldParts = [
  MatError,
  MatFormField,
  MatHint,
  MatInput,
  MatOption,
  MatPrefix,
  MatSelect,
  MatSuffix,
  ReactiveFormsModule,
  TidyDirective,
];
