/*
 * Checks member accounts against the demo's HTTP API alone, without opening a page. A small helper
 * turns a string such as "PUT menu/member.json" into a form request with an optional session key.
 * The tests chain such calls, and each step builds on the state that the earlier ones have left.
 */
import type { APIRequestContext } from '@playwright/test';
import { emailOf, expect, ownMember, test } from './shop';

function backend(request: APIRequestContext) {
  return async (target: string, form: Record<string, string> = {}, sid = '') => {
    const [method, path] = target.split(' ');
    const answer = await request.fetch(`/api/v1/${path}`, { method, form, headers: { sid } });
    // The body is spread last, so a status field at its top level would win over the HTTP status.
    return { status: answer.status(), ...(await answer.json()) };
  };
}

test('a copy of a demo account changes and signs out without touching the original', async ({ request }) => {
  const ask = backend(request);
  const token = ownMember('demo-limited');
  await ask('PUT menu/member.json', { countryCode: '+65', phone: '81239999' }, token);
  const login = { type: 'crm', username: emailOf(token), password: 'Demo1234!' };
  expect((await ask('POST crm/login.json', login)).data).toMatchObject({ flow: 'login', phone: '81239999' });
  expect((await ask('POST login/check.json', {}, 'demo-limited')).data.flow).toBe('login,fillprofile');

  // Both sessions are logged out, but only the copy's ends: the shared demo member still gets 200
  // afterwards.
  for (const sid of [token, 'demo-limited']) await ask('POST store/logout.json', {}, sid);
  expect((await ask('GET store/member/me.json', {}, token)).status).toBe(401);
  expect((await ask('GET store/member/me.json', {}, 'demo-limited')).status).toBe(200);
});

test('the demo registers only a verified contact, and a new password replaces the old', async ({
  request,
}) => {
  const ask = backend(request);
  const email = `${ownMember()}@mail.example`;
  const fields = { join: 'true', email, firstName: 'Ana', password: 'first123' };
  const logIn = async (password: string) =>
    (await ask('POST store/login.json?type=crm&subType=email', { username: email, password })).status;

  const verify = (code: string) => ask('POST crm/emailverify.json', { action: 'verify', email, code });
  expect((await verify('000000')).status).toBe(401);
  const { token } = await verify('123456');
  // The token belongs to the verified address. With an x in front of that address it gets 400, and
  // the refusal doesn't use it up, as the next line registers with it.
  expect((await ask('PUT menu/member.json', { ...fields, token, email: `x${email}` })).status).toBe(400);
  expect((await ask('PUT menu/member.json', { ...fields, token })).data.membership.tier).toBe('Basic');

  const reset = await ask('POST store/password.json', { action: 'verifyByOtp', email, token: '123456' });
  const passwords = { password: 'second123', confirm: 'second123' };
  await ask('POST store/password.json', { action: 'resetByOtp', token: reset.token, ...passwords });
  expect([await logIn('first123'), await logIn('second123')]).toEqual([401, 200]);
});
