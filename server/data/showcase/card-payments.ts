import { card } from '../brands/forkly/payments';

const configOf =
  (common: object) =>
  (gateway: string, method: string, fields: object = {}) => ({
    id: `${gateway}-${method}`,
    gateway,
    method,
    ...common,
    ...fields,
  });

const stripe = configOf({ key: card.key });
const mastercard = configOf({ merchantId: 'DEMO1', merchantId2: 'DEMO2', '3DSTrigger': 50 });
const appleMerchantId = 'merchant.example.forkly';

/** Its token goes with the order, so a calculation can tell the card. */
export const stripeTokenCard = stripe('stripe', 'creditcard');

export const stripePayments = [
  stripeTokenCard,
  card,
  stripe('stripeV2', 'auto'),
  stripe('stripe', 'apple', { appleMerchantId }),
  stripe('stripe', 'google', {
    allowedAuthMethods: 'PAN_ONLY,CRYPTOGRAM_3DS',
    allowedCardNetworks: 'MASTERCARD,VISA',
  }),
  stripe('stripeV2', 'apple', { sub: 'express', appleMerchantId }),
  stripe('stripeV2', 'google', { sub: 'express' }),
];

export const mastercardPayments = [
  mastercard('mpgs', 'creditcard'),
  mastercard('mpgsV2', 'creditcard', { calCreditCardCondition: true }),
  mastercard('mpgsV2', 'amex'),
  mastercard('mpgs', 'apple', { sub: 'direct', appleMerchantId }),
  mastercard('mpgs', 'google'),
];

export const adyenPayment = configOf({ clientKey: 'test_demo' })('adyen', 'adyen');

const omise = configOf({ key: 'pkey_demo', isSandbox: true });
const maya = configOf({ publicKey: 'pk-demo', tokenURL: '/api/demo/pay/maya/tokens' });
const xendit = configOf({ publicKey: 'xnd_public_demo' });

export const tokenPayments = [
  omise('omise', 'creditcard'),
  maya('paymaya', 'creditcard', { sub: 'token' }),
  xendit('xendit', 'creditcard'),
  configOf({ apikey: 'demo' })('globalblue', 'creditcard'),
  ...['qrcode', 'virtualaccount'].map((sub) => xendit('xendit', 'xendit', { id: `xendit-${sub}`, sub })),
  xendit('xendit', 'xendit', { id: 'xendit-ewallet', sub: 'ewallet', ewalletMethods: ['OVO', 'DANA'] }),
  omise('omise', 'google'),
];
