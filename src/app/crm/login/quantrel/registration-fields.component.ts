import { Component, ElementRef, inject, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { focusFirstInvalid } from '../forms/controls';
import { MarketingTickComponent } from '../forms/marketing-tick.component';
import { NewPasswordFieldsComponent } from '../forms/new-password-fields.component';
import { ProfileFieldsComponent } from '../forms/profile-fields.component';
import type { RegistrationForm } from './registration-form';

/** Draws a `RegistrationForm` with its button. */
@Component({
  selector: 'app-registration-fields',
  imports: [MarketingTickComponent, NewPasswordFieldsComponent, ProfileFieldsComponent, ReactiveFormsModule],
  host: { class: 'block pt-2' },
  template: `
    <form [formGroup]="form().group" (ngSubmit)="submit()">
      <app-profile-fields [form]="form().profile" />
      <app-new-password-fields last [controls]="form().passwords.controls" />
      <app-marketing-tick [control]="form().marketing" />
      <button class="ui-btn ui-btn-primary w-full">{{ button() }}</button>
    </form>
  `,
})
export class RegistrationFieldsComponent {
  readonly form = input.required<RegistrationForm>();
  readonly button = input.required<string>();
  /** Also when the form is invalid. */
  readonly submitted = output();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected submit(): void {
    this.form().group.markAllAsTouched();
    focusFirstInvalid(this.host);
    this.submitted.emit();
  }
}
