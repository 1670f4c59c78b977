import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { startCore } from '../../../../testing/core';
import { TextFieldComponent } from './text-field.component';

@Component({
  imports: [ReactiveFormsModule, TextFieldComponent],
  template: `
    <form [formGroup]="form">
      <app-text-field kind="code" requiredName="Code" [control]="form.controls.code" [hint]="hint()" />
      <button>Go on</button>
    </form>
  `,
})
class CodeFormComponent {
  readonly hint = input('');
  readonly form = new FormGroup({ code: new FormControl('', Validators.required) });
}

it.each([
  ['not while the guest looks for it in the mail app', '', false, false],
  ['once they go on without it', '', true, true],
  ['but not beside the words that it was sent', 'Sent', true, false],
])('an empty code is missing %s', (_case, hint, goesOn, isMissing) => {
  startCore();
  const fixture = TestBed.createComponent(CodeFormComponent);
  fixture.componentRef.setInput('hint', hint);
  fixture.detectChanges();
  const page = fixture.nativeElement as HTMLElement;
  page.querySelector('input')!.dispatchEvent(new Event('blur'));
  if (goesOn) page.querySelector('button')!.click();
  fixture.detectChanges();
  expect(page.textContent.includes('Code')).toBe(isMissing);
});
