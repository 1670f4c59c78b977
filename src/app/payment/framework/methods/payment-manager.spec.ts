import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { openPaymentPage } from '../../../../testing/payment-page';
import { DirectoryContext } from '../../../core/context/directory-context';
import type { PaymentConfig } from '../../../model/order/payment';
import { StripeClients } from '../../gateways/stripe/stripe-clients';
import { type Surroundings, rowsFor } from '../../payment-table';
import PlainPaymentComponent from '../offline/plain-payment.component';
import { gateways } from '../../../core/config/gateways';
import { removeOutsideScript } from '../base/outside-script';

const cash = (fields: PaymentConfig) => ({ gateway: 'cash', method: 'cash', ...fields });

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('the methods on offer', () => {
  const configs = [
    cash({ id: 'all' }),
    { id: 'unknown', gateway: 'omise', method: 'gold' },
    cash({ id: 'here', locations: ['onpremise'] }),
    cash({ id: 'away', locations: ['offpremise'] }),
    cash({ id: 'nowhere', locations: [] }),
    cash({ id: 'counter', pickupMethod: ['instore'] }),
    cash({ id: 'now', disableWhenAdvanceOrder: true }),
  ];

  it.each([
    ['', true, 'takeaway', null, 'all away counter now'],
    ['?onpremise=true', true, 'takeaway', 'instore', 'all here counter now'],
    ['', true, 'takeaway', 'curbside', 'all away now'],
    ['', false, 'delivery', 'curbside', 'all away counter'],
  ])('at "%s", asap %s, for %s by %s: %s', async (query, asap, mode, pickupMethod, ids) => {
    history.replaceState(null, '', `/${query}`);
    const { manager } = openPaymentPage();
    TestBed.inject(DirectoryContext).state = { asap };
    const methods = await manager.getSupportedPayments(configs, mode, pickupMethod);
    expect(methods.map(({ id }) => id).join(' ')).toBe(ids);
    expect(methods[0].config).toBe(configs[0]);
  });

  it('lose only the method whose test fails or hangs', async () => {
    const { manager } = openPaymentPage();
    await manager.config2Component(cash({}));
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(PlainPaymentComponent, 'isAvailable').mockImplementation(({ id }) =>
      id === 'fails' ? Promise.reject(new Error('Blocked')) : id === 'works' || new Promise(() => undefined),
    );
    const isAsked = vi.mocked(PlainPaymentComponent.isAvailable);
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const methods = manager.getSupportedPayments(['fails', 'hangs', 'works'].map((id) => cash({ id })));
    while (isAsked.mock.calls.length < 2) await new Promise((resolve) => setTimeout(resolve));
    vi.advanceTimersByTime(20_000);
    expect((await methods).map(({ id }) => id)).toEqual(['works']);
  });

  it('come back with the line, also beside one that fails for another reason by then', async () => {
    const { manager } = openPaymentPage();
    vi.spyOn(console, 'warn').mockReturnValue();
    let isDown = true;
    vi.spyOn(PlainPaymentComponent, 'isAvailable').mockImplementation(async ({ id }) => {
      if (isDown) throw new TypeError('Failed to fetch dynamically imported module: chunk.js');
      if (id === 'blocked') throw new Error('Blocked');
      return true;
    });
    const find = () => manager.getSupportedPayments(['blocked', 'works'].map((id) => cash({ id })));
    const regained = firstValueFrom(manager.regained);
    expect(await find()).toEqual([]);
    isDown = false;
    window.dispatchEvent(new Event('online'));
    await regained;
    expect((await find()).map(({ id }) => id)).toEqual(['works']);
  });
});

const android = { android: true, mobile: true, paymentRequest: true };
const iphone = { ios: true, mobile: true, applePay: true };

it.each<[string, Partial<Surroundings>, string]>([
  ['stripe/google', android, 'stripe-googlepay'],
  ['stripe/google', { ...android, shell: 'android' }, 'stripe-googlepay stripe-native-googlepay'],
  ['stripe/google', { ...android, sdk: true }, ''],
  ['stripe/google', { gPayMini: true }, 'stripe-gpaymini'],
  ['omise/google', android, 'omise-google'],
  ['omise/google', { ...android, googlePayBridge: true }, ''],
  ['cash/cash', { gPayMini: true }, ''],
  ['stripe/apple', iphone, 'stripe-applepay'],
  ['stripe/apple', { ...iphone, weChat: true }, ''],
  ['stripeV2/apple/express', { shell: 'ios' }, 'stripe-native-applepay'],
  ['mpgs/apple', iphone, ''],
  ['mpgs/apple/direct', { ios: true, shell: 'ios' }, 'mpgs-apple'],
  ['eft/wechat/H5', android, 'wechat-redirect'],
  ['eft/wechat/SCAN', { ...android, weChat: true }, ''],
  ['eft/wechat/scan', { ...android, weChat: true }, 'wechat-web-open'],
  ['eft-hk/wechat/h5', { ...android, weChat: true }, 'wechat-web-open'],
  ['eft-hk/wechat/h5', { ...android, alipay: true }, ''],
  ['mpay/wechat/web', { weChat: true }, 'wechat-mobile-redirect-mpay'],
  ['mpay/wechat/h5', { weChat: true }, ''],
  ['icbc/wechat', android, 'icbc-wechat-redirect'],
  ['icbc/wechat', { ...android, weChat: true }, ''],
  ['gcash/gcash', {}, 'gcash-redirect-payment'],
  ['gcash/gcash/mini', android, ''],
  ['xendit/xendit/qrcode', { aliMiniApp: true }, ''],
  ['boc/wechat', { pc: true }, ''],
  ['adyen/adyen', { chope: true }, ''],
])('%s with %o is paid by "%s"', (name, at, selectors) => {
  const [gateway, method, sub] = name.split('/');
  const rows = rowsFor({ gateway, method, sub }, { shell: 'web', ...at } as Surroundings);
  expect(rows.map(({ selector }) => selector.slice('app-'.length)).join(' ')).toBe(selectors);
});

it("keeps a Stripe client for each account, and takes a wallet's failure as a no", async () => {
  const { manager } = openPaymentPage();
  const canMakePayment = async (key: string) =>
    key === 'pk_a' ? { applePay: true } : Promise.reject(new Error('No'));
  const Stripe = vi.fn((key: string) => ({
    paymentRequest: () => ({ canMakePayment: () => canMakePayment(key) }),
  }));
  vi.stubGlobal('Stripe', Stripe);
  onTestFinished(() => {
    vi.unstubAllGlobals();
    removeOutsideScript(gateways.scripts.stripe);
  });
  const first = TestBed.inject(StripeClients).get('pk_a');
  document.querySelector(`script[src="${gateways.scripts.stripe}"]`)?.dispatchEvent(new Event('load'));
  await first;

  const answers = [];
  for (const key of ['pk_b', 'pk_a']) answers.push(await manager.isStripeCanMakePayment({ key }));
  expect(answers).toEqual([false, true]);
  expect(Stripe.mock.calls.map(([key]) => key)).toEqual(['pk_a', 'pk_b']);
  await expect(manager.isStripeCanMakePayment({})).rejects.toThrow();
});
