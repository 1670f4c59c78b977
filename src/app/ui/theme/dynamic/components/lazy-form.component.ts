import { Component, input, output } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatLabel } from '@angular/material/form-field';
import { fieldParts } from '../../../widgets/controls/field-parts';

/** A contact form that only shows that a page can load and place one. */
@Component({
  selector: 'app-lazy-form',
  imports: [MatButton, MatLabel, fieldParts],
  template: `
    <form class="flex max-w-panel flex-col gap-4 p-4" [formGroup]="form" (ngSubmit)="submit()">
      <mat-form-field>
        <mat-label>Enter your Name</mat-label>
        <input matInput placeholder="Alex" formControlName="name" autocomplete="name" />
        <mat-error>You must enter a value</mat-error>
      </mat-form-field>
      <mat-form-field>
        <mat-label>Enter your email</mat-label>
        <input
          matInput
          type="email"
          placeholder="alex@example.com"
          formControlName="email"
          autocomplete="email"
        />
        <mat-error>
          {{ form.controls.email.hasError('required') ? 'You must enter a value' : 'Not a valid email' }}
        </mat-error>
      </mat-form-field>
      <button
        type="submit"
        matButton="elevated"
        class="self-start [--mat-button-protected-container-color:var(--A)] [--mat-button-protected-label-text-color:var(--AC)]"
      >
        {{ buttonTitle() }}
      </button>
    </form>
  `,
})
export class LazyFormComponent {
  readonly buttonTitle = input('Submit');
  readonly formSubmitted = output();

  protected readonly form = new FormGroup({
    name: new FormControl('', Validators.required),
    email: new FormControl('', [Validators.required, Validators.email]),
  });

  protected submit(): void {
    alert('Form submitted successfully');
  }
}
