import { withoutSession } from './links';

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
