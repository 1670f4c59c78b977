import { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { type Observable, of, switchMap, throwError } from 'rxjs';
import { type RequestParams, hasOwnSession } from '../../../core/http/request-builder';
import type { Member } from '../../../model/member/member';
import { pathInApp } from '../after-login';
import { type CodeRequests, type CodeRules, CodeStep } from '../forms/code-step';
import { RegisterFlow } from '../forms/register-flow';
import type { RegisterState } from '../login.service';
import { KesmirelLoginService } from './kesmirel-login.service';

const RESEND_SECONDS = 30;

const tick = () => new FormControl(false, { nonNullable: true });

/** The outside programme wants e-mail address and password with the request for a phone's code, and asks for three consents. */
export class NorvessaRegisterFlow extends RegisterFlow {
  readonly optins = new FormGroup({ optinHmb: tick(), optinOthers: tick(), optinSP: tick() });

  constructor(state: RegisterState) {
    super(state, undefined, '', inject(KesmirelLoginService));
  }

  /** The agreement has closed, and the form is back as it was. */
  protected override agreementDeclined(): void {}

  protected override makeCodeStep(): CodeStep {
    const service = inject(KesmirelLoginService);
    const { otpType, profile, passwords } = this;
    const requests: CodeRequests = {
      send: ({ email, countryCode, phone }) =>
        otpType === 'email'
          ? service.requestEmailOtpForRegistration(email)
          : service.requestPhoneOtpForRegistration(
              countryCode,
              phone,
              email || undefined,
              passwords?.value.password,
            ),
      verify: (contact, code) =>
        service.verifyCode(otpType, contact, code).pipe(
          // Without a token nothing is proven.
          switchMap((answer) =>
            answer?.token ? of(answer) : throwError(() => new HttpErrorResponse({ status: 401 })),
          ),
        ),
    };
    const phoneRules: CodeRules = {
      staysLocked: true,
      // A control that is locked or missing is not invalid.
      isReady: () => !profile.group.get('email')?.invalid && !passwords?.invalid,
      hint: passwords ? 'crm.login.register-page.kesmirel.fill-first' : undefined,
      alsoLocks: 'email',
    };
    return new CodeStep(
      otpType,
      profile,
      requests,
      RESEND_SECONDS,
      otpType === 'phone' ? phoneRules : { staysLocked: true },
    );
  }

  protected override fields(): RequestParams {
    return { ...super.fields(), ...this.optins.getRawValue() };
  }

  /** The member's own record tells what is left to do. */
  protected override withFlow(member: Member): Observable<Member | null> {
    return of(hasOwnSession(member) ? member : null);
  }

  protected override async goOn(): Promise<void> {
    await this.afterLogin.open(pathInApp(this.memberContext.returnUrl));
    this.showSuccess();
  }
}
