import { PreferencesPlugins } from './preferences-plugins';

describe('the stores of a browser', () => {
  const [cart, member] = ['type=order&groupId=1&brandId=10', 'type=member'];
  const store = async () => (await new PreferencesPlugins().load()).plain;
  const read = async () => {
    const { get } = await store();
    return [(await get({ key: cart })).value, (await get({ key: member })).value];
  };
  /** Without a tab of its own it is a new one. */
  const inTab = async (value: string, tab: Record<string, string> = {}) => {
    sessionStorage.clear();
    Object.assign(sessionStorage, tab);
    const { set } = await store();
    for (const key of [cart, member]) await set({ key, value });
    return { ...sessionStorage };
  };

  it('give each tab its own cart, and a new tab the last one; the member is the same in all', async () => {
    const first = await inTab('first');
    await inTab('second');
    expect(await read()).toEqual(['second', 'second']);
    sessionStorage.clear();
    expect(await read()).toEqual(['second', 'second']);
    Object.assign(sessionStorage, first);
    expect(await read()).toEqual(['first', 'second']);
    await (await store()).remove({ key: cart });
    expect(await read()).toEqual([null, 'second']);
    expect((await (await store()).keys()).keys).toEqual([member]);
  });

  it('leave no older cart where the tab has no room for the new one', async () => {
    const tab = await inTab('old');
    vi.spyOn(Storage.prototype, 'setItem').mockImplementationOnce(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    vi.spyOn(console, 'warn').mockReturnValue();
    const { set } = await store();
    expect(tab).not.toEqual({});
    await set({ key: cart, value: 'new' });
    expect((await read())[0]).toBe('new');
    vi.restoreAllMocks();
  });
});
