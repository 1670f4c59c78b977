import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { Data } from '../../model/data';
import { isMember, Member, type Membership } from '../../model/member/member';
import type { Agreement } from '../../model/member/member-records';
import { BaseService } from '../context/base.service';
import { MemberContext } from '../context/member-context';
import type { Envelope, RequestParams } from '../http/request-builder';
import type { RequestMethod } from '../http/request-method';

type Id = number | string;

/** Where a one-time code goes: a phone with its calling code, or an e-mail address. */
export interface ContactFields extends RequestParams {
  phone?: string;
  countryCode?: string;
  email?: string;
}

/** What the backend knows about an account; which fields come depends on the question. */
export interface AccountCheck {
  /** `membership` with `email` or `phone`: there is such a member. */
  exist?: { email?: boolean; phone?: boolean; membership?: boolean; code?: boolean };
  /** The steps ahead, separated by ",": "login", "verify", "fillprofile", "register". */
  flow?: string;
  /** What the member has to accept first. */
  agreements?: Agreement[];
  /** Binds a member card. */
  token?: string;
  /** The contact's record in the green-points programme. */
  gm?: unknown;
  /** How a deletion of the account is confirmed. */
  deleteFlow?: string;
}

export interface CodeVerification extends Envelope {
  /** Proves to a registration that the code was right. */
  token?: string;
  /** An existing account that has yet to complete its profile. */
  member?: Partial<Member>;
}

export interface JoinAnswer extends Envelope {
  membership?: Membership;
}

export const checkUrl = '/api/v1/login/check.json';
export const memberUrl = '/api/v1/menu/member.json';
export const passwordUrl = '/api/v1/store/password.json';
const smsUrl = '/api/v1/crm/smsverify.json';
export const emailUrl = '/api/v1/crm/emailverify.json';

const withoutSession = { auth: false };

/**
 * The requests of signing in, registering and resetting a password. They show nothing and change no state: hand a member to
 * `MemberContextManager.setMemberData`. A wrong password or code fails with status 401, which must not sign anybody out.
 */
@Injectable({ providedIn: 'root' })
export class LoginRequests extends BaseService {
  protected readonly memberContext = inject(MemberContext);

  /** About the member whose session is the current one, or `sid` while that member isn't signed in yet. */
  check(sid?: string): Observable<AccountCheck> {
    return this.data(checkUrl, { brandId: this.ownBrandId }, { sid });
  }

  checkPhoneAccount(countryCode: string, phone: string): Observable<AccountCheck> {
    const fields = { mode: 'phone', ...this.account(this.context.crm?.id), phone, countryCode };
    return this.data(checkUrl, fields, withoutSession);
  }

  checkEmailAccount(email: string): Observable<AccountCheck> {
    const fields = { mode: 'email', ...this.account(this.context.crm?.id ?? this.context.brandId), email };
    return this.data(checkUrl, fields, withoutSession);
  }

  checkIsRegister(
    brandId: Id | null | undefined,
    storeId: Id | null | undefined,
    contact: ContactFields,
  ): Observable<AccountCheck> {
    return this.data(checkUrl, { ...contact, ...(brandId && { brandId }), ...(storeId && { storeId }) });
  }

  /** The member's memberships of the brand. */
  checkMembership(sid?: string): Observable<Membership[]> {
    return this.data(
      '/api/v1/reward/membership.json',
      { brandId: this.context.brandId },
      { method: 'get', sid },
    );
  }

  /** Answers the pending member, whose id goes along when the code is verified. */
  requestPhoneOtpForRegistration(countryCode: string, phone: string, memberId?: Id): Observable<{ id?: Id }> {
    const fields = { verify: 'before', type: 'phone', ...this.ids, phone, countryCode, memberId };
    return this.data(memberUrl, fields, withoutSession);
  }

  requestEmailOtpForRegistration(email: string, memberId?: Id): Observable<{ id?: Id }> {
    const fields = { verify: 'before', type: 'email', ...this.ids, email, memberId };
    return this.data(memberUrl, fields, withoutSession);
  }

  verifySmsCode(
    countryCode: string,
    phone: string,
    code: string,
    memberId?: Id,
  ): Observable<CodeVerification> {
    const fields = { countryCode, phone, code, memberId: memberId || this.ownMemberId };
    return this.send(smsUrl, { action: 'verify', ...this.ids, ...fields });
  }

  verifyEmailCode(email: string, code: string, memberId?: Id): Observable<CodeVerification> {
    const fields = { email, code, memberId: memberId || this.ownMemberId };
    return this.send(emailUrl, { action: 'verify', ...this.ids, ...fields });
  }

