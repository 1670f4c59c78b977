import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { startLoginVisit } from '../../../../testing/login-visit';
import type { Member } from '../../../model/member/member';
import { BelvanneLoginPageComponent } from '../belvanne/login-page.component';
import { FeskoLoginPageComponent } from '../fesko/login-page.component';
import { QuantrelLoginPageComponent } from '../quantrel/login-page.component';

const member = { data: { id: 7, sessionId: 'member' } };
const phone = { phone: '91234567', password: 'short' };
const byPhone = { username: '91234567', countryCode: '+65', password: 'short', type: 'crm' };

afterEach(() => vi.restoreAllMocks());

async function open(page: Type<unknown>, typed: Record<string, string>, returnUrl?: string) {
  const visit = await startLoginVisit({ verificationType: 'phone' }, { form: { countryCode: '+65' } });
  visit.routing.navigateModal('auth/login', { returnUrl });
  await visit.arrival(/auth/);
  const fixture = TestBed.createComponent(page);
  fixture.detectChanges();
  const host = fixture.nativeElement as HTMLElement;
  const form = host.querySelector('form')!;
  for (const [name, value] of Object.entries(typed))
    Object.assign(form.querySelector(`input[name=${name}]`)!, { value }).dispatchEvent(new Event('input'));
  return { ...visit, host, submit: () => form.dispatchEvent(new Event('submit')) };
}

it.each<[string, Type<unknown>, Record<string, string>, string, object]>([
  ['card holders', QuantrelLoginPageComponent, phone, 'crm/login', byPhone],
  ['member ids', FeskoLoginPageComponent, { code: 'A7' }, 'crm/login', { code: 'A7', type: 'code' }],
  ['phones', BelvanneLoginPageComponent, phone, 'store/login', byPhone],
])(
  'the login for %s sends once for two taps, and stays when the answer has no session',
  async (_, page, typed, path, sent) => {
    const { submit, answer, alerts, members } = await open(page, typed);
    submit();
    submit();
    expect(answer(path, { data: { id: 7 } })).toMatchObject({ ...sent, brandId: '10' });
    expect([alerts, members.isMember()]).toEqual([['crm.login.login-page.login-failed'], false]);
  },
);

describe.each<[string, Type<unknown>]>([
  ['card holders', QuantrelLoginPageComponent],
  ['phones', BelvanneLoginPageComponent],
])('the login for %s', (_, page) => {
  it('also takes a member whose earlier login was answered only after this page had opened', async () => {
    const { submit, answer, arrival, members } = await open(page, phone);
    members.setMember({ id: 7, sessionId: 'late' } as Member);
    submit();
    answer('login.json', member);
    submit();
    await arrival('/menu');
  });

  it.each([
    ['/crm/wallet', '/crm/wallet'],
    ['//elsewhere.example/crm', '/menu'],
  ])('leads from the return address %s to %s', async (returnUrl, target) => {
    const { submit, answer, arrival } = await open(page, phone, returnUrl);
    submit();
    answer('login.json', member);
    await arrival(target);
  });
});

it.each([
  [undefined, undefined],
  ['/crm/wallet', '/crm/wallet'],
])(
  'after a login that failed elsewhere, a registration with the return address %s leads to %s',
  async (asked, target) => {
    const { members, host } = await open(BelvanneLoginPageComponent, phone, asked);
    members.returnUrl = '/home/store/3099';
    host.querySelector<HTMLElement>('form .ui-link')!.click();
    expect(members.returnUrl).toBe(target);
  },
);
