import { type DropInPlace, dropInOptions } from './drop-in-options';

const types = ['scheme', 'paywithgoogle', 'applepay', 'alipay', 'alipay_wap', 'grabpay'];
const offered = { paymentMethods: types.map((type) => ({ type })), storedPaymentMethods: [{}] };
const browser: DropInPlace = { choosesMethods: false, hidden: [], android: false, isPrd: false };

describe('the drop-in', () => {
  it.each<[Partial<DropInPlace>, string]>([
    [{}, 'scheme paywithgoogle applepay grabpay'],
    [{ container: 'alipay-cn', choosesMethods: true }, 'alipay alipay_wap'],
    [{ choosesMethods: true }, 'scheme applepay grabpay'],
    [{ choosesMethods: true, android: true }, 'scheme paywithgoogle grabpay'],
    [{ choosesMethods: true, android: true, hidden: ['googlepay', 'scheme'] }, 'alipay alipay_wap grabpay'],
    [{ choosesMethods: true, hidden: ['alipay'] }, 'scheme applepay grabpay'],
  ])('at %j offers %s', (place, expected) => {
    const shown = dropInOptions(offered, {}, { ...browser, ...place }).paymentMethodsResponse!;
    expect(shown.paymentMethods.map(({ type }) => type).join(' ')).toBe(expected);
    expect(shown.storedPaymentMethods).toHaveLength(place.container ? 0 : 1);
  });

  it.each([
    [undefined, false, 'test', 'TEST'],
    [undefined, true, 'live', 'PRODUCTION'],
    [true, false, 'live', 'PRODUCTION'],
    [false, true, 'test', 'PRODUCTION'],
  ])('of an account with isPrd %s on a profile with %s runs %s', (account, isPrd, environment, google) => {
    expect(dropInOptions(offered, { isPrd: account }, { ...browser, isPrd })).toMatchObject({
      environment,
      paymentMethodsConfiguration: { paywithgoogle: { environment: google } },
    });
  });
});
