import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { startCore } from '../../../testing/core';
import type { Member } from '../../model/member/member';
import type { ContextRecord } from '../../model/page-global';
import { DeepLinkService } from '../platform/deep-link.service';
import { LoginRequests } from './login-requests';
import { MemberContextManager } from './member-context-manager';

type Call = (login: LoginRequests) => Observable<unknown>;

/** The request in one line, with the session that it carries, and what the caller gets of the answer. */
function exchange(call: Call, member: object = {}, context: ContextRecord = {}) {
  const { http } = startCore({ groupId: 1, brandId: 10, crm: { id: 4 }, ...context });
  vi.spyOn(TestBed.inject(DeepLinkService), 'saveByodMember').mockResolvedValue();
  TestBed.inject(MemberContextManager).setMemberData({ id: 7, sessionId: 's7', ...member } as Member);
  let answer: unknown;
  call(TestBed.inject(LoginRequests)).subscribe((value) => (answer = value));
  const sent = http.expectOne(() => true);
  sent.flush({ data: { id: 8 }, token: 'proof' });
  const { method, urlWithParams, headers, body } = sent.request;
  const parts = [method, urlWithParams.replace('/api/v1/', ''), headers.get('sid') ?? '-', body];
  return { line: parts.join(' ').replace('&locale=en', '').trim(), answer };
}

it.each<[Call, string]>([
  [
    (login) => login.checkPhoneAccount('+65', '81'),
    'POST login/check.json - mode=phone&brandId=10&crmId=4&groupId=1&phone=81&countryCode=%2b65',
  ],
  [
    (login) => login.checkIsRegister(null, 101, { email: 'a', brandId: 3 }),
    'POST login/check.json s7 email=a&brandId=3&storeId=101',
  ],
  [
    (login) => login.requestPhoneOtpForRegistration('+65', '81'),
    'POST menu/member.json - verify=before&type=phone&brandId=10&crmId=4&phone=81&countryCode=%2b65',
  ],
  [
    (login) => login.register({ brandId: 3, name: 'Ana' }, 't'),
    'PUT menu/member.json?locale=en s7 brandId=3&crmId=4&join=true&token=t&name=Ana',
  ],
  [
    (login) => login.joinMembership(1, false, ''),
    'POST reward/activity.json s7 brandId=1&type=join&marketing=false',
  ],
  [
    (login) => login.verifyByOtp({ email: 'a' }, 'email', '123'),
    'POST store/password.json s7 action=verifyByOtp&brandId=10&crmId=4&email=a&token=123&type=email',
  ],
  [
    (login) => login.quickRegistration({ password: 'p' }, 10, 'email'),
    'POST menu/member.json?verify=quickregister&brandId=10&type=email s7 password=p',
  ],
  [
    (login) => login.quickRegLogin('a', 'p', 'email'),
    'POST store/login.json?type=crm&subType=email - username=a&password=p',
  ],
  [(login) => login.checkMembership(), 'GET reward/membership.json?brandId=10 s7'],
])('request %#', (call, line) => {
  expect(exchange(call).line).toBe(line);
});

it.each([
  [{}, 9, '&memberId=9'],
  [{}, undefined, '&memberId=7'],
  [{ guest: true }, undefined, ''],
])('verifies a code of %j with the id %s', (member, memberId, sent) => {
  const { line } = exchange((login) => login.verifyEmailCode('a', '1', memberId), member);
  expect(line.split('code=1')[1]).toBe(sent);
});

it('checks an address under the id of the brand where there is no programme', () => {
  expect(exchange((login) => login.checkEmailAccount('a'), {}, { crm: undefined }).line).toContain(
    'crmId=10',
  );
});

it('hands back the token that allows a new password', () => {
  expect(exchange((login) => login.verifyByOtp({ email: 'a' }, 'email', '1')).answer).toBe('proof');
});
