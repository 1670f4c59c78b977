import { toComeBackTo, withoutSession } from './links';

describe('withoutSession', () => {
  it.each([
    ['/menu?sessionToken=a', '/menu'],
    ['/menu?mode=dinein&session=a&sessionTokens=b&memberId=7#top', '/menu?mode=dinein&sessionTokens=b#top'],
    ['/menu?text=a?session=b', '/menu?text=a?session=b'],
    ['/auth/verify?code=a&brandId=10', '/auth/verify?brandId=10'],
    ['/menu?code=a', '/menu?code=a'],
    ['/menu#?session', '/menu#?session'],
  ])('makes %s to %s', (address, kept) => {
    expect(withoutSession(address)).toBe(kept);
  });
});

it("keeps an address to come back to without a payment page's notice", () => {
  const address = '/menu?spot=4&cancel=true&error=No&msgHash=a&session=b&errors=1';
  expect(toComeBackTo(address)).toBe('/menu?spot=4&errors=1');
});
