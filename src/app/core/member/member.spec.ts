import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, of } from 'rxjs';
import { settle, startCore } from '../../../testing/core';
import type { Member } from '../../model/member/member';
import { ConfigService } from '../config/config.service';
import { AppContext } from '../context/app-context';
import { MemberContext } from '../context/member-context';
import { SubscribeService } from '../events/subscribe.service';
import { DeepLinkService } from '../platform/deep-link.service';
import { PlatformService } from '../platform/platform.service';
import { LocalStorageHelper } from '../storage/local-storage-helper';
import { CoreLoginService } from './core-login.service';
import { EwalletService } from './ewallet.service';
import { MemberContextManager } from './member-context-manager';

const context = { groupId: 1, brandId: 10, crm: { id: 4, features: ['stampcard'] } };
const member = (fields: object = {}) => ({ id: 7, sessionId: 'sid-7', ...fields }) as Member;

function start() {
  const core = startCore(context);
  const manager = TestBed.inject(MemberContextManager);
  const saveByodMember = vi.spyOn(TestBed.inject(DeepLinkService), 'saveByodMember').mockResolvedValue();
  return { ...core, manager, saveByodMember, memberContext: TestBed.inject(MemberContext) };
}

describe('MemberContextManager', () => {
  const devicelogin = ({ url }: { url: string }) => url.endsWith('/devicelogin.json');

  it('signs a member in everywhere, and hands only members to the host', () => {
    const { manager, memberContext, saveByodMember } = start();
    manager.setMemberData(member({ guest: true }));
    expect(saveByodMember).not.toHaveBeenCalled();
    manager.setMemberData(member({ membership: { tier: 'gold' } }));
    expect(saveByodMember).toHaveBeenCalledOnce();
    expect(TestBed.inject(ConfigService).getSessionId()).toBe('sid-7');
    expect(TestBed.inject(AppContext).isSignedIn()).toBe(true);
    expect(memberContext.membership?.tier).toBe('gold');
  });

  it('signs nobody in by a session without a person, and tells who writes the backend', async () => {
    const { manager, memberContext } = start();
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const session = { sessionId: 'sid-8', expire: 1 } as unknown as Member;
    expect(await firstValueFrom(manager.signInBy(of(session)))).toBeNull();
    expect(memberContext.isSignedIn()).toBe(false);
    expect(warn).toHaveBeenCalledWith(expect.stringContaining('"data.id"'));
  });

  it('signs the device in as a guest after a sign-out, with one request at a time', () => {
    const { http, manager, memberContext } = start();
    http.expectNone(devicelogin);
    manager.setMemberData(member());
    memberContext.logout();
    manager.checkDeviceLogin();
    http.expectOne(devicelogin).flush({ data: member({ id: 0, guest: true, sessionId: 'guest' }) });
    expect([memberContext.isGuest(), memberContext.isSignedIn()]).toEqual([true, true]);
    manager.checkDeviceLogin();
    http.expectNone(devicelogin);
  });

  it('does not replace a member who signed in while the device was being signed in', () => {
    const { http, manager, memberContext } = start();
    manager.checkDeviceLogin();
    manager.setMemberData(member());
    http.expectOne(devicelogin).flush({ data: member({ id: 0, guest: true }) });
    expect(memberContext.member?.id).toBe(7);
  });

  it('tries again after a failed device login', () => {
    const { http, manager } = start();
    const callback = vi.fn();
    manager.deviceLogin(callback);
    http.expectOne(devicelogin).flush(null, { status: 500, statusText: 'No' });
    expect(callback).toHaveBeenCalledExactlyOnceWith(null);
    manager.checkDeviceLogin();
    http.expectOne(devicelogin);
  });

  it('adopts what a host container hands over, also without a session', () => {
    const { memberContext } = start();
    const use = vi.spyOn(TestBed.inject(TranslateService), 'use');
    const bus = TestBed.inject(SubscribeService);
    bus.next('sdkMemberContext', { deviceId: 'host-device', phone: '123', language: 'ja' });
    expect(memberContext.member).toBeFalsy();
    expect(
      ['deviceId', 'kolvex-guest-phone', 'locale'].map((key) => LocalStorageHelper.getLocal(key)),
    ).toEqual(['host-device', '123', 'ja']);
    expect(use).toHaveBeenLastCalledWith('ja');
    expect(memberContext.userLang).toBe('ja');
    bus.next('sdkMemberContext', member({ name: 'Ana' }));
    expect(memberContext.member?.name).toBe('Ana');
  });

  it('tells the backend about a sign-out only from an installed app, and never fails', async () => {
    const { http, manager } = start();
    expect(await manager.nativeLogout()).toBeNull();
    vi.spyOn(TestBed.inject(PlatformService), 'getAppInfo').mockResolvedValue({ id: 'app.id' });
    const done = manager.nativeLogout();
    await settle();
    const { request } = http.expectOne(({ url }) => url.endsWith('/store/logout.json'));
    expect(request.body).toBe('brandId=10&app=app.id&locale=en');
    http.match(() => true);
    void done;
  });
});

