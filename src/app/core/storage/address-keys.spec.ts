import { addressKey, dropAddressKey, hasAddressKeys, takeAddressKeys } from './address-keys';

function open(address: string) {
  Reflect.deleteProperty(window, 'addressKeys');
  history.replaceState({ auxId: 3 }, '', address);
  takeAddressKeys();
}
const keys = () => ['sid', 'sessionToken'].map(addressKey);

it('keeps a key of the address over a reload, until it has signed in', () => {
  open('/menu?spot=1&sessionToken=a&client_secret=b#top');
  expect([location.href, history.state]).toEqual([`${location.origin}/menu?spot=1#top`, { auxId: 3 }]);
  expect(JSON.stringify({ ...sessionStorage })).not.toContain('secret');
  open('/menu?spot=1');
  expect(keys()).toEqual([null, 'a']);
  dropAddressKey('sid');
  expect(keys()).toEqual([null, 'a']);
  dropAddressKey('sessionToken');
  open('/menu');
  expect([keys(), hasAddressKeys()]).toEqual([[null, null], false]);
});

it("puts a new link's keys in the place of an earlier one's", () => {
  open('/menu?sessionToken=a');
  open('/home?sid=b');
  expect(keys()).toEqual(['b', null]);
});

it('keeps a key for the page where site data is blocked', () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const blocked = vi.spyOn(window, 'sessionStorage', 'get').mockImplementation(() => {
    throw new DOMException('blocked');
  });
  open('/menu?sessionToken=a');
  expect([keys(), location.search]).toEqual([[null, 'a'], '']);
  blocked.mockRestore();
  vi.restoreAllMocks();
});
