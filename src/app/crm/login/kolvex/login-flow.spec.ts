import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { startLoginVisit } from '../../../../testing/login-visit';
import { ConfigService } from '../../../core/config/config.service';
import { findAwaitedCode } from '../../../core/routing/awaited-code';
import { NavParams } from '../../../core/routing/nav-params';
import type { Member } from '../../../model/member/member';
import { LoginExit } from './login-exit';
import { LoginFlow } from './login-flow';

const LOGIN = '/menu(modal:auth/login/brand/10)';
const member = () => ({ data: { id: 7, sessionId: 'member' } });
const otp = { loginChannels: ['kolvex', 'otp'] };

async function open(crm: object = {}, input: Record<string, unknown> = {}) {
  const visit = await startLoginVisit(crm);
  visit.routing.navigateModal('auth/login/brand/10', input);
  await visit.arrival(LOGIN);
  const flow = visit.make(() => new LoginFlow(new LoginExit(new NavParams(input))));
  flow.emailPasswordForm.setValue({
    email: 'a@mail.example',
    password: 'secret12',
    verificationCode: '123456',
  });
  const check = (exist: object, steps: string) => {
    flow.checkMembership();
    visit.answer('login/check', { data: { exist, flow: steps } });
  };
  return { ...visit, flow, check };
}

afterEach(() => vi.restoreAllMocks());

it.each([
  [{}, { type: 'crm', username: 'a@mail.example', password: 'secret12' }],
  [otp, { type: 'otp', email: 'a@mail.example', otp: '123456' }],
])('with %j it sends %j, once', async (crm, fields) => {
  const { flow, answer, arrival } = await open(crm);
  flow.loginSubmitted();
  flow.loginSubmitted();
  expect(answer('crm/login', member())).toEqual({ ...fields, sid: 'guest', brandId: '10', locale: 'multi' });
  await arrival('/menu');
});

it.each([
  [200, '', 'crm.login.login-page.login-failed'],
  [401, 'WRONG', 'crm.login.login-page.login-failed'],
  [401, 'MEMBER_NOT_FOUND', '401'],
  [503, 'Busy', '503'],
])('stays, as the guest, on status %i %s without a session', async (status, body, alert) => {
  const { flow, answer, refuse, alerts, members, router } = await open();
  flow.loginSubmitted();
  if (status === 200) answer('crm/login', { data: { id: 7 } });
  else refuse('crm/login', status, body);
  await vi.waitFor(() => expect(alerts).toEqual([alert]));
  expect([members.isMember(), TestBed.inject(ConfigService).getSessionId(), router.url]).toEqual([
    false,
    'guest',
    LOGIN,
  ]);
});

it.each([
  ['/crm/brand/10/reward?tab=used', '/crm/brand/10/reward?tab=used'],
  ['/crm/brand/10/welcome(modal:crm/brand/10/ewallet)', '/crm/brand/10/welcome(modal:crm/brand/10/ewallet)'],
  ['/crm/brand/10/welcome', '/menu(modal:crm/brand/10/home)?brandId=10'],
  ['https://elsewhere.example/crm', '/menu'],
  ['//elsewhere.example/crm', '/menu'],
])('with the return address %s it ends on %s', async (returnUrl, end) => {
  const { flow, answer, arrival, routing } = await open({}, { returnUrl });
  const navigate = vi.spyOn(routing, 'navigate');
  flow.loginSubmitted();
  answer('crm/login', member());
  await arrival(end);
  expect(JSON.stringify(navigate.mock.calls)).not.toContain('elsewhere');
});

it('takes a login also when an earlier one was answered only after this page had opened', async () => {
  const { flow, answer, arrival, members } = await open();
  members.setMember({ id: 7, sessionId: 'late' } as Member);
  flow.loginSubmitted();
  answer('crm/login', member());
  flow.loginSubmitted();
  await arrival('/menu');
});

it('leaves a guest who has gone elsewhere there when the answer comes late', async () => {
  const { flow, answer, router, routing } = await open({}, { returnUrl: '/crm/brand/10/reward' });
  flow.loginSubmitted();
  await router.navigateByUrl('/home/brand/10');
  const navigate = vi.spyOn(routing, 'navigate');
  answer('crm/login', member());
  expect(navigate).not.toHaveBeenCalled();
});

it('does not come back with a reload once its guest has left it, though the code was sent', async () => {
  const { check, answer, router } = await open(otp);
  check({ email: true, membership: true }, 'login');
  await router.navigateByUrl('/menu');
  answer('emailverify');
  expect(findAwaitedCode(10)).toBeUndefined();
});

it.each([
  [{ email: false, membership: false }, 'register'],
  [{ email: true, membership: true }, 'register'],
])('opens the registration and sends no code for %j with the flow %s', async (exist, steps) => {
  const { check, arrival, http } = await open(otp);
  check(exist, steps);
  await arrival('/menu(modal:auth/login/brand/10/register)?from=menu');
  expect(TestBed.inject(Location).getState()).toMatchObject({ email: 'a@mail.example' });
  http.expectNone(({ url }) => url.includes('emailverify'));
});

it.each([
  ['a@mail.xn--p1ai', 1],
  ['a@mail', 0],
  ['a@', 0],
  ['', 0],
])('asks for a code to "%s" %i times', async (email, times) => {
  const { flow, http } = await open(otp);
  flow.emailPasswordForm.patchValue({ email });
  flow.checkMembership();
  expect(http.match(({ url }) => url.includes('login/check'))).toHaveLength(times);
});

it('sends no code to somebody without a membership while registration is closed', async () => {
  const { check, alerts, http } = await open({ ...otp, recruitable: false });
  check({ email: true, membership: false }, 'login');
  expect(alerts).toEqual(['crm.login.login-page.register-closed']);
  http.expectNone(({ url }) => url.includes('emailverify'));
});

it('has an unfinished account verified, but logs in another address that is typed afterwards', async () => {
  const { flow, check, answer, refuse, alerts, arrival } = await open(otp);
  check({ email: true, membership: false }, 'verify');
  answer('emailverify');
  flow.loginSubmitted();
  refuse('emailverify', 401);
  await vi.waitFor(() => expect(alerts).toEqual(['crm.login.login-page.verify-failed']));
  flow.emailPasswordForm.patchValue({ email: 'b@mail.example' });
  flow.loginSubmitted();
  answer('crm/login', member());
  await arrival('/menu');
});

it('goes on signed in when the join fails, and says so', async () => {
  const { flow, check, answer, refuse, alerts, members, router } = await open(otp);
  check({ email: true, membership: false }, 'login');
  answer('emailverify');
  flow.loginSubmitted();
  answer('crm/login', member());
  refuse('reward/activity', 500);
  await vi.waitFor(() => expect(alerts).toEqual(['500']), 3000);
  expect([members.isMember(), router.url]).toEqual([true, '/menu']);
});

it('tells the opener of a guest who stays one', async () => {
  const callback = vi.fn();
  const { flow, members } = await open({}, { callback });
  flow.exit.continueAsGuest();
  await vi.waitFor(() => expect(callback).toHaveBeenCalledWith({ continueAsGuest: true }));
  expect(members.continueAsGuest).toBe(true);
});
