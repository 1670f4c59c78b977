import { startLoginVisit } from '../../../../testing/login-visit';
import { BelvanneRegisterFlow } from './register-flow';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function fill(countryCode: string, phone: string) {
  const visit = await startLoginVisit();
  vi.useFakeTimers();
  const flow = visit.make(() => new BelvanneRegisterFlow());
  flow.profile.group.setValue({ firstName: 'A', lastName: 'B', email: 'a@mail.example', countryCode, phone });
  flow.passwords.setValue({ password: 'secret12', confirm: 'secret12' });
  return { ...visit, flow, step: flow.codeStep };
}

it.each([
  ['+66', '812345678', '0812345678'],
  ['+44', '7400123456', '7400123456'],
])('proves %s %s as %s, and registers it as typed', async (countryCode, phone, dialled) => {
  const { flow, step, answer, members } = await fill(countryCode, phone);
  flow.marketing.setValue(false);
  step.getOtp();
  const asked = answer('menu/member');
  expect(asked).toMatchObject({ phone: dialled, countryCode, crmId: '4', marketing: 'false' });
  expect(asked).not.toHaveProperty('brandId');
  step.verificationCode.setValue('1234');
  step.handleVerifyCodeInput();
  expect(answer('member/sms', { token: 'proof' })).toMatchObject({ phone: dialled, code: '1234' });
  flow.onConfirmRegister();
  flow.onConfirmRegister();
  const registered = answer('menu/member', { data: { id: 7, sessionId: 'member' } });
  expect(registered).toMatchObject({ phone, token: 'proof', brandId: '10', marketing: 'false' });
  expect(members.isMember()).toBe(true);
});

it('signs in to the account when the answer to its registration was lost, and tries no login after a refusal', async () => {
  const { flow, step, answer, refuse, members, http } = await fill('+65', '81234567');
  step.getOtp();
  answer('menu/member');
  step.verificationCode.setValue('1234');
  step.handleVerifyCodeInput();
  answer('member/sms', { token: 'proof' });
  flow.onConfirmRegister();
  refuse('menu/member', 400);
  expect(http.match(({ url }) => url.includes('login'))).toEqual([]);
  flow.onConfirmRegister();
  refuse('menu/member', 0);
  const login = answer('store/login', { data: { id: 7, sessionId: 'member' } });
  expect(login).toMatchObject({ countryCode: '+65', username: '81234567', password: 'secret12' });
  expect(members.isMember()).toBe(true);
});

it('says what is missing instead of sending', async () => {
  const { flow, step, alerts, http } = await fill('+65', '12');
  step.getOtp();
  flow.onConfirmRegister();
  expect(alerts).toEqual([
    'crm.login.register-page.msg.incomplete-profile',
    'crm.login.register-page.msg.missing-verification',
  ]);
  expect([http.match(() => true), step.countdown.left()]).toEqual([[], 0]);
});
