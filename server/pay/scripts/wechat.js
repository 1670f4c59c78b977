// @ts-check
import { later, payInWallet } from './kit.js';

/** @type {(() => void) | undefined} */
let whenReady;
/**
 * Set by `config`; until then `chooseWXPay` answers with `fail` and opens no wallet.
 */
let isConfigured = false;

/** @type {import('../../../src/app/payment/framework/containers/wechat-sdk').WechatSdk} */
const wx = {
  // Keeps one listener, which `config` calls when it is done, so `ready` has to come before
  // `config` finishes.
  ready: (listener) => void (whenReady = listener),
  error() {},

  async config() {
    await later();
    isConfigured = true;
    whenReady?.();
  },

  async chooseWXPay(payment) {
    await later();
    // The wallet gets what follows the equals sign: "prepay_id=abc" gives "abc".
    if (!isConfigured) payment.fail?.({ errMsg: 'chooseWXPay:fail, the page is not registered' });
    else if (await payInWallet('WeChat Pay', payment.package.split('=')[1])) payment.success({});
    else payment.cancel?.({ errMsg: 'chooseWXPay:cancel' });
  },

  miniProgram: { navigateTo() {} },
};

Object.assign(window, { wx });
