import { decrypt, encrypt } from './openssl-aes';

const passphrase = 'seed-device';

describe('the cipher of stored values', () => {
  // Written by `openssl enc -aes-256-cbc -md md5 -a -A -pass pass:seed-device`.
  it.each([
    ['hello', 'U2FsdGVkX1/eY1bTfJ5V2NWZIQxnIWlxx3hfMGH5ggU='],
    ['{"name":"Zoë 福客里","n":1}', 'U2FsdGVkX1/sGZVrq7NKm6cn/G7/vfD5l/v80zPXOr0oCee5Z7jVIWjt8LruPFyg'],
    ['0123456789abcdef', 'U2FsdGVkX19Gchmr66jGh1GI/RJnENt8MkWK1cms86sgojMkE45Zg4oWYgaOhd5s'],
  ])('reads what openssl wrote for %s, and its own form', (text, written) => {
    expect(decrypt(written, passphrase)).toBe(text);
    const own = encrypt(text, passphrase);
    expect(own).toMatch(/^U2FsdGVkX1[\w+/]+=*$/); // "Salted__", on one line
    expect(own).toHaveLength(written.length);
    expect(decrypt(own, passphrase)).toBe(text);
  });

  it('refuses another pass phrase and a damaged value', () => {
    const text = JSON.stringify({ member: { id: 1 } });
    expect(() => JSON.parse(decrypt(encrypt(text, passphrase), 'other'))).toThrow();
    expect(() => decrypt('bm90IHNhbHRlZCBhdCBhbGw=', passphrase)).toThrow();
  });
});
