import type { Edition } from '../src/app/core/config/edition';

type Parts<T> = { [K in keyof T]?: T[K] extends unknown[] ? T[K] : T[K] extends object ? Parts<T[K]> : T[K] };

/** What a brand may leave out: no gateway, no map, and none of the looks that belong to single brands. */
const plain: Omit<Edition, 'brandId' | 'hosts'> = {
  production: true,
  images: {
    cloud: 'cloud.invalid',
    product: 'product.invalid',
    maker: 'maker.invalid',
    makerTest: 'maker-test.invalid',
  },
  payment: {
    scripts: { stripe: '', googlePay: '', googleMiniApp: '', omise: '', xendit: '', wechat: '' },
    hosts: { mastercard: '', adyen: '', globalBlue: '', nets: '', netsTest: '' },
    globalBlueScriptPath: '',
    globalBlueKey: '',
    googleMerchantId: '',
    secureFrame: '/secure-frame.html',
    gojekStorePages: { ios: '', android: '' },
    gcashSchemes: [],
    mayaBrandId: 0,
    brandWithoutPhoneId: 0,
  },
  signInScripts: { google: '', facebook: '' },
  sdkTestAppId: '',
  downloadPage: '/',
  fallbackStoreId: 0,
  orderingFrame: '/',
  placeholderStoreIds: [],
  allowedDomains: [],
  links: { aboutUs: '/', allergens: '/' },
  qxWebBrandId: 0,
  qxPhBrandId: 0,
  vxBrandId: 0,
  qvBrandId: 0,
  jxsgBrandId: 0,
  noDineinDelayBrandId: 0,
  pellquistBrandId: 0,
  redMarkBrandId: 0,
  sdkDefaultStoreBrandIds: [],
  upsellPlusBrandId: 0,
};

/** The edition of one brand. All that it leaves out is off, and every request goes to `hosts.api`. */
export function ownEdition(own: Parts<Edition> & Pick<Edition, 'brandId'>): Edition {
  const api = own.hosts?.api ?? '';
  const hosts: Edition['hosts'] = {
    ...{ authentication: api, authenticationTest: api, systemConfiguration: api, api, apiTest: api },
    ...{ tracker: '', trackerTest: '', calendar: 'https://calendar.google.com', maps: '', places: '' },
  };
  return merged({ ...plain, hosts }, own) as Edition;
}

function merged(base: object, changes: object): object {
  const entries = Object.entries(changes).map(([name, value]) => {
    const known: unknown = (base as Record<string, unknown>)[name];
    const isRecord = value && typeof value === 'object' && !Array.isArray(value);
    return [name, isRecord ? merged(known ?? {}, value as object) : value];
  });
  return { ...base, ...Object.fromEntries(entries) };
}
