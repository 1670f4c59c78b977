import { ReactiveFormsModule } from '@angular/forms';
import { MatError, MatFormField, MatInput, MatPrefix, MatSuffix } from '@angular/material/input';
import { TidyDirective } from '../../behaviours/tidy.directive';

/** What a form's fields for typing are made of. */
export const fieldParts = [
  MatError,
  MatFormField,
  MatInput,
  MatPrefix,
  MatSuffix,
  ReactiveFormsModule,
  TidyDirective,
];
