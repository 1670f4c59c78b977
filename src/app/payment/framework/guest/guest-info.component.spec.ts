import { TestBed } from '@angular/core/testing';
import { Validators } from '@angular/forms';
import { By } from '@angular/platform-browser';
import { type PaymentPlan, openPaymentPage } from '../../../../testing/payment-page';
import { MemberContext } from '../../../core/context/member-context';
import { CallingCodeComponent } from './calling-code.component';

const cash = { gateway: 'cash', method: 'cash' };
const countries = { countryCode: '+65', countryCodes: [{ code: '+65' }, { code: '+ 852' }] };
const fields = (...names: string[]) => ({
  form: { ...countries, guestInfoFields: names.map((name) => ({ name })) },
});
const member = {
  id: 1,
  sessionId: 's',
  firstName: 'Mei',
  lastName: 'Tan',
  phone: '81234567',
  email: ' mei@a.example ',
};

async function open(plan: PaymentPlan = {}) {
  const page = openPaymentPage({ context: { form: countries }, ...plan });
  const payment = await page.choose(cash);
  const field = (name: string) =>
    page.element.querySelector<HTMLInputElement>(
      `input[formcontrolname=${name}], [formcontrolname=${name}] input, #new-${name}`,
    )!;
  const type = (name: string, value: string) => {
    field(name).value = value;
    for (const event of ['input', 'change', 'blur']) field(name).dispatchEvent(new Event(event));
    page.fixture.detectChanges();
  };
  const tick = (name: string) => {
    field(name).click();
    page.fixture.detectChanges();
  };
  const requests = (path: string) => page.http.match(({ url }) => url.includes(path));
  return { ...page, payment, field, type, tick, requests };
}

const sent = (request: { request: { body: string } }) =>
  Object.fromEntries(new URLSearchParams(request.request.body));

