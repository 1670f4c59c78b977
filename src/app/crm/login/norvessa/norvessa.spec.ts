import { TestBed } from '@angular/core/testing';
import { startLoginVisit } from '../../../../testing/login-visit';
import { NorvessaLoginPageComponent } from './norvessa-login-page.component';
import { NorvessaRegisterFlow } from './norvessa-register-flow';

const phoneField = { name: 'phone', input: 'phone', required: true };
const form = {
  countryCode: '+65',
  regFields: [{ name: 'email', input: 'email', required: true }, phoneField],
};

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('the login', () => {
  async function open(crm: object = {}, settings: object = {}) {
    const visit = await startLoginVisit(crm, { form, config: { data: { ...settings } } });
    const page = TestBed.createComponent(NorvessaLoginPageComponent).componentInstance;
    page.entries.form.patchValue({ email: 'a@mail.example', phone: '91234567' });
    return { ...visit, page, entries: page.entries };
  }

  it.each([
    ['an unknown account', {}, { email: false, membership: false }, 'register', 1, /register$/],
    ['one that has to register', {}, { email: true, membership: true }, 'register', 1, /register$/],
    ['a closed programme', { recruitable: false }, { email: true, membership: false }, 'login', 1, /menu$/],
    ['one that can sign in unverified', {}, { email: true, membership: true }, 'login,verify', 2, /menu$/],
    ['an unfinished one', {}, { email: true, membership: true }, 'fillprofile,register', 3, /menu$/],
  ])('leads on from the check of %s', async (_, crm, exist, flow, stage, page) => {
    const login = await open(crm);
    login.page.checkMembership();
    expect(login.answer('login/check', { data: { exist, flow } }).sid).toBeNull();
    await vi.waitFor(() => expect(login.router.url.replace(')', '')).toMatch(page));
    expect(login.entries.stage()).toBe(stage);
    expect(login.http.match(({ url }) => url.includes('emailverify'))).toHaveLength(stage === 3 ? 1 : 0);
    expect(login.alerts).toHaveLength('recruitable' in crm ? 1 : 0);
  });

  it.each([
    [{ hideLoginPageEmailInput: true }, 'phone'],
    [
      { hideLoginPageEmailInput: true, hideLoginPagePhoneInput: true, crm: { initLoginType: 'phone' } },
      'email',
    ],
  ])('with %j asks for the %s', async (settings, type) => {
    expect((await open({}, settings)).entries.loginType).toBe(type);
  });

  it('sends one login for two taps, and stays when the answer has no session', async () => {
    const { page, answer, alerts, members } = await open({ type: 'norvessa' });
    page.loginSubmitted();
    page.loginSubmitted();
    expect(answer('store/login', { data: { id: 7 } })).toMatchObject({
      username: 'a@mail.example',
      type: 'crm',
    });
    expect([alerts, members.isMember()]).toEqual([['crm.login.login-page.login-failed'], false]);
  });

  it.each([
    ['joins after a failure without a second login', undefined, true],
    ['goes on when only the answer was lost', { status: 'active' }, false],
  ])('%s', async (_, membership, joinsAgain) => {
    const { page, entries, answer, refuse, http } = await open({ loginChannels: ['otp'] });
    page.checkMembership();
    answer('login/check', { data: { exist: { email: true, membership: false }, flow: 'login' } });
    answer('emailverify');
    entries.form.patchValue({ verificationCode: '123456' });
    page.loginSubmitted();
    answer('store/login', { data: { id: 7, sessionId: 'member' } });
    refuse('activity', 0);

    page.loginSubmitted();
    http.expectNone(({ url }) => url.includes('store/login'));
    answer('crm/member', { data: { id: 7, membership } });
    if (joinsAgain) answer('activity', { membership: { status: 'active' } });
    page.loginSubmitted();
    expect(http.match(({ url }) => /login|activity|crm.member/.test(url))).toEqual([]);
  });

  it("doesn't join an account for the check of another", async () => {
    const { page, entries, answer, http, members } = await open({ type: 'norvessa', loginChannels: ['otp'] });
    page.checkMembership();
    answer('login/check', { data: { exist: { email: true, membership: false }, flow: 'login' } });
    answer('emailverify');
    expect(entries.isNewMembership).toBe(true);
    entries.form.patchValue({ email: 'b@mail.example', verificationCode: '123456' });
    page.loginSubmitted();
    const sent = answer('store/login', { data: { id: 7, sessionId: 'member' } });
    expect(sent).toMatchObject({ email: 'b@mail.example', type: 'otp', otp: '123456' });
    expect(members.isMember()).toBe(true);
    http.expectNone(({ url }) => url.includes('activity'));
  });
});

describe("the registration's code", () => {
  async function open(
    crm: object = {},
    regFields = form.regFields,
    phone = { countryCode: '+65', phone: '91234567' },
  ) {
    const visit = await startLoginVisit(crm, { form: { ...form, regFields } });
    const flow = visit.make(() => new NorvessaRegisterFlow({ email: 'a@mail.example', ...phone }));
    flow.passwords?.setValue({ password: 'secret12', confirm: 'secret12' });
    return { ...visit, flow, step: flow.codeStep! };
  }

  it.each([
    ['without passwords', { loginChannels: ['otp'] }, undefined, undefined],
    ['without an e-mail field', {}, [phoneField], undefined],
    ['for any country of a calling code', {}, undefined, { countryCode: '+44', phone: '7400123456' }],
  ])('can be asked for %s', async (_, crm, regFields, phone) => {
    expect((await open(crm, regFields, phone)).step.canAsk).toBe(true);
  });

  it('frees the e-mail address after a failure, and can be asked for again with a new password', async () => {
    const { flow, step, answer, refuse } = await open();
    const { email } = flow.profile.group.controls;
    vi.useFakeTimers();
    step.getOtp();
    refuse('menu/member', 500);
    expect(email.enabled).toBe(true);
    step.getOtp();
    answer('menu/member');
    flow.passwords?.setValue({ password: 'other123', confirm: 'other123' });
    vi.advanceTimersByTime(30_000);
    step.getOtp();
    expect(answer('menu/member')).toMatchObject({ sid: null, email: 'a@mail.example', password: 'other123' });
  });

  it('proves nothing without a token', async () => {
    const { step, answer } = await open();
    step.getOtp();
    answer('menu/member');
    step.verificationCode.setValue('123456');
    step.handleVerifyCodeInput();
    answer('member/sms');
    expect([step.isProven(), step.verificationCode.hasError('codeIncorrect')]).toEqual([false, true]);
  });
});
