import { startLoginVisit } from '../../../../testing/login-visit';
import { QuantrelRegisterFlow } from './register-flow';

const email = 'a@mail.example';

afterEach(() => vi.restoreAllMocks());

async function check(address = email) {
  const form = { regFields: [{ name: 'firstName', input: 'text', required: true }] };
  const visit = await startLoginVisit({ verificationType: 'email', extra: { otpLength: 4 } }, { form });
  const flow = visit.make(() => new QuantrelRegisterFlow(true, { email: address }));
  flow.onConfirmEmail();
  return { ...visit, flow };
}

it.each([
  ['a new account', { exist: { email: false } }, 2, []],
  ['a member', { exist: { email: true }, flow: 'login' }, 1, ['crm.login.register-page.member-exists']],
  ['a failed check', null, 2, []],
])('leads on from %s', async (_, data, stage, told) => {
  const { flow, answer, refuse, alerts } = await check();
  if (data) answer('login/check', { data });
  else refuse('login/check', 500);
  expect([flow.stage(), alerts]).toEqual([stage, told]);
});

it('checks no address with a "+"', async () => {
  expect((await check('a+b@mail.example')).http.match(() => true)).toEqual([]);
});

it('sends an unconfirmed account its code at once, and verifies it when it is long enough', async () => {
  const { flow, answer, refuse } = await check();
  answer('login/check', { data: { exist: { email: true }, flow: 'verify,login' } });
  expect(answer('menu/member')).toMatchObject({ email, password: '', verify: 'before', type: 'email' });
  flow.countdown.stop();
  for (const typed of ['123', '1234']) {
    flow.verificationCode.setValue(typed);
    flow.onVerifyOtp();
  }
  refuse('emailverify', 401);
  expect([flow.stage(), flow.verificationCode.errors]).toEqual([3, { codeIncorrect: true }]);
});
