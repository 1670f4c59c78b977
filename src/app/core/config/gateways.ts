import type { Edition } from './edition';

/** The demo's server plays every gateway. */
const standIns = '/api/demo/pay';

const demo: Edition['payment'] = {
  scripts: {
    stripe: `${standIns}/stripe.js`,
    googlePay: `${standIns}/pay.js`,
    googleMiniApp: `${standIns}/microapps.js`,
    omise: `${standIns}/omise.js`,
    xendit: `${standIns}/xendit.js`,
    wechat: `${standIns}/wechat.js`,
  },
  hosts: {
    mastercard: standIns,
    adyen: standIns,
    globalBlue: standIns,
    nets: standIns,
    netsTest: standIns,
  },
  globalBlueScriptPath: '/global-blue.js',
  globalBlueKey: 'demoIntegrationKey00',
  googleMerchantId: 'demo-merchant',
  secureFrame: '/secure-frame.html',
  gojekStorePages: { ios: 'https://apps.example/ios/gojek', android: 'https://apps.example/android/gojek' },
  gcashSchemes: [
    { brandId: 41, ios: 'qxphappa', other: 'qxphtokolvexsdk' },
    { brandId: 0, ios: 'rostavelphilippinesapp', other: 'rostaveltokolvexsdk' },
    { brandId: 0, ios: 'calvennephilippinesapp', other: 'calvennetokolvexsdk' },
  ],
  mayaBrandId: 0,
  brandWithoutPhoneId: 0,
};

/** Put in by a build that names another edition. */
declare const OWN_GATEWAYS: Edition['payment'] | undefined;

/** What the edition says under `payment`. Nobody needs it before paying, so it lies apart from the rest. */
export const gateways = typeof OWN_GATEWAYS === 'undefined' ? demo : OWN_GATEWAYS;
