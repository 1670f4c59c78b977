import { TestBed } from '@angular/core/testing';
import { type GatewayPlan, openGatewayPage } from '../../../testing/gateway-page';
import type { PaymentConfig } from '../../model/order/payment';
import type { PaymentHooks } from '../framework/base/host-contract';
import { CHANGE_LOCATION } from '../framework/base/leave-app';
import type { HostedFields } from './global-blue/global-blue-script';
import type { OmiseScript } from './omise/omise-script';
import type { XenditAnswer, XenditCallback } from './xendit/xendit-script';

const member = { id: 5, sessionId: 'secret-session' };

/** The method is chosen, and a whole card typed. */
async function withCard(
  gateway: string,
  config: PaymentConfig,
  plan: GatewayPlan = {},
  hooks?: PaymentHooks,
) {
  const page = openGatewayPage(plan);
  await page.choose({ gateway, method: 'creditcard', ...config }, hooks);
  const type = async (control: string, value: string) => {
    const field = page.element.querySelector<HTMLInputElement>(`[formControlName=${control}]`)!;
    field.value = value;
    for (const event of ['input', 'blur']) field.dispatchEvent(new Event(event));
    await page.draw();
    return [field.value, field.closest('mat-form-field')!.querySelector('mat-error')?.textContent.trim()];
  };
  const card = {
    cardNumber: '4242424242424242',
    cardHolder: 'Maya Tan',
    cardExpiredDate: '12/2034',
    cvv: '123',
  };
  for (const [control, value] of Object.entries(card)) await type(control, value);
  const pay = async () => {
    const answers = page.pay();
    page.seen.overlay = true;
    await page.draw();
    return answers;
  };
  return { ...page, type, pay };
}

describe("the app's card fields", () => {
  it.each([
    ['cardNumber', '378282246310005', '3782 822463 10005', undefined, true],
    ['cardNumber', 'abc', '', 'required', false],
    ['cardHolder', '123', '123', 'name-invalid-pattern', true],
    ['cardExpiredDate', '0131', '01/31', undefined, true],
    ['cardExpiredDate', '123', '12/3', 'unvalid-expdate', true],
    ['cardExpiredDate', '', '', 'required', false],
    ['cvv', 'abc', 'abc', 'cvv-invalid', true],
  ])("show %s '%s' as '%s' with the error %s", async (control, typed, shown, error, isComplete) => {
    const { type, slot } = await withCard('omise', {});
    const [value, message] = await type(control, typed);
    expect([value, message?.split('.').at(-1), slot.isValid()]).toEqual([shown, error, isComplete]);
  });
});

describe('a script that does not load', () => {
  it.each([
    ['omise', 'Omise js loaded failed'],
    ['xendit', 'pay.gateway-unavailable'],
  ])('ends the wait of %s', async (gateway, alert) => {
    const { pay, seen } = await withCard(gateway, {});
    expect((await pay()).results).toEqual([]);
    expect(seen).toMatchObject({ overlay: false, alerts: [alert] });
  });
});

describe('Omise', () => {
  it('takes no empty form for a saved card', async () => {
    const { choose, http, slot } = openGatewayPage({ member });
    await choose({ gateway: 'omise', method: 'creditcard' });
    for (const request of http.match(({ url }) => url.endsWith('token.json')))
      request.flush({ data: [{ id: 'a', gateway: 'omise' }] });
    expect(slot.isValid()).toBe(false);
  });

  it.each([
    [true, 1],
    [false, 0],
  ])('with a security code check %s posts %i charges', async (security_code_check, count) => {
    const createToken = vi.fn<OmiseScript['createToken']>((_, __, answer) =>
      answer(200, { id: 'tok', card: { security_code_check } }),
    );
    const { pay, seen } = await withCard(
      'omise',
      {},
      { globals: { Omise: { setPublicKey: vi.fn(), createToken } } },
    );
    expect((await pay()).results).toHaveLength(count);
    expect(createToken.mock.calls[0][1]).toMatchObject({ number: '4242424242424242', expiration_year: '34' });
    expect(seen.alerts).toHaveLength(1 - count);
  });

  it.each([
    ['https://bank.example/pay', ['https://bank.example/pay'], []],
    ['javascript:alert(1)', [], ['pay.gateway-unavailable']],
  ])('keeps the cart until the guest is back from %s', async (paymentUrl, went, alerts) => {
    const left: string[] = [];
    TestBed.overrideProvider(CHANGE_LOCATION, { useValue: (address: string) => left.push(address) });
    const { answer, orderManager, seen, orderContext } = await withCard('omise', {});
    const clear = vi.spyOn(orderManager, 'clearOrderItems');
    await answer({}, { paymentUrl });
    expect([left, seen.alerts]).toEqual([went, alerts]);
    expect(clear).not.toHaveBeenCalled();
    expect(orderContext.currentPayment).toMatchObject({
      returnUrl: expect.stringContaining('clearOrder=true'),
    });
  });
});

