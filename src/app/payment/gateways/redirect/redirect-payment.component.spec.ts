/*
 * Drives the redirect payments through a whole payment page. open builds the page for one
 * configuration and place, then a test either reads the charge about to be posted or plays the
 * backend's answer. The first suite covers return addresses and validity by platform, the second
 * each way on from an unpaid order. Location changes, alerts, the overlay and submitted forms end
 * up in seen, so nothing leaves the test page.
 */
import { TestBed } from '@angular/core/testing';
import { settle } from '../../../../testing/core';
import { type PaymentPlan, openPaymentPage } from '../../../../testing/payment-page';
import { DialogService } from '../../../core/dialog/dialog.service';
import { BrowserService } from '../../../core/platform/browser.service';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { KolvexSdk } from '../../../core/platform/kolvex-sdk';
import { PlatformService } from '../../../core/platform/platform.service';
import { WechatHK } from '../../../device/native/payment-plugins';
import type { PaymentConfig, PostedCharge } from '../../../model/order/payment';
import { CHANGE_LOCATION } from '../../framework/base/leave-app';
import { SpecicalPayService } from '../../framework/containers/specical-pay.service';

/**
 * shell is the phone app around the page and host the SDK that embeds it; both may be set at once.
 * installed is what the check for a wallet app answers, and fields are added to the gateway's
 * configuration.
 */
interface Place extends PaymentPlan {
  shell?: 'ios' | 'android';
  host?: object;
  wide?: boolean;
  installed?: boolean;
  fields?: PaymentConfig;
}

const FAILED = 'pay.gateway-unavailable';
/**
 * The placeholder is expected literally, because the charge is made before the order has an id.
 */
const ORDER_PAGE = `${location.origin}/order/store/900/order/@orderId?clearOrder=true`;

async function open(
  id: string,
  { shell, host, wide = false, installed = true, fields, ...plan }: Place = {},
) {
  // One record for all the effects, so that a test comparing it whole also fails on an alert or
  // form it did not expect.
  const seen = { went: [] as string[], forms: [] as unknown[], alerts: [] as string[], overlay: false };
  // Must come before anything is injected: TestBed refuses to override a provider once its
  // injector exists.
  TestBed.overrideProvider(CHANGE_LOCATION, { useValue: (address: string) => seen.went.push(address) });
  const page = openPaymentPage(plan);
  // The source of cancelUrl: the c2p row expects back turned to false, cancel added and sid
  // dropped.
  page.order.sourceUrl = 'https://shop.example/menu?back=true&sid=secret';
  // Replaced on the injected instances before the component is chosen, so that it sees these
  // answers from its first step.
  Object.assign(TestBed.inject(PlatformService), {
    isNative: () => !!shell,
    isSDK: () => !!host,
    getNativePlatform: () => shell ?? 'web',
    isDesktop: () => wide,
    isMobile: () => !wide,
  });
  Object.assign(TestBed.inject(BrowserService), { isPc: () => wide, isIos: () => shell === 'ios' });
  Object.assign(TestBed.inject(DialogService), {
    superloading: (on: boolean) => (seen.overlay = on),
    showAlert: (_: string, message: string) => seen.alerts.push(message),
  });
  TestBed.inject(DeepLinkService).deeplinkMember = host as never;
  vi.spyOn(KolvexSdk, 'isInstalledApp').mockResolvedValue({ install: installed });
  // The submit event bubbles up to here, and cancelling it keeps the test page in place. Passing
  // the submitter to FormData adds the button itself, hence submit: 'Confirm' in the expected
  // fields.
  document.onsubmit = (event) => {
    event.preventDefault();
    const form = event.target as HTMLFormElement;
    seen.forms.push([form.getAttribute('action'), Object.fromEntries(new FormData(form, event.submitter))]);
  };

  // 'xendit/xendit/ewallet' gives gateway, method and sub; an id of two parts leaves sub
  // undefined.
  const [gateway, method, sub] = id.split('/');
  const config = { gateway, method, sub, ...fields };
  const paid = vi.fn();
  const component = await page.choose(config, { paidedCallback: paid });
  // Lets pending promises, such as the answer of isInstalledApp, finish before a test looks at
  // validity or alerts.
  await settle();
  // The ref 'own' marks fields taken from the order, as opposed to the ref 1 that the charge
  // carries in paymentUrl.
  const order = { id: 7, gateway, payInfo: { charge: { ref: 'own' } } };
  const answer = (charge: PostedCharge) =>
    page.orderContext.setResponsePostedOrderJson({ data: order, charge });
  // Reads the value straight after subscribing, so it relies on listen emitting the last published
  // value synchronously.
  const latest = (key: 'checkoutPageHandleParams' | 'responsePostedOrderJson') => {
    let value: unknown;
    page.orderContext.listen(key, true).subscribe((published) => (value = published));
    return value;
  };
  return {
    ...page,
    seen,
    config,
    component,
    paid,
    answer,
    latest,
    // Calling this performs the payment; the charge is not known before.
    charge: () => page.pay().results[0].charge,
  };
}

