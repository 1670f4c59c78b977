import { type Answer, follow, followTaishin, postToNets, redirectHandle } from './redirect-dispatch';
import type Payment from './redirect-payment.component';
import {
  gcashHandling,
  hideOverlay,
  oepayHandling,
  paymeHandling,
  wechatAppHandling,
} from './wallet-answers';
import {
  handleAppSchemesCase,
  returnFromBocPay,
  returnFromBocWechat,
  returnFromGcash,
  returnFromPayme,
  returnFromWechat,
  setUniversalUrl,
} from './wallet-returns';

/** How the phone knows a wallet app, and the text for a guest who lacks it. */
interface WalletApp {
  ios: string;
  android: string;
  missing: string;
}

/** What one gateway does differently from the others. */
export interface RedirectMethod {
  /** A text key. */
  title?: string;
  /** A setting may leave the title out. */
  hideable?: boolean;
  choosesEwallet?: boolean;
  /** The gateway takes no payment without name, e-mail address and phone. */
  needsWholeContact?: boolean;
  /** Sets fields of the configuration and changes the return addresses. */
  prepare?: (payment: Payment) => void;
  /** The app that must be installed, where the phone can be asked. */
  walletApp?: (payment: Payment) => WalletApp | false;
  afterCheck?: (payment: Payment, hasAnswered: boolean) => void;
  answer?: Answer;
}

const octopusApp = {
  ios: 'octopus://',
  android: 'com.octopuscards.nfc_reader',
  missing: 'payments.noOctopus',
};
const wechatApp = { ios: 'weixin://', android: 'com.tencent.mm', missing: 'payments.noWechat' };
const paymeApp = {
  ios: 'hsbcpaymepay://',
  android: 'hk.com.hsbc.paymefromhsbc',
  missing: 'payments.noPayme',
};

const inShell = ({ platformService }: Payment) => platformService.isNative();
const inHostApp = ({ platformService }: Payment) => platformService.isSDK();
const set = (payment: Payment, fields: object) => Object.assign(payment.paymentConfig, fields);
const agent = (isDesktop: boolean) => ({ agent: isDesktop ? 'desktop' : 'mobile' });

const mpay = (title: string): RedirectMethod => ({
  title,
  hideable: true,
  prepare: (payment) => set(payment, agent(payment.browserService.isPc())),
});
const mpayCard = { title: 'pay.components.mpay.mpay-redirect-payment.title', hideable: true };
const followOrTell = follow((payment) => payment.alert('该功能还没完善，敬请期待！'));

const wechat: RedirectMethod = {
  title: 'pay.components.eft.wechat-redirect',
  walletApp: (payment) => inHostApp(payment) && wechatApp,
  afterCheck: (payment, hasAnswered) => hasAnswered && returnFromWechat(payment),
};

const hostedPages: Record<string, RedirectMethod> = {
  'app-asiapay-credit-card-redirect': { title: 'pay.components.asiapay.title' },
  'app-c2p-credit-card-redirect': { title: 'pay.components.c2p.title' },
  'app-c2p-v2-creditcard-redirect-payment': { title: 'pay.components.c2p.title', answer: followOrTell },
  'app-ksher-redirect-payment': { title: 'pay.components.ksher-redirect.title', answer: followOrTell },
  'app-merchantwarrior-credit-card-redirect': { title: 'pay.components.merchantwarrior.title' },
  'app-nets-pay-redirect': { title: 'pay.components.nets-pay.title', answer: postToNets },
  'app-razer-redirect': { title: 'pay.components.razer-redirect.title' },
  'app-qrlink': { title: 'pay.components.mpgs-qr-link.title' },
  'app-gopay-payment': { title: 'pay.components.gopay.title' },
  'app-taishin-redirect-payment': { answer: followTaishin },
  'app-xendit-ewallet-redirect-payment': { choosesEwallet: true },
  'app-paymaya-redirect-payment': {
    title: 'pay.components.paymaya.paymaya-redirect-payment.title',
    prepare: handleAppSchemesCase,
  },
  'app-ipay88': {
    title: 'pay.components.ipay88.ipay88',
    needsWholeContact: true,
    prepare: (payment) => {
      const { brand } = payment.context;
      payment.guestInputOptions = {
        phoneNotify: { show: brand?.features?.includes('phone-notify') ?? true, defaultValue: true },
        receipt: { show: !payment.context.getDeviceConfig('hideEmailReceipt'), defaultValue: true },
      };
    },
  },

  'app-alipay-eft-cn': {
    title: 'pay.components.eft.alipay-cn',
    prepare: (payment) => set(payment, { wallet: 'CN', appPay: 'APP' }),
  },
  'app-alipay-eft-hk': {
    title: 'pay.components.eft.alipay-hk',
    prepare: (payment) => set(payment, { wallet: 'HK', appPay: 'APP' }),
    answer: follow(redirectHandle),
  },
  'app-icbc-alipay-redirect': {
    title: 'pay.components.icbc.alipay',
    prepare: (payment) => {
      handleAppSchemesCase(payment);
      payment.pendingUrl = payment.addresses.returnUrl;
    },
    answer: follow(),
  },

  'app-alipay-mpay-cn': mpay('pay.components.eft.alipay-cn'),
  'app-alipay-mpay-hk': mpay('pay.components.eft.alipay-hk'),
  'app-wechat-mobile-redirect-mpay': mpay('pay.components.eft.wechat-redirect'),
  'app-credicard-visa-redirect-payment': mpayCard,
  'app-credicard-master-redirect-payment': {
    ...mpayCard,
    // A copy: the list of methods knows it by its own name.
    prepare: (payment) => (payment.paymentConfig = { ...payment.paymentConfig, method: 'mastercard' }),
  },

  'app-paymentasia-alipay-redirect': { title: 'pay.components.paymentasia.alipay-redirect' },
  'app-paymentasia-credit-card-redirect': { title: 'pay.components.paymentasia.creditcard-redirect' },
  'app-paymentasia-unionpay-redirect': { title: 'pay.components.paymentasia.unionpay-redirect' },
  'app-paymentasia-wechat-redirect': { title: 'pay.components.paymentasia.wechat-redirect' },
  'app-paymentasia-fps-redirect': { title: 'pay.components.paymentasia.fps-redirect' },
};