describe('Maya', () => {
  const config = { tokenURL: 'https://maya.example/tokens', publicKey: 'pk-é' };

  it("gets the card with the key alone, never with the member's session", async () => {
    const { pay, reply } = await withCard('mayaTokenize', config, { member });
    const { results } = await pay();
    const { headers, body } = await reply('maya.example', { paymentTokenId: 'tok' });
    expect([headers.get('AUTHORIZATION'), headers.has('sid')]).toEqual(['Basic cGstw6k=', false]);
    expect(JSON.parse(body).card).toEqual({
      number: '4242424242424242',
      expMonth: '12',
      expYear: '2034',
      cvc: '123',
    });
    expect(results[0].charge).toMatchObject({ paymentTokenId: 'tok', tokenize: true });
    expect(JSON.stringify(results)).not.toContain('4242');
  });

  it.each([
    [{ message: 'Invalid card' }, 400, 'Invalid card'],
    [{}, 200, 'pay.gateway-unavailable'],
  ])('posts nothing after the answer %j', async (body, status, alert) => {
    const { pay, reply, seen } = await withCard('mayaTokenize', config);
    const { results } = await pay();
    await reply('maya.example', body, status);
    expect([results, seen.overlay, seen.alerts]).toEqual([[], false, [alert]]);
  });
});

describe('Xendit', () => {
  async function openXendit(plan: GatewayPlan = {}, hooks?: PaymentHooks) {
    const calls: { request: object; answer: XenditCallback }[] = [];
    const note = (request: object, answer: XenditCallback) => calls.push({ request, answer });
    const Xendit = { setPublishableKey: vi.fn(), card: { createToken: note, createAuthentication: note } };
    const page = await withCard('xendit', { tokenize: true }, { ...plan, globals: { Xendit } }, hooks);
    return { ...page, calls, tell: (at: number, answer: XenditAnswer) => calls[at].answer(null, answer) };
  }

  it("authenticates a card that is to be saved, for a top-up's own amount", async () => {
    const { pay, calls, tell } = await openXendit(
      { member },
      { isEwalletCheckoutPage: true, ewalletOrder: { grandTotal: 80 } },
    );
    const { results } = await pay();
    tell(0, { id: 'tok', status: 'VALID' });
    tell(1, { id: 'auth', status: 'VERIFIED' });
    expect(calls.map(({ request }) => request)).toMatchObject([
      { amount: 80, is_multiple_use: true, card_exp_year: '2034' },
      { amount: 80, token_id: 'tok' },
    ]);
    expect(results).toMatchObject([{ charge: { tokenId: 'tok', authenticationId: 'auth', tokenize: true } }]);
  });

  it('pays with a saved card without saving it again', async () => {
    const { pay, reply, tell, draw, element } = await openXendit({ member });
    await reply('token.json', { data: [{ id: 1, gateway: 'xendit', value: 'kept' }] });
    await draw();
    element.querySelector<HTMLElement>('app-cards-token [type=radio]')!.click();
    const { results } = await pay();
    tell(0, { id: 'auth', status: 'APPROVED' });
    expect(results[0].charge).toEqual({
      gateway: 'xendit',
      method: 'creditcard',
      tokenId: 'kept',
      authenticationId: 'auth',
    });
  });

  it.each([
    ['FRAUD', 'Payment fraud, please try again'],
    ['FAILED', 'Payment failed, please try again'],
    ['UNHEARD_OF', 'pay.gateway-unavailable'],
  ])('ends the wait at the status %s', async (status, alert) => {
    const { pay, tell, seen } = await openXendit();
    const { results } = await pay();
    tell(0, { id: 'tok', status });
    expect([results, seen.overlay, seen.alerts]).toEqual([[], false, [alert]]);
  });

  it('posts once, and never for a try that the guest has given up', async () => {
    const { pay, tell } = await openXendit();
    const tries = [await pay(), await pay()];
    for (const at of [0, 1, 1]) tell(at, { id: 'tok', status: 'VERIFIED' });
    expect(tries.map(({ results }) => results.length)).toEqual([0, 1]);
  });
});

describe('Global Blue', () => {
  it('puts the fields of a top-up into its own page, over a checkout that has them, too', async () => {
    document.body.insertAdjacentHTML('afterbegin', '<div id="number_div"></div>');
    const PaymentJs = class {
      init = (_key: string, number: string) => (document.getElementById(number)!.textContent = 'Card');
    };
    const { choose, draw, element, orderContext } = openGatewayPage({ globals: { PaymentJs } });
    orderContext.memberSale = {};
    await choose({ gateway: 'globalblue', method: 'creditcard', apikey: 'key' });
    await draw();
    expect(element.textContent).toContain('Card');
  });

  it('hides the overlay when its script throws', async () => {
    const fields: HostedFields = {
      init: (_key, _number, _cvv, ready) => ready(fields),
      setNumberStyle: vi.fn(),
      setCvvStyle: vi.fn(),
      setNumberPlaceholder: vi.fn(),
      setCvvPlaceholder: vi.fn(),
      tokenize() {
        throw new Error('broken');
      },
    };
    const PaymentJs = class {
      init = fields.init;
    };
    const { choose, draw, pay, seen } = openGatewayPage({ globals: { PaymentJs } });
    await choose({ gateway: 'globalblue', method: 'creditcard', apikey: 'key' });
    await draw();
    seen.overlay = true;
    pay();
    expect(seen).toMatchObject({ overlay: false, alerts: ['Error: broken'] });
  });
});