describe('the contact form', () => {
  it.each<[string, PaymentPlan, string]>([
    ['by default', {}, 'name receipt email* countryCode phone phoneNotify'],
    [
      'for a delivery',
      { mode: 'delivery', config: { hideReceipt: true } },
      'name email countryCode* phone* phoneNotify',
    ],
    [
      "by the store's settings",
      { menu: { settings: { hideEmailField: true, hidePhoneField: true, nameRequired: true } } },
      'name*',
    ],
    [
      "by the brand's list",
      { mode: 'delivery', config: { checkoutConfirmEmail: true }, context: fields('phone', 'room') },
      'countryCode phone roomNo',
    ],
    [
      "by the mode's overrides",
      {
        config: {
          guestInfoOverride: { takeaway: { hideNameField: true, hideEmailField: false, roomRequired: true } },
        },
        context: fields('name', 'room'),
      },
      'roomNo*',
    ],
    ['for cash without a contact', { config: { cashOrderHideGuestInfo: true } }, ''],
  ])('asks %s', async (_, plan, wanted) => {
    const { payment } = await open(plan);
    const asked = Object.entries(payment.guestInputForm.controls).map(
      ([name, control]) => name + (control.hasValidator(Validators.required) ? '*' : ''),
    );
    expect(asked.join(' ')).toBe(wanted);
    expect(payment.isValid()).toBe(true);
  });

  it("remembers a guest's valid entries for the next method, and no others", async () => {
    const { type, choose } = await open({ context: fields('name', 'phone', 'email') });
    type('name', ' Ann ');
    type('phone', '91234567');
    type('email', 'ann@a.example');
    type('name', '<b>');
    type('phone', '123');
    type('email', 'ann@');
    expect((await choose(cash)).getGuestInfo()).toEqual({
      name: 'Ann',
      countryCode: '+65',
      phone: '91234567',
      email: 'ann@a.example',
      receipt: true,
    });
  });

  it('has the code of the latest number beside it, and leaves one that is chosen first', async () => {
    const { payment, field, type, choose } = await open();
    const { countryCode } = payment.guestInputForm.controls;
    type('phone', '+60 12-345 6789');
    expect(payment.getGuestInfo()).toMatchObject({ countryCode: '+60', phone: '123456789' });
    type('phone', '81234567');
    expect(payment.getGuestInfo()).toMatchObject({ countryCode: '+65', phone: '81234567' });
    countryCode.setValue('+44');
    field('phone').dispatchEvent(new Event('focus'));
    expect(countryCode.value).toBe('+44');
    // Nobody has such a number: the next order has what was typed.
    expect((await choose(cash)).getGuestInfo()).toMatchObject({ countryCode: '+65', phone: '81234567' });
  });

  it('takes a number that is typed anew for one from here, unless another country was chosen', async () => {
    const { payment, field, fixture } = await open({
      member: { ...member, countryCode: '+852', phone: '91234567' },
    });
    const phone = field('phone');
    const { countryCode } = payment.guestInputForm.controls;
    const insert = (value: string, data: string | null, inputType = 'insertText') => {
      phone.value = value;
      phone.dispatchEvent(new InputEvent('input', { data, inputType }));
      phone.dispatchEvent(new Event('change'));
      fixture.detectChanges();
      return `${countryCode.value} ${phone.value}`;
    };
    expect(insert('9123456', null, 'deleteContentBackward')).toBe('+852 9123456');
    expect(insert('91234568', '8')).toBe('+852 91234568');
    expect(insert('9', '9')).toBe('+65 9');
    insert('+85291234567', null, '');
    expect(insert('', null, 'deleteContentBackward')).toBe('+65 ');

    const list = fixture.debugElement.query(By.directive(CallingCodeComponent));
    countryCode.setValue('+852');
    (list.componentInstance as CallingCodeComponent).chosen.emit();
    expect(insert('91234567', null, 'insertFromPaste')).toBe('+852 91234567');
  });

  it.each([
    ['+8 52', '+852'],
    ['+44', '+44'],
    [undefined, '+65'],
  ])(
    'is filled for a member with the code %s, who keeps what they type when their record is refreshed',
    async (own, countryCode) => {
      const { payment, type, signIn } = await open({ member: { ...member, countryCode: own } });
      expect(payment.getGuestInfo()).toMatchObject({
        name: 'Mei Tan',
        email: 'mei@a.example',
        phone: '81234567',
        countryCode,
      });
      type('name', 'For Joe');
      signIn({ ...member });
      expect(payment.getGuestInfo().name).toBe('For Joe');
      expect(localStorage.getItem('kolvex-guest-name')).toBeNull();
    },
  );

  it('takes what is on record, and checks what is typed in its place', async () => {
    const context = {
      form: { guestInfoFields: [{ name: 'name', regex: null }, { name: 'email' }, { name: 'phone' }] },
    };
    const record = { firstName: 'Mei (2)', email: 'mei', phone: '61234567', countryCode: '+65' };
    const { payment, type } = await open({ context, member: { ...member, ...record } });
    expect(payment.guestInputForm.valid).toBe(true);
    type('name', 'Mei (3)');
    type('email', 'lin');
    type('phone', '61234568');
    const { errors, controls } = payment.guestInputForm;
    expect([errors, controls['name'].errors, controls['email'].errors]).toEqual([
      { phoneInvalid: true },
      { 'no-punctuation': true },
      { email: true },
    ]);
  });

  it('leaves out what a phone hangs on a name', async () => {
    const { payment, type, field } = await open();
    type('name', ' Mei Lin. ');
    expect([payment.guestInputForm.value.name, field('name').value]).toEqual(['Mei Lin', 'Mei Lin']);
    type('name', 'Tan Jr.');
    expect(payment.guestInputForm.value.name).toBe('Tan Jr.');
  });

  it('wants an address, twice the same, only for a receipt', async () => {
    const { payment, type, tick } = await open({ config: { checkoutConfirmEmail: true } });
    const form = payment.guestInputForm;
    expect(form.valid).toBe(false);
    tick('receipt');
    expect(form.valid).toBe(true);
    type('email', 'an@a.example');
    type('confirmEmail', 'ann@a.example');
    expect(form.hasError('emailNotMatch', 'confirmEmail')).toBe(true);
    type('email', 'ann@a.example');
    expect(form.valid).toBe(true);
  });

  it.each([
    [null, 'Ann; Lee', 'no-punctuation'],
    [null, "Ann O'Brien", undefined],
    [null, 'Mohd. Ali', undefined],
    [undefined, 'Ann; Lee', undefined],
    [undefined, 'Ravi s/o Kumar', undefined],
    [undefined, '</b>', 'name'],
    ['^[A-Z]+$', 'Ann', 'name-regex'],
    ['{"short":"^.{0,2}$"}', 'Ann', 'short'],
  ])('with the pattern %s finds in "%s": %s', async (regex, name, error) => {
    const { payment, type } = await open({
      context: { form: { guestInfoFields: [{ name: 'name', regex }] } },
    });
    type('name', name);
    expect(Object.keys(payment.guestInputForm.get('name')?.errors ?? {})[0]).toBe(error);
  });
});

