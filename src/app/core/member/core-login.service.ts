import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import type { Member } from '../../model/member/member';
import { BaseCrmService } from '../context/base-crm.service';
import type { Envelope, RequestParams } from '../http/request-builder';
import type { RequestMethod } from '../http/request-method';
import { type ContactFields, LoginRequests } from './login-requests';

type Id = number | string;

const checkUrl = '/api/v1/login/check.json';

/**
 * The sign-in requests of the ordering side. They change no state: hand a member to `MemberContextManager.setMemberData`. Mind
 * the order of the arguments: it is not that of `LoginRequests`, which forms should use.
 */
@Injectable({ providedIn: 'root' })
export class CoreLoginService extends BaseCrmService {
  private readonly requests = inject(LoginRequests);

  check(): Observable<unknown> {
    return this.requests.check();
  }

  checkPhoneAccount(phone: string, countryCode: string): Observable<unknown> {
    return this.requests.checkPhoneAccount(countryCode, phone);
  }

  checkEmailAccount(email: string): Observable<unknown> {
    return this.requests.checkEmailAccount(email);
  }

  checkIsRegister(fields: RequestParams, brandId?: Id, storeId?: Id): Observable<unknown> {
    return this.send(checkUrl, { ...fields, brandId, storeId }, true, 'put').pipe(map(dataOf));
  }

  requestPhoneOtpForRegistration(phone: string, countryCode: string, memberId?: Id): Observable<unknown> {
    return this.requests.requestPhoneOtpForRegistration(countryCode, phone, memberId);
  }

  requestEmailOtpForRegistration(email: string, memberId?: Id): Observable<unknown> {
    return this.requests.requestEmailOtpForRegistration(email, memberId);
  }

  register(fields: RequestParams, token: string): Observable<unknown> {
    return this.requests.register(fields, token);
  }

  editMemberPUT(fields: RequestParams): Observable<unknown> {
    return this.requests.editMemberPUT(fields);
  }

  quickRegistration(fields: RequestParams, type = 'phone'): Observable<Member> {
    return this.requests.quickRegistration(fields, this.context.brandId, type);
  }

  requestPhoneOtp(phone: string, countryCode: string): Observable<unknown> {
    return this.requests.requestPhoneOtp(countryCode, phone);
  }

  requestEmailOtp(email: string): Observable<unknown> {
    return this.requests.requestEmailOtp(email);
  }

  /** Answers the token with which the password can be reset. */
  verifyByOtp(contact: ContactFields, otp: string, type: string): Observable<string> {
    return this.requests.verifyByOtp(contact, type, otp);
  }

  resetByOtp(token: string, password: string, confirm: string): Observable<unknown> {
    return this.requests.resetByOtp(token, password, confirm);
  }

  verifySmsCode(countryCode: string, phone: string, code: string): Observable<Envelope> {
    return this.send('/api/v1/crm/smsverify.json', {
      action: 'verify',
      ...this.ids,
      countryCode,
      phone,
      code,
    });
  }

  resendSmsOtpForLogin(countryCode: string, phone: string): Observable<Envelope> {
    return this.requests.resendSmsOtpForLogin(countryCode, phone);
  }

  verifyEmailCode(email: string, code: string): Observable<Envelope> {
    return this.send('/api/v1/crm/emailverify.json', { action: 'verify', ...this.ids, email, code });
  }

  resendEmailOtpForLogin(email: string): Observable<Envelope> {
    return this.requests.resendEmailOtpForLogin(email);
  }

  registerPushToken(token: string): Observable<unknown> {
    return this.requests.registerPushToken(token);
  }

  joinMembership(brandId: Id, marketing: boolean, referral = ''): Observable<Envelope> {
    return this.send('/api/v1/reward/activity.json', { brandId, type: 'join', marketing, referral });
  }

  quickRegLogin(...account: Parameters<LoginRequests['quickRegLogin']>): Observable<Member> {
    return this.requests.quickRegLogin(...account);
  }

  /** `id` is a brand's, or a court's with `isCourt`. */
  loginWithMemberId(code: string, id: Id, isCourt = false): Observable<Member> {
    const place = isCourt ? { courtId: id } : { brandId: id };
    const fields = { type: 'crm', subtype: 'code', ...place, code };
    return this.send('/api/v1/store/login.json', fields, false).pipe(map(dataOf)) as Observable<Member>;
  }

  private get ids(): RequestParams {
    return { brandId: this.context.brandId, crmId: this.context.crm?.id };
  }

  private send(
    url: string,
    params: RequestParams,
    auth = true,
    method: RequestMethod = 'post',
  ): Observable<Envelope> {
    return this.requestBuilder.send({ url, method, params }, auth);
  }
}

function dataOf(envelope: Envelope | null): unknown {
  return envelope?.data;
}