afterEach(() => {
  // Assigned directly to document, so restoring the mocks would not remove it.
  document.onsubmit = null;
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

describe('the charge of a payment outside the app', () => {
  // It already has a query, so the redirect is appended with &. The boc/wechat row uses a link
  // without one and expects path segments instead.
  const link = { universalLink: 'https://host.example/open?app=1' };
  const domain = { domain: { iosScheme: 'shop://app' } };
  const inApp = 'shop://app/order/store/900/order/@orderId?clearOrder=true';

  // Each row names only the fields that matter, as toMatchObject ignores the rest. Neighbouring
  // rows are best read together: in the plain iOS app both addresses use the shop's scheme, while
  // with a host payme keeps the web page as pendingUrl and maya uses it as returnUrl. The first
  // gcash row shows that a phone shell counts as mobile even on a wide screen.
  it.each<[string, Place, object]>([
    [
      'c2p/creditcard',
      {},
      {
        returnUrl: ORDER_PAGE,
        cancelUrl: 'https://shop.example/menu?back=false&cancel=true',
        subject: 'Food_Charge',
      },
    ],
    ['eft-hk/alipay', {}, { wallet: 'HK', appPay: 'APP' }],
    ['mpay-cn/alipay', { wide: true }, { agent: 'desktop' }],
    ['xendit/xendit/ewallet', { fields: { ewalletMethods: ['OVO', 'DANA'] } }, { ewalletMethod: 'OVO' }],
    ['icbc/alipay', { shell: 'ios', context: domain }, { returnUrl: inApp, pendingUrl: inApp }],
    ['maya/creditcard', { shell: 'ios', host: {}, context: domain }, { returnUrl: ORDER_PAGE }],
    [
      'payme/payme',
      { shell: 'ios', host: {}, context: domain },
      { returnUrl: inApp, pendingUrl: ORDER_PAGE },
    ],
    [
      'octopus/octopus',
      { shell: 'android', host: link },
      { universalUrl: `${link.universalLink}&redirect=@verifyUrl` },
    ],
    [
      'icbc/wechat',
      { shell: 'ios', host: link },
      { returnUrl: `${link.universalLink}&redirect=${ORDER_PAGE}`, pendingUrl: ORDER_PAGE },
    ],
    ['eft/wechat/h5', { shell: 'android', host: link }, { returnUrl: ORDER_PAGE }],
    [
      'boc/bocpay',
      { host: { ...link, appScheme: 'host://' } },
      { universalUrl: 'host://kolvexRedirect/@verifyUrl' },
    ],
    [
      'boc/wechat',
      { shell: 'ios', host: { universalLink: 'https://host.example' } },
      { universalUrl: 'https://host.example/kolvex/true/kolvexRedirect/@verifyUrl' },
    ],
    [
      'gcash/gcash',
      { shell: 'ios', host: {}, wide: true, context: { brandId: 41 } },
      {
        agent: 'mobile',
        returnUrl: `qxphappa://localhost/sdk?kolvex=true&alwayscheck=true&redirect=${ORDER_PAGE}`,
      },
    ],
    ['gcash/gcash', { shell: 'ios', host: {} }, { returnUrl: ORDER_PAGE }],
  ])('%s at %j', async (id, place, fields) => {
    expect((await open(id, place)).charge()).toMatchObject(fields);
  });

  it("names Mastercard as mpay does, and leaves the list's entry alone", async () => {
    const { charge, config } = await open('mpay/master');
    // The list's entry must still say master, so the component has to rename the method on a copy.
    expect([charge()?.method, config.method]).toEqual(['mastercard', 'master']);
  });

  // The third row has no alert: its configuration offers no ewalletMethods, so there is nothing to
  // choose and the payment is merely invalid.
  it.each<[string, Place, string[]]>([
    ['octopus/octopus', { shell: 'android', host: {}, installed: false }, ['payments.noOctopus']],
    ['mpay/wechat-app', { shell: 'ios', installed: false }, ['payments.noWechat']],
    ['xendit/xendit/ewallet', {}, []],
  ])('%s cannot be paid without its wallet', async (id, place, alerts) => {
    const { component, seen } = await open(id, place);
    expect([component.isValid(), seen.alerts]).toEqual([false, alerts]);
  });

  it('asks for the whole contact for iPay88, whatever the store hides', async () => {
    const { component } = await open('ipay88/creditcard', {
      menu: { settings: { hidePhoneField: true, hideNameField: true } },
    });
    // A control missing from the form would give undefined here, so this also proves that all
    // three exist despite the hide settings.
    expect(
      ['name', 'email', 'phone'].map((name) => component.guestInputForm.get(name)?.hasError('required')),
    ).toEqual([true, true, true]);
  });
});

describe('an unpaid answer', () => {
  const bank = 'https://bank.example/';
  // paymentUrl holds the form's fields as JSON, not an address. The number 1 is expected back as
  // '1', since form values are text.
  const form = { type: 'creditcard', paymentUrl: '{"ref":1}' };
  // Has no formPostUrl, which is why the asiapay row ends in a failure although its charge is the
  // same as c2p's.
  const fields = { paymentUrl: bank, merchantToken: 'm' };
  // URL parsing drops the leading space and the line break, so this is still a script address,
  // though a plain comparison of its start would not recognise it.
  const script = ' java\nscript:alert(1)';

  // A row lists only what departs from the quiet outcome below. In the razer row the charge's
  // gateway wins over the order's, and the target is the bank's address plus the token m. Rows
  // with an alert also expect the overlay down, even where redirectHandle had raised it before the
  // refusal.
  it.each<[string, PostedCharge, object]>([
    ['c2p/creditcard', form, { forms: [[bank, { ref: '1', submit: 'Confirm' }]], overlay: true }],
    [
      'razer/razer',
      { ...form, gateway: 'paymentasia' },
      { forms: [[`${bank}m`, { ref: '1' }]], overlay: true },
    ],
    [
      'ipay88/creditcard',
      { ...form, subtype: 'ipay88', paymentUrl: bank },
      { forms: [[bank, { ref: 'own', submit: 'Confirm' }]], overlay: true },
    ],
    [
      'octopus/octopus',
      { type: 'octopus', paymentUrl: 'octopus://pay' },
      { went: ['octopus://pay'], overlay: true },
    ],
    [
      'midTrans/gopay',
      { paymentUrl: 'gopay://pay' },
      { went: ['https://apps.example/android/gojek'], overlay: true },
    ],
    ['oepay/oepay', { token: 't', paymentUrl: bank }, { went: [bank] }],
    ['c2p/creditcard', { type: 'barter', paymentUrl: bank }, { alerts: ['该功能还没完善'] }],
    ['ksher/ksher/redirect', {}, { alerts: ['该功能还没完善，敬请期待！'] }],
    ['c2p/creditcard', { ...form, paymentUrl: '{' }, { alerts: [FAILED] }],
    ['asiapay/creditcard', form, { alerts: [FAILED] }],
    ['nets/netspay', {}, { alerts: [FAILED] }],
    ['mpay/visa', { type: 'Xendit', paymentUrl: bank }, { alerts: [FAILED] }],
    ['mpay/visa', { type: 'mpay', paymentUrl: script }, { alerts: [FAILED] }],
    ['ipay88/creditcard', { ...form, subtype: 'ipay88', paymentUrl: script }, { alerts: [FAILED] }],
    ['eft/bocpay', { paymentInfo: { pay_apptrade: script } }, { alerts: [FAILED] }],
    ['taishin/linepay', { paymentInfo: { request: { paymenturl: { web: script } } } }, { alerts: [FAILED] }],
  ])('to %s with %j', async (id, charge, outcome) => {
    const { answer, seen } = await open(id, { fields });
    answer(charge);
    expect(seen).toEqual({ went: [], forms: [], alerts: [], overlay: false, ...outcome });
  });

  // The last value is the leaving flag right after the event: a restored page clears it at once,
  // while a return from another app lifts only the overlay.
  it.each([
    [
      'the back button restores the page',
      () => window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true })),
      false,
    ],
    ['the guest is back from another app', () => document.dispatchEvent(new Event('visibilitychange')), true],
  ])('blocks the page until %s', async (_, comeBack, isLeaving) => {
    const { answer, seen, orderContext } = await open('c2p/creditcard', { fields });
    // Pinned so that visibilitychange reads as the page being shown again, not hidden.
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
    // Switched on before the answer, so that the timers it starts can be advanced below.
    vi.useFakeTimers();
    answer(form);
    expect(orderContext.submitingRedirectForm).toBe(true);
    comeBack();
    expect([seen.overlay, orderContext.submitingRedirectForm]).toEqual([false, isLeaving]);

    // Only once: the next overlay is another's.
    seen.overlay = true;
    comeBack();
    // By now the flag must be down in both rows, including the one where the event left it set,
    // but the overlay raised by hand must stay.
    vi.advanceTimersByTime(15_000);
    expect([seen.overlay, orderContext.submitingRedirectForm]).toEqual([true, false]);
  });

  it("leaves PayMe's answer to the page with its code", async () => {
    const { answer, latest, slot } = await open('payme/payme', { wide: true });
    answer({ paymentUrl: bank });
    // The slot is emptied before reading, so the published order and code page have to outlast the
    // component.
    slot.clear();
    expect(latest('checkoutPageHandleParams')).toMatchObject({
      isShowQrcodePage: true,
      isReplaceUrl: false,
      params: { qrData: bank },
    });
    expect(latest('responsePostedOrderJson')).toMatchObject({ data: { id: 7 } });
  });

  it("is remembered before the phone app gives way to GCash's", async () => {
    const { answer, seen } = await open('gcash/gcash', { shell: 'android' });
    const save = vi.spyOn(TestBed.inject(SpecicalPayService), 'savePendingOrder');
    answer({ paymentUrl: bank });
    // The charge has no type, yet its address is followed: GCash does not depend on the list of
    // followed types.
    expect([save.mock.calls[0][0].id, seen.went]).toEqual([7, [bank]]);
  });

  it("goes to the phone app's own OePay, and from there to the order", async () => {
    // Stands in for the phone app's bridge. Without it the same answer opens the bank's address,
    // as the oepay row of the table above shows.
    const postMessage = vi.fn();
    vi.stubGlobal('NativeOEPayService', { postMessage });
    const { answer, seen, latest } = await open('oepay/oepay');
    answer({ token: 't', paymentUrl: bank });
    expect(latest('checkoutPageHandleParams')).toBeNull();
    // The message names a function on window in _callback; calling it plays the return from the
    // native payment. Only then is the order handed to the page, which is why the parameters are
    // null just before.
    Reflect.get(window, JSON.parse(postMessage.mock.calls[0][0])._callback)('{}');
    expect([seen.went, latest('checkoutPageHandleParams')]).toMatchObject([[], { order: { id: 7 } }]);
  });

  // A status of 0 means that no verification request is expected: any rspCode but 100, or a result
  // that can't be parsed, stops before it. The result may be text or an object. Code 100 alone is
  // not enough, as the row with 500 ends unpaid with the server's message.
  it.each([
    ['{"rspCode":"100"}', 200, true, []],
    ['{"rspCode":"100"}', 500, false, ['No']],
    [{ rspCode: 'CA01' }, 0, false, ['Please Try Again']],
    ['unreadable', 0, false, [FAILED]],
  ])("counts as paid only when WeChat's %j is verified (%d)", async (result, status, isPaid, alerts) => {
    const plugin = vi.spyOn(WechatHK, 'makePaymentRequest').mockResolvedValue(result);
    vi.spyOn(console, 'error').mockReturnValue();
    const { answer, seen, http, paid, latest } = await open('mpay/wechat-app', { shell: 'ios' });
    answer({ paymentUrl: `${bank}?merchantid=m&hash=h&returnurl=${bank}verify` });
    // Lets the plugin's promise resolve, so that the verification request is already waiting when
    // expectOne looks for it.
    await settle();
    if (status)
      http
        .expectOne(({ url }) => url.startsWith(`${bank}verify`))
        .flush({ message: 'No' }, { status, statusText: '-' });

    // hash from the address arrives as dataHash. The address has no datetime, and the plugin is
    // expected to get the text 'null' for it.
    expect(plugin.mock.calls[0][0].options).toMatchObject({
      dataHash: 'h',
      paymethod: '42',
      storeId: '1',
      datetime: 'null',
    });
    expect([paid.mock.calls.length > 0, seen.alerts, seen.overlay]).toEqual([isPaid, alerts, false]);
    // Its page tells what became of the money.
    if (status === 500) expect(latest('checkoutPageHandleParams')).toMatchObject({ order: { id: 7 } });
  });

  it("tells who has an order but not WeChat's plugin that nothing was paid", async () => {
    // Unlike the test above, this one leaves makePaymentRequest unmocked, so the call to the
    // plugin itself fails. The overlay must come down all the same, or the guest would be stuck
    // behind it.
    const { answer, seen } = await open('mpay/wechat-app', { shell: 'ios' });
    answer({ paymentUrl: `${bank}?merchantid=m&hash=h&returnurl=${bank}verify` });
    await settle();
    expect([seen.alerts, seen.overlay]).toEqual([[FAILED], false]);
  });
});
