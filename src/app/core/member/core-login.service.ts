import { Injectable } from '@angular/core';
import { Observable, map } from 'rxjs';
import { Data } from '../../model/data';
import { Member } from '../../model/member/member';
import { BaseCrmService } from '../context/base-crm.service';
import type { Envelope, RequestMethod, RequestParams } from '../http/request-builder';

type Id = number | string;

/** Where a one-time password goes. */
export interface ContactFields extends RequestParams {
  phone?: string;
  countryCode?: string;
  email?: string;
}

const checkUrl = '/api/v1/login/check.json';
const memberUrl = '/api/v1/menu/member.json';
const passwordUrl = '/api/v1/store/password.json';
const smsUrl = '/api/v1/crm/smsverify.json';
const emailUrl = '/api/v1/crm/emailverify.json';

/** The sign-in requests that ordering needs. They change no state: hand a member to `MemberContextManager.setMemberData`. */
@Injectable({ providedIn: 'root' })
export class CoreLoginService extends BaseCrmService {
  check(): Observable<unknown> {
    return this.data(checkUrl, { brandId: this.ownBrandId });
  }

  checkPhoneAccount(phone: string, countryCode: string): Observable<unknown> {
    return this.data(checkUrl, { mode: 'phone', ...this.account, phone, countryCode }, false);
  }

  checkEmailAccount(email: string): Observable<unknown> {
    return this.data(checkUrl, { mode: 'email', ...this.account, email }, false);
  }

  checkIsRegister(fields: RequestParams, brandId?: Id, storeId?: Id): Observable<unknown> {
    return this.data(checkUrl, { ...fields, brandId, storeId }, true, 'put');
  }

  requestPhoneOtpForRegistration(phone: string, countryCode: string, memberId?: Id): Observable<unknown> {
    const fields = { verify: 'before', type: 'phone', ...this.ids, phone, countryCode, memberId };
    return this.data(memberUrl, fields, false);
  }

  requestEmailOtpForRegistration(email: string, memberId?: Id): Observable<unknown> {
    return this.data(memberUrl, { verify: 'before', type: 'email', ...this.ids, email, memberId }, false);
  }

  register(fields: RequestParams, token: string): Observable<unknown> {
    return this.data(this.localeUrl, { ...this.ids, join: true, token, ...fields }, true, 'put');
  }

  editMemberPUT(fields: RequestParams): Observable<unknown> {
    return this.data(this.localeUrl, { ...fields }, true, 'put');
  }

  quickRegistration(fields: RequestParams, type = 'phone'): Observable<Member> {
    const query = `verify=quickregister&brandId=${this.context.brandId}&type=${encodeURIComponent(type)}`;
    return this.data(`${memberUrl}?${query}`, { ...fields }).pipe(map(toMember));
  }

  requestPhoneOtp(phone: string, countryCode: string): Observable<unknown> {
    return this.data(passwordUrl, { action: 'requestOtp', ...this.ids, phone, countryCode, type: 'phone' });
  }

  requestEmailOtp(email: string): Observable<unknown> {
    return this.data(passwordUrl, { action: 'requestOtp', ...this.ids, email, type: 'email' });
  }

  /** Answers the token with which the password can be reset. */
  verifyByOtp(contact: ContactFields, otp: string, type: string): Observable<string> {
    const fields = { action: 'verifyByOtp', ...this.ids, ...contact, token: otp, type };
    return this.send(passwordUrl, fields).pipe(map((envelope) => envelope['token'] as string));
  }

  resetByOtp(token: string, password: string, confirm: string): Observable<unknown> {
    return this.data(passwordUrl, { action: 'resetByOtp', token, password, confirm, ...this.ids });
  }

  verifySmsCode(countryCode: string, phone: string, code: string): Observable<Envelope> {
    return this.send(smsUrl, { action: 'verify', ...this.ids, countryCode, phone, code });
  }

  resendSmsOtpForLogin(countryCode: string, phone: string): Observable<Envelope> {
    return this.send(smsUrl, { action: 'resend', ...this.ids, countryCode, phone });
  }

  verifyEmailCode(email: string, code: string): Observable<Envelope> {
    return this.send(emailUrl, { action: 'verify', ...this.ids, email, code });
  }

  resendEmailOtpForLogin(email: string): Observable<Envelope> {
    return this.send(emailUrl, { action: 'resend', ...this.ids, email });
  }

  registerPushToken(token: string): Observable<unknown> {
    return this.data('/api/v1/crm/pushregister.json', { ...this.ids, token, app: '' });
  }

  joinMembership(brandId: Id, marketing: boolean, referral = ''): Observable<Envelope> {
    return this.send('/api/v1/reward/activity.json', { brandId, type: 'join', marketing, referral });
  }

  quickRegLogin(
    username: string,
    password: string,
    subType: string,
    countryCode?: string,
    brandId?: Id,
  ): Observable<Member> {
    const url = `/api/v1/store/login.json?type=crm&subType=${encodeURIComponent(subType)}`;
    return this.data(url, { username, password, countryCode, brandId }, false).pipe(map(toMember));
  }

  /** `id` is a brand's, or a court's with `isCourt`. */
  loginWithMemberId(code: string, id: Id, isCourt = false): Observable<Member> {
    const place = isCourt ? { courtId: id } : { brandId: id };
    const fields = { type: 'crm', subtype: 'code', ...place, code };
    return this.data('/api/v1/store/login.json', fields, false) as Observable<Member>;
  }

  private get ownBrandId(): Id | undefined {
    return this.context.brandId ?? this.context.crm?.brandId;
  }

  private get ids(): RequestParams {
    return { brandId: this.context.brandId, crmId: this.context.crm?.id };
  }

  private get account(): RequestParams {
    return { brandId: this.ownBrandId, crmId: this.context.crm?.id, groupId: this.context.groupId };
  }

  private get localeUrl(): string {
    return `${memberUrl}?locale=${this.context.userLang || 'default'}`;
  }

  private data(
    url: string,
    params: RequestParams,
    auth = true,
    method: RequestMethod = 'post',
  ): Observable<unknown> {
    return this.send(url, params, auth, method).pipe(map((envelope) => envelope?.data));
  }

  private send(
    url: string,
    params: RequestParams,
    auth = true,
    method: RequestMethod = 'post',
  ): Observable<Envelope> {
    Object.assign(this.requestBuilder, { url, method, params });
    return this.requestBuilder.auth(auth).getJson();
  }
}

function toMember(data: unknown): Member {
  return Data.toData(Member, data as object);
}
