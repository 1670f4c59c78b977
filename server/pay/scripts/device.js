// @ts-check
/// <reference types="applepayjs" />
import { later, payInWallet, tokenOf, walletSheet } from './kit.js';

// Runs before the app on a page with ?playDevice=, and makes the browser look like that device.

const IPHONE =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148 Safari/604.1';
const ANDROID = 'Mozilla/5.0 (Linux; Android 15) AppleWebKit/537.36 Chrome/140.0.0.0 Mobile Safari/537.36';

class ApplePaySheet {
  static STATUS_SUCCESS = 0;
  static STATUS_FAILURE = 1;
  static canMakePaymentsWithActiveCard = async () => true;

  /** @type {((event: object) => void) | undefined} */
  onvalidatemerchant;
  /** @type {((event: object) => void) | undefined} */
  onpaymentauthorized;
  /** @type {(() => void) | undefined} */
  oncancel;

  /**
   * @param {number} _version
   * @param {ApplePayJS.ApplePayPaymentRequest} request
   */
  constructor(_version, request) {
    this.request = request;
  }

  async begin() {
    await later();
    this.onvalidatemerchant?.({ validationURL: 'https://apple-pay.example/session' });
  }

  async completeMerchantValidation() {
    const { currencyCode, total } = this.request;
    if (!(await walletSheet('Apple Pay', currencyCode, total.amount))) return this.oncancel?.();
    this.onpaymentauthorized?.({ payment: { token: { paymentData: { data: tokenOf() } } } });
  }

  completePayment() {}
  abort() {}
}

/**
 * A mini-program of a wallet app.
 * @param {string} miniContainer
 * @param {string} title
 */
function miniProgram(miniContainer, title) {
  /** @type {Record<string, ((params: Record<string, string>) => unknown) | undefined>} */
  const methods = {
    getSystemInfo: () => ({ miniContainer }),
    getAuthCode: () => ({ authCode: 'demo-code', _notifications: {} }),
    async tradePay({ orderStr, paymentUrl }) {
      const isPaid = await payInWallet(title, /charge=(\w+)/.exec(orderStr ?? paymentUrl ?? '')?.[1]);
      return isPaid
        ? { resultCode: '9000' }
        : { resultCode: '6001', message: 'You have cancelled the payment.' };
    },
  };
  /** @type {import('../../../src/app/payment/framework/containers/mini-container').MiniContainer} */
  const my = {
    async postMessage({ callbackId, method, params }) {
      await later();
      const response = await methods[method]?.(/** @type {Record<string, string>} */ (params[0]));
      my.onMessage?.({ callbackId, response: response ?? {} });
    },
    alert: ({ content }) => alert(content),
  };
  return { agent: `${ANDROID} MiniProgram`, globals: { my }, container: miniContainer };
}

/** @type {Record<string, { agent: string, globals?: object, container?: string } | undefined>} */
const devices = {
  iphone: { agent: IPHONE, globals: { ApplePaySession: ApplePaySheet } },
  android: { agent: ANDROID, globals: { PaymentRequest: window.PaymentRequest ?? class {} } },
  gpay: { agent: `${ANDROID} GPay-Microapps` },
  wechat: { agent: `${ANDROID} MicroMessenger/8.0` },
  'alipay-hk': miniProgram('alipay-hk', 'AlipayHK'),
  'alipay-cn': miniProgram('alipay-cn', 'Alipay'),
  chope: miniProgram('chope', 'Chope'),
  gcash: miniProgram('gcash', 'GCash'),
};

const device = devices[new URLSearchParams(location.search).get('playDevice') ?? ''];
if (device) {
  const platform = device.agent.includes('iPhone') ? 'iPhone' : 'Linux armv81';
  Object.defineProperties(navigator, { userAgent: { value: device.agent }, platform: { value: platform } });
  Object.assign(window, device.globals);
  // A container names itself in the address that it opens.
  if (device.container && !location.search.includes('container='))
    history.replaceState(history.state, '', `${location.search}&container=${device.container}`);
}
