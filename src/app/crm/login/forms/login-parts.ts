import { ReactiveFormsModule } from '@angular/forms';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { LoginFrameComponent } from './login-frame.component';
import { LoginLogoComponent } from './login-logo.component';
import { PhoneFieldComponent } from './phone-field.component';
import { TextFieldComponent } from './text-field.component';

/** What the pages with an account's form are made of. */
export const loginParts = [
  LoginFrameComponent,
  LoginLogoComponent,
  PhoneFieldComponent,
  ReactiveFormsModule,
  TextFieldComponent,
  screenParts,
];
