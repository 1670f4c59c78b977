import { TestBed } from '@angular/core/testing';
import { startLoginVisit } from '../../../../testing/login-visit';
import { ConfigService } from '../../../core/config/config.service';
import { NativeAppleSignInService } from '../../../device/native/native-apple-sign-in.service';
import type { AppleSignIn } from '../../../device/native/shell-plugins';
import { MemberService } from '../member.service';
import { AppleLoginButtonComponent } from './provider-buttons';
import { SocialSignIn } from './social-sign-in';

const signedIn = () => ({ data: { id: 7 }, sessionId: 'member' });
const session = () => TestBed.inject(ConfigService).getSessionId();

async function start() {
  const visit = await startLoginVisit();
  const success = vi.fn();
  return { ...visit, success, signIn: visit.make(() => new SocialSignIn(success)) };
}

afterEach(() => vi.restoreAllMocks());

it.each([
  ['keeps the first membership', [{ id: 1 }, { id: 2 }], 1],
  ['joins a member who has none', [], 3],
])('%s, and does without a check that fails', async (_, list, membershipId) => {
  const { signIn, answer, refuse, members, success } = await start();
  signIn.facebookLogin('f', 't');
  expect(answer('flogin', signedIn())).toMatchObject({
    sid: null,
    facebookId: 'f',
    join: 'true',
    type: 'login',
    crmId: '4',
  });
  expect(answer('reward/membership', { data: list }).sid).toBe('member');
  if (!list.length)
    expect(answer('reward/activity', { membership: { id: 3 } })).toMatchObject({
      sid: 'member',
      marketing: 'false',
    });
  refuse('login/check', 500);
  expect([session(), members.membership, success.mock.calls.length]).toEqual([
    'member',
    { id: membershipId },
    1,
  ]);
});

it.each(['the session is missing', 'the memberships fail', 'the join fails'])(
  'leaves the guest as before when %s',
  async (trouble) => {
    const { signIn, answer, refuse, alerts, members, success } = await start();
    signIn.googleLogin('g', 't');
    answer('glogin', trouble === 'the session is missing' ? { data: { id: 7 } } : signedIn());
    if (trouble === 'the memberships fail') refuse('reward/membership', 401);
    if (trouble === 'the join fails') {
      answer('reward/membership', { data: [] });
      refuse('reward/activity', 0);
    }
    expect([session(), members.isGuest(), signIn.request.isBusy, alerts.length]).toEqual([
      'guest',
      true,
      false,
      1,
    ]);
    expect(success).not.toHaveBeenCalled();
  },
);

it("does not take over the session of another tab's member, and its copy goes with a sign-out", async () => {
  const { members } = await startLoginVisit();
  const configs = TestBed.inject(ConfigService);
  configs.setLocal('member', { id: 7, sessionId: 'other' });
  expect(TestBed.inject(MemberService).isMember()).toBe(true);
  expect([session(), !!configs.getLocal('kolvex.member')]).toEqual(['guest', true]);
  members.logout();
  expect(configs.getLocal('kolvex.member')).toBeNull();
});

it.each<[AppleSignIn | Error, string[], boolean]>([
  [{ state: 1, info: { userIdentifier: 'u', identityToken: 't', authCode: 'c' } }, [], true],
  [{ state: -1, errCode: -1, errDesc: 'Cancelled' }, [], false],
  [{ state: -1, errCode: -2, errDesc: 'Not allowed' }, ['Not allowed'], false],
  [new Error('plugin'), ['crm.login.login-page.login-failed'], false],
])("Apple's answer %j alerts %j", async (result, expected, isSent) => {
  const { signIn, alerts, answer, http } = await start();
  vi.spyOn(TestBed.inject(NativeAppleSignInService), 'login').mockImplementation(() =>
    result instanceof Error ? Promise.reject(result) : Promise.resolve(result),
  );
  const fixture = TestBed.createComponent(AppleLoginButtonComponent);
  fixture.componentRef.setInput('signIn', signIn);
  fixture.detectChanges();
  fixture.nativeElement.querySelector('button').click();
  await new Promise((resolve) => setTimeout(resolve));
  expect(alerts).toEqual(expected);
  if (isSent) expect(answer('applelogin')).toMatchObject({ appleId: 'u', token: 't', authCode: 'c' });
  else http.expectNone(({ url }) => url.includes('applelogin'));
});

it.each([
  ['glogin', 'answers'],
  ['glogin', 'fails'],
  ['reward/membership', 'answers'],
  ['reward/membership', 'fails'],
])('asks and tells nothing of a guest who has left before %s %s', async (late, end) => {
  const { routing, arrival, make, answer, refuse, alerts, http, router, members } = await startLoginVisit();
  routing.navigateModal('auth/login');
  await arrival(/auth/);
  const success = vi.fn();
  make(() => new SocialSignIn(success)).googleLogin('g', 't');
  if (late !== 'glogin') answer('glogin', signedIn());
  await router.navigateByUrl('/home');
  if (end === 'fails') refuse(late, 0);
  else answer(late, late === 'glogin' ? signedIn() : { data: [] });
  await new Promise((resolve) => setTimeout(resolve));
  expect([
    http.match(() => true).length,
    router.url,
    members.isMember(),
    success.mock.calls.length,
    alerts,
  ]).toEqual([0, '/home', false, 0, []]);
});