  resendSmsOtpForLogin(countryCode: string, phone: string, action = 'resend'): Observable<Envelope> {
    return this.send(smsUrl, { action, ...this.ids, countryCode, phone });
  }

  resendEmailOtpForLogin(email: string, action = 'resend'): Observable<Envelope> {
    return this.send(emailUrl, { action, ...this.ids, email });
  }

  register(fields: RequestParams, token?: string): Observable<Member> {
    return this.data(this.profileUrl, { ...this.ids, join: true, token, ...fields }, { method: 'put' });
  }

  editMemberPUT(fields: RequestParams): Observable<Member> {
    return this.data(this.profileUrl, { ...fields }, { method: 'put' });
  }

  /** `brandId` is the group's id where there is no brand. */
  joinMembership(
    brandId: Id | undefined,
    marketing: boolean,
    referral?: string | null,
    sid?: string,
  ): Observable<JoinAnswer> {
    const fields = { brandId, type: 'join', marketing, referral: referral || null };
    return this.send('/api/v1/reward/activity.json', fields, { sid });
  }

  /** Sends the code for a new password; fails with "MEMBER_NOT_FOUND" when nobody has this phone. */
  requestPhoneOtp(countryCode: string, phone: string): Observable<unknown> {
    return this.data(passwordUrl, { action: 'requestOtp', ...this.ids, phone, countryCode, type: 'phone' });
  }

  requestEmailOtp(email: string): Observable<unknown> {
    return this.data(passwordUrl, { action: 'requestOtp', ...this.ids, email, type: 'email' });
  }

  /** Answers the token for `resetByOtp`. */
  verifyByOtp(contact: ContactFields, type: string, otp: string): Observable<string> {
    const fields = { action: 'verifyByOtp', ...this.ids, ...contact, token: otp, type };
    return this.send(passwordUrl, fields).pipe(map((envelope) => envelope?.['token'] as string));
  }

  resetByOtp(token: string, password: string, confirm: string): Observable<unknown> {
    return this.data(passwordUrl, { action: 'resetByOtp', token, password, confirm, ...this.ids });
  }

  quickRegistration(fields: RequestParams, brandId: Id | undefined, type = 'phone'): Observable<Member> {
    const query = new URLSearchParams({ verify: 'quickregister', brandId: String(brandId ?? ''), type });
    return this.data<object>(`${memberUrl}?${query}`, { ...fields }).pipe(map(toMember));
  }

  /** `subType` tells whether `username` is a phone or an e-mail address. */
  quickRegLogin(
    username: string,
    password: string,
    subType: string,
    countryCode?: string | null,
    brandId?: Id | null,
  ): Observable<Member> {
    const url = `/api/v1/store/login.json?${new URLSearchParams({ type: 'crm', subType })}`;
    const fields = { username, password, countryCode: countryCode || null, brandId: brandId || null };
    return this.data<object>(url, fields, withoutSession).pipe(map(toMember));
  }

  registerPushToken(token: string): Observable<unknown> {
    return this.data('/api/v1/crm/pushregister.json', { ...this.ids, token, app: '' });
  }

  protected get ids(): RequestParams {
    return { brandId: this.context.brandId, crmId: this.context.crm?.id };
  }

  /** The payload of the answer. */
  protected data<T>(url: string, params: RequestParams, options?: SendOptions): Observable<T> {
    return this.send<Envelope<T>>(url, params, options).pipe(map((envelope) => envelope?.data));
  }

  /** The whole answer; a POST with the session unless the options say otherwise. */
  protected send<T = Envelope>(
    url: string,
    params: RequestParams,
    { method = 'post', auth = true, sid }: SendOptions = {},
  ): Observable<T> {
    return this.requestBuilder.send<T>({ url, method, params, headers: { sid } }, auth);
  }

  private get ownBrandId(): Id | undefined {
    return this.context.brandId ?? this.context.crm?.brandId;
  }

  private get ownMemberId(): Id | undefined {
    const { member } = this.memberContext;
    return isMember(member) ? member.id : undefined;
  }

  private get profileUrl(): string {
    return `${memberUrl}?locale=${this.context.userLang || 'default'}`;
  }

  private account(crmId: unknown): RequestParams {
    return { brandId: this.ownBrandId, crmId, groupId: this.context.groupId };
  }
}

interface SendOptions {
  method?: RequestMethod;
  auth?: boolean;
  /** In place of the current session. */
  sid?: string;
}

function toMember(data: object): Member {
  return Data.toData(Member, data);
}