describe('CoreLoginService', () => {
  it.each<[string, (login: CoreLoginService) => { subscribe(): unknown }, string, string]>([
    [
      'joins unless told otherwise',
      (login) => login.register({ join: false, name: 'Ana' }, 'token'),
      'PUT /api/v1/menu/member.json?locale=en',
      'brandId=10&crmId=4&join=false&token=token&name=Ana',
    ],
    [
      'signs in by code for a court',
      (login) => login.loginWithMemberId('c0de', 50, true),
      'POST /api/v1/store/login.json',
      'type=crm&subtype=code&courtId=50&code=c0de&locale=en',
    ],
    [
      'checks a phone without a session',
      (login) => login.checkPhoneAccount('123', '+65'),
      'POST /api/v1/login/check.json',
      'mode=phone&brandId=10&crmId=4&groupId=1&phone=123&countryCode=%2b65&locale=en',
    ],
  ])('%s', (_, send, target, body) => {
    const { http } = startCore(context);
    send(TestBed.inject(CoreLoginService)).subscribe();
    const { request } = http.expectOne(() => true);
    expect([`${request.method} ${request.urlWithParams}`, request.body]).toEqual([target, body]);
  });
});

describe('EwalletService', () => {
  it.each([
    [{ smallestCurrencyUnit: 2, balance: 12345 }, undefined, 123.45],
    [{ smallestCurrencyUnit: 0, balance: 1234 }, 2, 12.34],
    [{ smallestCurrencyUnit: 3, balance: 1 }, undefined, 0],
    [{ balance: 7 }, undefined, 7],
    [undefined, 2, 0],
  ])('shows the credit %j with the unit %s of the store as %s', (ecredit, smallestCurrencyUnit, shown) => {
    const { memberContext } = start();
    memberContext.member = member({ ecredit });
    const ewallet = TestBed.inject(EwalletService);
    ewallet.setVirtualStore({ smallestCurrencyUnit } as never);
    expect(ewallet.getDisplayEwalletNumber()).toBe(shown);
  });

  it('writes the new balance where it was read from', () => {
    const { memberContext } = start();
    memberContext.member = member();
    memberContext.membership = { member: { ecredit: { balance: 500 } } };
    const ewallet = TestBed.inject(EwalletService);
    ewallet.handleEwallet({ afterEcredit: 300 });
    expect(ewallet.getMemberEwallectTotal()).toBe(300);
  });

  it('signs out when the session has expired', () => {
    const { http, manager, memberContext } = start();
    manager.setMemberData(member());
    const failed = vi.fn();
    TestBed.inject(EwalletService).updateMember(undefined, failed);
    http
      .expectOne(({ urlWithParams }) => urlWithParams.includes('/crm/member.json?brandId=10&fetchAllSc=true'))
      .flush(null, { status: 401, statusText: 'Expired' });
    expect(failed).toHaveBeenCalledOnce();
    expect(memberContext.isMember()).toBe(false);
  });
});
