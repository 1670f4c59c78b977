import type { AbstractControl } from '@angular/forms';
import type { ErrorStateMatcher } from '@angular/material/core';

/** Draws a field as wrong also for an error that stands on its group, such as a phone that doesn't fit its calling code. */
export class CrossFieldErrorMatcher implements ErrorStateMatcher {
  constructor(readonly errorCode = '') {}

  isErrorState(control: AbstractControl | null, _form?: unknown): boolean {
    if (!control?.touched) return false;
    const group = control.parent;
    return control.invalid || (!!group?.invalid && group.touched && group.hasError(this.errorCode));
  }
}