describe('an account with the order', () => {
  const config = { openQuickRegFeature: true };

  it('is asked about once for a number, and only the answer for the last number counts', async () => {
    const { payment, type, requests } = await open({ config, context: fields('phone') });
    type('phone', '8123');
    type('phone', '81234567');
    type('phone', '81234567');
    type('phone', '91234567');
    const [first, second, ...others] = requests('check.json');
    expect([first.cancelled, sent(second)['phone'], others]).toEqual([true, '91234567', []]);
    second.flush({ data: { exist: { phone: false } } });
    expect(payment.isRegistered()).toBe(false);
    type('phone', '');
    expect([payment.isRegistered(), payment.isNeedToShowQuickRegCheckAlert()]).toEqual([null, false]);
  });

  it('is asked about again when the same digits get another calling code', async () => {
    const { payment, type, field, requests } = await open({ config, context: fields('phone') });
    type('phone', '91234567');
    requests('check.json')[0].flush({ data: { exist: { phone: true } } });
    payment.guestInputForm.get('countryCode')!.setValue('+852');
    field('phone').dispatchEvent(new Event('blur'));
    expect(requests('check.json').map((request) => sent(request)['countryCode'])).toEqual(['+852']);
  });

  it.each([
    [
      false,
      'password',
      'quickRegNewMember',
      'verify=quickregister',
      { phone: '81234567', marketingBrand: 'true' },
    ],
    [true, 'memberPassword', 'quickRegLogin', 'store/login.json', { username: '81234567' }],
  ] as const)('registered %s: asks for %s, then runs %s', async (phone, name, flow, path, body) => {
    const { payment, type, requests, fixture, signIn, field } = await open({
      config,
      context: fields('phone', 'room'),
    });
    type('roomNo', '1208');
    type('phone', '81234567');
    requests('check.json')[0].flush({ data: { exist: { phone } } });
    fixture.detectChanges();
    expect([payment.getQuickRegFlow(), payment.isNeedToShowQuickRegCheckAlert()]).toEqual(['skip', true]);

    type(name, 'secret123');
    expect([payment.getQuickRegFlow(), payment.isNeedToShowQuickRegCheckAlert()]).toEqual([flow, false]);
    payment[flow]().subscribe();
    expect(sent(requests(path)[0])).toMatchObject({ ...body, password: 'secret123', countryCode: '+65' });

    signIn(member);
    fixture.detectChanges();
    expect([payment.getQuickRegFlow(), field(name)]).toEqual(['skip', null]);
    expect(payment.getGuestInfo()).toEqual({ countryCode: '+65', phone: '81234567', roomNo: '1208' });
  });

  it('is not offered while the check fails, and asked about again', async () => {
    const context = { form: countries, crm: { verificationType: 'email' } };
    const { payment, type, requests } = await open({ config, context });
    type('phone', '81234567');
    type('email', 'ann@a.example');
    const [check, ...others] = requests('check.json');
    expect([sent(check)['email'], others]).toEqual(['ann@a.example', []]);
    check.flush('', { status: 500, statusText: 'Down' });
    expect(payment.isNeedToShowQuickRegCheckAlert()).toBe(false);
    type('email', 'ann@a.example');
    expect(requests('check.json')).toHaveLength(1);
  });

  it('tells the green-points programme about the number', async () => {
    const { type, requests } = await open({ config: { enableSylvo: true } });
    const records: unknown[] = [];
    TestBed.inject(MemberContext)
      .listen('gm')
      .subscribe((gm) => records.push(gm));
    type('phone', '81234567');
    requests('check.json')[0].flush({ data: { gm: { joined: true } } });
    expect(records).toEqual([null, { joined: true }]);
  });
});

it("completes a mini-program member's profile from the contact, or from fields of its own", async () => {
  const plan = {
    config: { checkoutShowCompleteProfile: true },
    member: { ...member, alipayId: 'a', infoCompleted: false },
  };
  const { payment, type, tick, requests } = await open(plan);
  const profile = () => {
    payment.completeProfilePUT().subscribe();
    return sent(requests('menu/member.json')[0]);
  };
  expect(profile()).toEqual({
    nickname: 'Mei Tan',
    phone: '81234567',
    countryCode: '+65',
    email: 'mei@a.example',
  });

  tick('completeProfileWithPaymentInfo');
  type('completeProfilePhone', '123');
  expect(payment.guestInputForm.hasError('phoneInvalid2')).toBe(true);
  type('completeProfilePhone', '91234567');
  type('completeProfileName', ' May ');
  expect(profile()).toEqual({ nickname: 'May', phone: '91234567', countryCode: '+65' });
});
