import type { DropInOptions } from '../../../payment/gateways/adyen/adyen-sdk';
import type { AdyenConfig } from '../../../payment/gateways/adyen/adyen.service';

/** What the backend's account offers for the order. */
export interface OfferedMethods {
  paymentMethods?: { type: string }[];
  storedPaymentMethods?: object[];
  extra?: { google?: object; apple?: object };
}

export interface DropInPlace {
  container?: string;
  /** Only one brand offers Alipay outside Alipay's own app. */
  choosesMethods: boolean;
  /** The methods which that brand leaves out. */
  hidden: readonly string[];
  android: boolean;
  language?: string;
  isPrd: boolean;
}

const locales: Record<string, string | undefined> = {
  en: 'en-US',
  fr: 'fr-FR',
  ja: 'ja-JP',
  jp: 'ja-JP',
  ko: 'ko-KR',
  ru: 'ru-RU',
  zh: 'zh-TW',
  'zh-cn': 'zh-CN',
};

const methodNames: Record<string, string | undefined> = {
  paywithgoogle: 'googlepay',
  alipay_wap: 'alipay',
  applepay: 'applepay',
  scheme: 'scheme',
  alipay: 'alipay',
};

function isOffered(type: string, { container, choosesMethods, hidden, android }: DropInPlace): boolean {
  const isAlipay = type.startsWith('alipay');
  if (container === 'alipay-cn') return isAlipay;
  if (!choosesMethods) return !isAlipay;
  if (type === (android ? 'applepay' : 'paywithgoogle')) return false;
  return hidden.length ? !hidden.includes(methodNames[type] ?? '') : !isAlipay;
}

/** All options but the callbacks. */
export function dropInOptions(
  offered: OfferedMethods,
  config: AdyenConfig,
  at: DropInPlace,
): Partial<DropInOptions> {
  const paymentMethodsResponse = {
    ...offered,
    paymentMethods: offered.paymentMethods?.filter(({ type }) => isOffered(type, at)),
    ...(at.container === 'alipay-cn' && { storedPaymentMethods: [] }),
  };
  return {
    paymentMethodsResponse: paymentMethodsResponse as DropInOptions['paymentMethodsResponse'],
    clientKey: config.clientKey,
    originKey: config.clientKey ? undefined : config.key,
    locale: locales[at.language ?? ''] as DropInOptions['locale'],
    environment: (config.isPrd ?? at.isPrd) ? 'live' : 'test',
    openFirstPaymentMethod: false,
    showPayButton: true,
    paymentMethodsConfiguration: {
      card: { enableStoreDetails: true },
      paywithgoogle: {
        ...offered.extra?.google,
        environment: at.isPrd || config.isPrd ? 'PRODUCTION' : 'TEST',
      },
      applepay: { ...offered.extra?.apple },
    },
  };
}
