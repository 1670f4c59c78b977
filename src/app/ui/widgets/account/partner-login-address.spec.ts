import { partnerLoginAddress } from './partner-login-address';

describe('partnerLoginAddress', () => {
  const start = (route: string, place = {}) =>
    partnerLoginAddress('https://api.example', 'https://shop.example', route, place);

  it('comes back to the page without its modal and without the session', () => {
    const address = new URL(
      start('/home/brand/7(modal:auth/login/brand/7)?sessionToken=s&mode=web', { brandId: 7 }),
    );
    expect(address.origin + address.pathname).toBe('https://api.example/api/v1/crm/oauth.json');
    expect([...address.searchParams.keys()]).toEqual(['redirectUri', 'brandId']);
    const back = new URL(address.searchParams.get('redirectUri')!);
    expect(back.origin + back.pathname).toBe('https://shop.example/auth/verify');
    expect([...back.searchParams]).toEqual([
      ['page', '/home/brand/7?mode=web'],
      ['brandId', '7'],
    ]);
  });

  it('encodes the page twice', () => {
    expect(start('/home')).toContain(
      'redirectUri=https%3A%2F%2Fshop.example%2Fauth%2Fverify%3Fpage%3D%252Fhome',
    );
  });
});