const walletApps: Record<string, RedirectMethod> = {
  'app-gcash-redirect-payment': {
    title: 'pay.components.gcash.title',
    prepare: (payment) => {
      set(payment, agent(payment.platformService.isDesktop() && !inShell(payment)));
      returnFromGcash(payment);
    },
    answer: gcashHandling,
  },
  'app-payme-redirect-payment': {
    title: 'pay.components.payme.title',
    hideable: true,
    prepare: (payment) =>
      set(payment, {
        ...agent(payment.platformService.isDesktop()),
        pendingUrl: payment.addresses.returnUrl,
      }),
    walletApp: (payment) => (inShell(payment) || inHostApp(payment)) && paymeApp,
    afterCheck: returnFromPayme,
    answer: paymeHandling,
  },

  'app-octopus-redirect': {
    title: 'pay.components.octopus.title',
    prepare: (payment) => set(payment, { pendingUrl: payment.addresses.returnUrl }),
    walletApp: (payment) => inHostApp(payment) && octopusApp,
    afterCheck: (payment, hasAnswered) => hasAnswered && setUniversalUrl(payment),
  },
  'app-octopus-redirect-mpay': {
    ...mpay('pay.components.octopus.title'),
    walletApp: (payment) => inShell(payment) && octopusApp,
  },
  'app-oepay-redirect': { title: 'pay.components.oepay.title', answer: oepayHandling(true) },
  'app-eft-oepay-redirect': { title: 'pay.components.oepay.title', answer: oepayHandling(false) },

  'app-wechat-redirect': wechat,
  'app-icbc-wechat-redirect': {
    ...wechat,
    title: 'pay.components.icbc.wechat-redirect',
    prepare: (payment) => (payment.pendingUrl = payment.addresses.returnUrl),
    answer: follow(),
  },
  'app-wechat-mpay': {
    ...mpay('pay.components.eft.wechat-redirect'),
    walletApp: (payment) => inShell(payment) && wechatApp,
    answer: wechatAppHandling,
  },

  'app-eft-bocpay-redirect': {
    answer: ({ leaveApp }, _order, { paymentInfo }) => leaveApp.redirectToUrl(paymentInfo?.['pay_apptrade']),
  },
  'app-boc-pay-redirect': {
    prepare: (payment) => {
      if (payment.paymentConfig.method !== 'bocpay') return;
      set(payment, { browserName: payment.browserService.browser.name });
      returnFromBocPay(payment);
    },
    walletApp: (payment) => payment.paymentConfig.method === 'wechat' && inHostApp(payment) && wechatApp,
    afterCheck: (payment, hasAnswered) => hasAnswered && returnFromBocWechat(payment),
    answer: follow(hideOverlay),
  },
};

export const redirectMethods: Record<string, RedirectMethod | undefined> = { ...hostedPages, ...walletApps };
