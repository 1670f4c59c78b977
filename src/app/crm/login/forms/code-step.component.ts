import { Component, Injector, afterNextRender, inject, input, viewChild } from '@angular/core';
import type { ErrorStateMatcher } from '@angular/material/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import type { CodeStep } from './code-step';
import { TextFieldComponent } from './text-field.component';

/** The button that asks for a code, and the field for it. */
@Component({
  selector: 'app-code-step',
  imports: [TextFieldComponent, screenParts],
  host: { class: 'block' },
  template: `
    @let state = step();
    @let isProven = state.proof() === 'done';
    <button
      type="button"
      class="otp-btn ui-btn ui-btn-secondary mb-5 w-full"
      [class]="isProven ? 'bg-[#1bbb8f] text-black' : ''"
      [disabled]="!state.canAsk"
      (click)="ask()"
    >
      @if (isProven) {
        <app-icon source="mat" name="check" [size]="20" />
        {{ 'crm.login.register-page.msg.code-passed' | translate }}
      } @else if (state.isOtpLoading()) {
        {{ 'crm.login.register-page.otp-btn-loading' | translate }}
      } @else if (state.countdown.left(); as time) {
        {{ 'crm.login.register-page.resend-code' | translate: { time } }}
      } @else {
        {{ 'crm.login.register-page.otp-btn' | translate }}
      }
    </button>
    @if (state.rules.hint && !state.showVerification()) {
      <p class="-mt-3 mb-4 text-center text-xs text-ink-soft">{{ state.rules.hint | translate }}</p>
    }
    @if (state.showVerification()) {
      <app-text-field
        kind="code"
        name="code"
        [codeLength]="state.length"
        [control]="state.verificationCode"
        [matcher]="matcher"
        [label]="'crm.login.register-page.verify-code' | translate"
        [readonly]="state.proof() === 'checking' || state.isProven()"
        (input)="state.handleVerifyCodeInput()"
      />
    }
  `,
})
export class CodeStepComponent {
  readonly step = input.required<CodeStep>();

  /** The field may come only after the form was submitted for the first time: it is not wrong from the start. */
  protected readonly matcher: ErrorStateMatcher = {
    isErrorState: (control) => !!control?.invalid && control.touched,
  };

  private readonly injector = inject(Injector);
  private readonly field = viewChild(TextFieldComponent);

  protected ask(): void {
    this.step().getOtp();
    afterNextRender(() => this.field()?.focus(), { injector: this.injector });
  }
}
