import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import {
  type AccountCheck,
  type CodeVerification,
  checkUrl,
  emailUrl,
  memberUrl,
  passwordUrl,
} from '../../../core/member/login-requests';
import type { ResetRequests } from '../forms/password-reset.component';
import { LoginService } from '../login.service';

type Id = number | string;

/** The requests that the outside programme wants otherwise. It knows no pending member: codes go by the contact alone. */
@Injectable({ providedIn: 'root' })
export class KesmirelLoginService extends LoginService {
  override verifyEmailCode(email: string, code: string): Observable<CodeVerification> {
    return this.send(emailUrl, { action: 'verify', ...this.ids, email, code });
  }

  override verifySmsCode(countryCode: string, phone: string, code: string): Observable<CodeVerification> {
    return this.send('/api/v1/menu/member/sms.json', {
      action: 'verify',
      ...this.ids,
      countryCode,
      phone,
      code,
    });
  }

  override requestPhoneOtpForRegistration(
    countryCode: string,
    phone: string,
    email?: string,
    password?: string,
  ): Observable<{ id?: Id }> {
    const fields = { verify: 'before', type: 'phone', ...this.ids, phone, countryCode, email, password };
    return this.data(memberUrl, fields, { auth: false });
  }

  override resetByOtp(
    token: string,
    password: string,
    confirm: string,
    phone?: string,
    code?: string,
  ): Observable<unknown> {
    return this.data(passwordUrl, {
      action: 'resetByOtp',
      token,
      password,
      confirm,
      ...this.ids,
      phone,
      code,
    });
  }

  /** The last step names the phone and the code once more. */
  override passwordReset(type: string): ResetRequests {
    const steps = super.passwordReset(type);
    let proof: { phone?: string; code?: string } = {};
    return {
      ...steps,
      verifyByOtp: (contact, code) => {
        proof = { phone: type === 'email' ? undefined : contact.phone, code };
        return steps.verifyByOtp(contact, code);
      },
      resetByOtp: (token, password, confirm) =>
        this.resetByOtp(token, password, confirm, proof.phone, proof.code),
    };
  }

  override checkIsRegister(
    ...[brandId, storeId, contact]: Parameters<LoginService['checkIsRegister']>
  ): Observable<AccountCheck> {
    const fields = { ...contact, ...(brandId && { brandId }), ...(storeId && { storeId }) };
    return this.data(checkUrl, fields, { method: 'put' });
  }
}
