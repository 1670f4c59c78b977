import { Component, ElementRef, booleanAttribute, inject, input } from '@angular/core';
import { AgreementLinksComponent } from './agreement-links.component';
import { focusFirstInvalid } from './controls';
import { loginParts } from './login-parts';
import { NewPasswordFieldsComponent } from './new-password-fields.component';
import { ProfileFieldsComponent } from './profile-fields.component';
import type { RegisterFlow } from './register-flow';

/** Draws a `RegisterFlow` in its frame. The content stands between the fields and the agreements. */
@Component({
  selector: 'app-register-form',
  imports: [AgreementLinksComponent, NewPasswordFieldsComponent, ProfileFieldsComponent, loginParts],
  host: { class: 'block h-full' },
  template: `
    <app-login-frame
      signUp
      [heading]="'crm.login.register-page.register' | translate"
      [undo]="flow().codeStep?.undo"
    >
      @let form = flow();
      <form [formGroup]="form.profile.group" (ngSubmit)="register()">
        <p class="mb-5 text-sm text-ink-soft">
          {{ 'crm.login.register-page.required-remark' | translate }}
        </p>
        <app-profile-fields [form]="form.profile" [codeStep]="form.codeStep" />
        @if (form.passwords; as passwords) {
          <app-new-password-fields
            [controls]="passwords.controls"
            [noPaste]="noPaste()"
            [last]="!form.referralCode"
          />
        }
        @if (form.referralCode; as control) {
          <app-text-field
            name="referralCode"
            autocomplete="off"
            last
            [control]="control"
            [label]="'crm.login.register-page.referral-code' | translate"
            [hint]="'crm.login.register-page.optional' | translate"
          />
        }
        <ng-content />
        @if (form.passiveAgreement.length) {
          <p class="mt-1 text-xs text-ink-soft">
            {{ 'crm.login.register-page.tnc-message' | translate }}
            <app-agreement-links trigger="register" [agreements]="form.passiveAgreement" />
          </p>
        }
        <button class="ui-btn ui-btn-primary mt-4 w-full">
          {{ 'crm.login.register-page.register-btn' | translate }}
        </button>
      </form>
    </app-login-frame>
  `,
})
export class RegisterFormComponent {
  readonly flow = input.required<RegisterFlow>();
  /** The passwords have to be typed. */
  readonly noPaste = input(false, { transform: booleanAttribute });

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected register(): void {
    this.flow().register(() => focusFirstInvalid(this.host));
  }
}
