import { separateKeys, toComeBackTo, withoutSession } from './links';

const stripe = 'payment_intent=pi_1&payment_intent_client_secret=pi_1_secret&redirect_status=succeeded';

describe('separateKeys', () => {
  it.each<[string, string, object]>([
    ['/menu?sessionToken=a%26b', '/menu', { sessionToken: 'a&b' }],
    ['/menu?mode=dinein&session=a&memberId=7#top', '/menu?mode=dinein#top', { memberId: '7' }],
    ['/menu?text=a?session=b&&x', '/menu?text=a?session=b&&x', {}],
    ['/auth/verify?code=a&brandId=10', '/auth/verify?brandId=10', { code: 'a' }],
    ['/menu?code=a', '/menu?code=a', {}],
    ['Is this all?', 'Is this all?', {}],
    ['/menu#?sid=a&spot=1', '/menu#spot=1', { sid: 'a' }],
    [`/order/7?clearOrder=true&${stripe}`, '/order/7?clearOrder=true', {}],
    ['/menu?redirectResult=a&AccessToken=b&pass=1&newPassword=c#id_token=d', '/menu?pass=1', {}],
    ['/menu?s%69d=a', '/menu', { sid: 'a' }],
    [
      `/auth/verify?sid=a&page=${encodeURIComponent('/menu?sid=b&sessionToken=c&spot=A%201')}`,
      `/auth/verify?page=${encodeURIComponent('/menu?spot=A%201')}`,
      { sid: 'a', sessionToken: 'c' },
    ],
    ['/menu?spot=4&utm_campaign=50%off&sid=a', '/menu?spot=4&utm_campaign=50%25off', { sid: 'a' }],
    ['/menu?utm_term=%E5%A5&spot=A%201', '/menu?utm_term=%25E5%25A5&spot=A%201', {}],
    ['/home?toapp=https://other.example/?token=a', '/home?toapp=https://other.example/?token=a', {}],
    // Hidden from whoever cleans, and in plain sight for whoever decodes after that.
    ['/home?x=1%26sid=a&spot=1', '/home?x=1&spot=1', {}],
    ['/home?x=A%20b%25%32%36s%69d%3Da', '/home?x=A%20b', {}],
    ['/home/brand/10%3Fsid=a#y%2523memberId=7', '/home/brand/10#y', {}],
    ['/home?goToPage=%2Fnews%253Fsid=a%2526spot=1', '/home?goToPage=%2Fnews', {}],
    ['/menu?spot=A%26B%2523', '/menu?spot=A%26B%2523', {}],
  ])('makes %s to %s', (address, clean, keys) => {
    expect(separateKeys(address)).toEqual({ address: clean, keys });
    expect(withoutSession(address)).toBe(clean);
  });
});

it("keeps an address to come back to without a payment page's notice", () => {
  const address = '/menu?spot=4&cancel=true&error=No&msgHash=a&session=b&errors=1';
  expect(toComeBackTo(address)).toBe('/menu?spot=4&errors=1');
});
