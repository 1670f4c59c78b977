import { Injectable, inject } from '@angular/core';
import { type Observable, ReplaySubject, map, tap } from 'rxjs';
import { ConfigService } from '../../core/config/config.service';
import { type Envelope, RequestBuilder, type RequestParams } from '../../core/http/request-builder';
import type { RequestMethod } from '../../core/http/request-method';
import type { AccountCheck } from '../../core/member/login-requests';
import { PlatformService } from '../../core/platform/platform.service';
import { Data } from '../../model/data';
import { Member } from '../../model/member/member';

type Id = number | string | null | undefined;

/** The requests of signing in with another account, and a member record of its own. Who is signed in is `MemberContext`'s to say. */
@Injectable({ providedIn: 'root' })
export class MemberService {
  member: Member | null = null;
  hasMembership = false;
  mode = 'anno';
  hadCheckMemberShip = false;
  flowArrWithApiCheckJson: string[] = [];
  offers: unknown[] = [];
  readonly memberSubscribe = new ReplaySubject<Member | null>(1);

  private readonly configService = inject(ConfigService);
  private readonly platformService = inject(PlatformService);
  private readonly requestBuilder = new RequestBuilder();

  constructor() {
    this.loadKolvexMember();
  }

  FBloginOrRegistration(
    facebookId: string,
    token: string,
    join = false,
    crmId?: Id,
    storeId?: Id,
    brandId?: Id,
    marketing?: boolean,
  ): Observable<Member> {
    const fields = { facebookId, token, join, brandId, marketing, storeId, crmId };
    return this.signIn('/api/v1/store/flogin.json', { ...fields, type: join ? 'login' : null });
  }

  googleLogin(googleId: string, token: string, crmId: Id, brandId: Id): Observable<Member> {
    const platform = this.platformService.isNative() ? this.platformService.getNativePlatform() : null;
    const fields = { googleId, token, crmId, brandId, join: true, platform };
    return this.signIn('/api/v1/store/glogin.json', fields).pipe(tap((member) => (this.member = member)));
  }

  appleLogin(
    appleId: string | undefined,
    token: string | undefined,
    authCode: string | undefined,
    appId: string | undefined,
    crmId: Id,
    brandId: Id,
    marketing: boolean,
  ): Observable<Member> {
    const fields = { appleId, token, join: true, brandId, marketing, crmId, authCode, appId, type: 'login' };
    return this.signIn('/api/v1/store/applelogin.json', fields);
  }

  manualRedeemStampCardReward(stampCardTemplateId: Id, stamp: number): Observable<Envelope> {
    const membershipId = this.member?.membership?.['id'];
    const fields = { action: 'redeemstamp', membershipId, stampCardTemplateId, stamp };
    return this.send('post', '/api/v1/reward/offer.json', fields, true);
  }

  getIsRegister(
    brandId: Id,
    storeId: Id,
    extra?: RequestParams,
    withSession = false,
  ): Observable<AccountCheck> {
    const fields = { ...extra, ...(brandId && { brandId }), ...(storeId && { storeId }) };
    return this.send<AccountCheck>('put', '/api/v1/login/check.json', fields, withSession).pipe(
      map((envelope) => envelope?.data),
    );
  }

  /** The record may be another tab's: the session stays that of whom this one shows. */
  loadKolvexMember(): void {
    const member = this.configService.getLocal<Member>('member');
    if (member) this.keep(member);
    else this.memberSubscribe.next(null);
  }

  putMember(member: Member): void {
    this.keep(member);
    if (member.sessionId) this.configService.setSessionId(member.sessionId);
  }

  getMember(): Member | null {
    return this.member;
  }

  isLogin(): boolean {
    return !!this.member;
  }

  isGuest(): boolean {
    return this.member?.method === 'device';
  }

  isMember(): boolean {
    return this.isLogin() && !this.isGuest();
  }

  isBelvanneMember(): boolean {
    return this.member?.source === 'belvanne';
  }

  isAdmin(): boolean {
    return this.member?.admin === true;
  }

  clearSession(): void {
    this.member = null;
    this.configService.clearSessionId();
    for (const key of ['session.expire', 'kolvex.member']) this.configService.setLocal(key, null);
  }

  clear(): void {
    this.clearSession();
    this.offers = [];
    this.hasMembership = false;
  }

  setHadCheckMemberShip(flag: boolean): void {
    this.hadCheckMemberShip = flag;
  }

  getIsHadCheckMemberShip(): boolean {
    return this.hadCheckMemberShip;
  }

  /** No mode needs a start of its own. */
  initMember(_mode = 'anno'): void {
    return;
  }

  setFlowWithApi(flow?: string | null): void {
    if (flow) this.flowArrWithApiCheckJson = flow.split(',');
  }

  checkFlowByKey(key: string): boolean {
    return this.flowArrWithApiCheckJson.includes(key);
  }

  isMemberNeedVerify(): boolean {
    return this.checkFlowByKey('verify') || !(this.member as { verified?: boolean } | null)?.verified;
  }

  /** The backend's flow tells of missing fields; the form is not compared with the record. */
  isNotCompletedMemberMesByRegForm(): boolean {
    return false;
  }

  gotoProfilePageCheck(): boolean {
    return (
      this.isMember() &&
      (this.isMemberNeedVerify() ||
        this.checkFlowByKey('fillprofile') ||
        this.isNotCompletedMemberMesByRegForm())
    );
  }

  getMemberCountryCode(): string | undefined {
    return this.member?.countryCode?.replace(/^\+/, '');
  }

  private keep(member: Member): void {
    this.member = member;
    this.memberSubscribe.next(member);
    this.configService.setLocal('kolvex.member', member);
  }

  private signIn(url: string, fields: RequestParams): Observable<Member> {
    return this.send<object | null>('post', url, fields, false).pipe(
      map((envelope) => {
        const member = Data.toData(Member, envelope?.data ?? {});
        if (envelope?.['sessionId']) member.sessionId = envelope['sessionId'] as string;
        return member;
      }),
    );
  }

  private send<T>(
    method: RequestMethod,
    url: string,
    params: RequestParams,
    auth: boolean,
  ): Observable<Envelope<T>> {
    return this.requestBuilder.send<Envelope<T>>({ method, url, params }, auth);
  }
}
