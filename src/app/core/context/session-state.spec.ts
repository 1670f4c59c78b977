import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { settle, startCore } from '../../../testing/core';
import type { Member } from '../../model/member/member';
import { type ContextRecord, pageGlobal } from '../../model/page-global';
import { SubscribeService } from '../events/subscribe.service';
import { PlatformService } from '../platform/platform.service';
import { LocalStorageHelper } from '../storage/local-storage-helper';
import { decrypt } from '../storage/openssl-aes';
import { StorageService } from '../storage/storage.service';
import { AppContext } from './app-context';
import { FillProfilePrompt } from './fill-profile-prompt';
import { MemberContext } from './member-context';

const brand: ContextRecord = { groupId: 1, brandId: 10, languages: ['en', 'ja'], language: 'en' };
const member = (fields: Partial<Member> = {}) => ({ id: 7, sessionId: 'sid-7', ...fields }) as Member;

describe('AppContext', () => {
  it.each<[ContextRecord, string]>([
    [{ groupId: 1, brandId: 10 }, 'type=init&groupId=1&brandId=10&locale=multi'],
    [{ groupId: 1, brandId: 10, courtId: 5, locale: 'ja' }, 'type=init&groupId=1&courtId=5&locale=ja'],
  ])('saves what it took over from %j', async (context, key) => {
    const { plain } = startCore(context);
    TestBed.inject(AppContext);
    await settle();
    expect([...plain.values.keys()]).toEqual([key]);
    const { saved, expire } = JSON.parse(plain.values.get(key) ?? '');
    expect(expire - saved).toBe(7 * 24 * 3_600_000);
  });

  it('keeps the member and the menu out of its record', async () => {
    const { plain } = startCore({ groupId: 1, brandId: 10 });
    const context = TestBed.inject(AppContext);
    TestBed.inject(MemberContext).setMember(member({ email: 'mei@mail.example' }));
    context.setData('store', { id: 101, name: 'Marina', menu: { categories: [{ name: 'Rice Bowls' }] } });
    context.setData('court', { id: 50, sessionId: 'sid-7' });
    context.save();
    await settle();
    const record = plain.values.get('type=init&groupId=1&brandId=10&locale=multi');
    expect(record).toContain('Marina');
    expect(record).not.toMatch(/sid-7|mei@|Rice Bowls/);
  });

  it('refuses a context without a group', () => {
    startCore(brand);
    const context = TestBed.inject(AppContext);
    context.setContextData({ brandId: 11 });
    expect(context.brandId).toBe(10);
  });

  it.each([
    [{}, '$'],
    [{ currency: 'GBP' }, '£'],
    [{ currency: 'SGD', currencySign: 'S$' }, 'S$'],
  ])('writes prices of the context %j with %s', (record, sign) => {
    startCore({ ...brand, ...record });
    expect(TestBed.inject(AppContext).currencySign).toBe(sign);
  });

  it("lays the context's texts over the loaded ones of the same language", () => {
    const translations = { ja: { buttons: { ok: 'はい' } } };
    startCore({ ...brand, config: { data: { translations } } });
    const texts = TestBed.inject(TranslateService);
    texts.setTranslation('en', { buttons: { ok: 'OK' } });
    texts.setTranslation('ja', { buttons: { ok: 'OK', cancel: '取消' } });
    TestBed.inject(AppContext);
    expect(texts.instant('buttons.ok')).toBe('OK');
    texts.use('ja');
    expect([texts.instant('buttons.ok'), texts.instant('buttons.cancel')]).toEqual(['はい', '取消']);
  });

  it('signs a member in and out', () => {
    startCore(brand);
    const context = TestBed.inject(AppContext);
    context.setMember(member({ membership: { tier: 'gold' } }));
    context.setMember(member());
    expect([context.isSignedIn(), context.membership?.tier]).toEqual([true, 'gold']);
    context.setMember(member({ guest: true }));
    expect(context.isSignedIn()).toBe(false);
    LocalStorageHelper.setLocal('kolvex-guest-phone', '1');
    context.logout();
    expect([context.member, context.membership, context.sessionId]).toEqual([null, null, null]);
    expect(TestBed.inject(SubscribeService).get('member')).toBeNull();
    expect(LocalStorageHelper.getLocal('kolvex-guest-phone')).toBeNull();
  });
});

describe('snapshots', () => {
  // The files share a window, and others set it, too.
  beforeEach(() => Reflect.deleteProperty(window, 'cachedOrderContext'));
  afterEach(() => Reflect.deleteProperty(window, 'cachedOrderContext'));

  it('are written inside a host container only when the host allows it', () => {
    startCore(brand);
    const context = TestBed.inject(AppContext);
    const write = vi.spyOn(TestBed.inject(StorageService), 'setStorage');
    vi.spyOn(TestBed.inject(PlatformService), 'isSDK').mockReturnValue(true);
    context.save();
    expect(write).not.toHaveBeenCalled();
    window.cachedOrderContext = true;
    context.save();
    expect(write).toHaveBeenCalledOnce();
  });

  it('of the member are encrypted, and come back for the same device', async () => {
    LocalStorageHelper.setLocal('deviceId', 'device');
    startCore({ ...brand, seed: 'seed', crm: { type: 'std' } });
    const context = TestBed.inject(MemberContext);
    context.member = member({ name: 'Ana', flow: 'verify,fillprofile' });
    context.setAvailableRewards([{ id: 3 }]);
    expect(await TestBed.inject(StorageService).getStorage('type=member&crm=std')).toMatch(/^U2FsdGVk/);

    const read = (deviceId: string) =>
      new Promise<MemberContext | null>((resolve) => {
        context.member = null;
        context.restore(resolve, `seed${deviceId}`);
      });
    expect((await read('device'))?.member?.name).toBe('Ana');
    expect(context.loginFlow).toEqual(['verify', 'fillprofile']);
    expect(await read('other')).toBeNull();
    expect(context.member).toBeNull();
  });

  it.each([
    { cipher: "the browser's cipher", works: true },
    { cipher: 'no cipher of the browser', works: false },
  ])('of a member with long lists keep their order, with $cipher', async ({ works }) => {
    LocalStorageHelper.setLocal('deviceId', 'device');
    startCore({ ...brand, seed: 'seed', crm: { type: 'std' } });
    const native = vi.spyOn(crypto.subtle, 'encrypt');
    if (!works) native.mockRejectedValue(new Error('Not supported'));
    const context = TestBed.inject(MemberContext);
    const storage = TestBed.inject(StorageService);
    const write = vi.spyOn(storage, 'setStorage');
    const stored = () => storage.getStorage<string>('type=member&crm=std');
    const notes = 'Zoë 福'.repeat(20_000);

    context.setMember(member({ name: notes }));
    expect(write).toHaveBeenLastCalledWith('type=member&crm=std', expect.stringMatching(/^U2FsdGVk/));

    context.setAvailableRewards([{ id: 3 }]);
    expect(JSON.parse(decrypt((await stored()) ?? '', 'seeddevice'))).toMatchObject({
      member: { name: notes },
      availableRewards: [{ id: 3 }],
    });
    expect(native).toHaveBeenCalledOnce();

    context.setAvailableRewards([{ id: 4 }]);
    context.logout();
    expect(JSON.parse(decrypt((await stored()) ?? '', 'seeddevice'))).toMatchObject({ member: null });
    native.mockRestore();
  });
});

describe('the stamp cards of a member', () => {
  it('are stored after the sign-in, once, and come back with it', async () => {
    const key = 'type=member&crm=std';
    const membership = { id: 5, stampCards: [{ template: { name: 'tea card' } }] };
    LocalStorageHelper.setLocal('deviceId', 'device');
    const first = startCore({ ...brand, seed: 'seed', crm: { type: 'std' } });
    const write = vi.spyOn(TestBed.inject(StorageService), 'setStorage');
    TestBed.inject(MemberContext).setMember(member({ membership }));
    const [signIn, whole] = write.mock.calls
      .filter(([name]) => name === key)
      .map(([, text]) => decrypt(text as string, 'seeddevice'));
    expect(JSON.parse(signIn)).toMatchObject({ member: { id: 7, membership: { id: 5 } }, session: 'sid-7' });
    expect([signIn, whole].map((text) => text.split('tea card').length - 1)).toEqual([0, 1]);
    expect(localStorage.getItem('member')).not.toContain('tea card');
    await settle();

    TestBed.resetTestingModule();
    const { plain } = startCore({ ...brand, seed: 'seed', crm: { type: 'std' } });
    plain.values.set(key, first.plain.values.get(key) ?? '');
    const context = TestBed.inject(MemberContext);
    await settle();
    expect(context.member).toMatchObject({ id: 7, membership });
    expect(context.membership).toEqual(membership);
  });
});

describe('a snapshot that is none of this context', () => {
  it('counts as none, and stays where it is', async () => {
    const { plain } = startCore(brand);
    const context = TestBed.inject(AppContext);
    await settle();
    vi.spyOn(context, 'restoreSavedData').mockImplementation((): void => {
      throw new TypeError('no lines');
    });
    for (const value of ['{"half":', '"text"', '{"order":5}']) {
      plain.values.set(context.contextId ?? '', value);
      expect(await new Promise((done) => context.restore(done))).toBeNull();
      expect(plain.values.get(context.contextId ?? '')).toBe(value);
    }
  });
});

describe('MemberContext', () => {
  it('learns of the programme and the stored member when the context document comes later', async () => {
    LocalStorageHelper.setLocal('deviceId', 'device');
    const { plain } = startCore();
    const context = TestBed.inject(MemberContext);
    expect(context.crmAvailable()).toBe(false);
    const record = { member: member(), availableRewards: [{ id: 3 }] };
    plain.values.set('type=member&crm=std', JSON.stringify(record));

    pageGlobal().context = { ...brand, crm: { type: 'std' } };
    TestBed.inject(SubscribeService).update();
    TestBed.inject(AppContext).initFromContext();
    await settle();
    expect(context.crmAvailable()).toBe(true);
    expect(context.availableRewards).toEqual([{ id: 3 }]);
  });

  it('follows the store that is entered, except where a member page has loaded its own, until the next context document', () => {
    startCore({ ...brand, brand: { id: 10 } });
    const [app, context] = [TestBed.inject(AppContext), TestBed.inject(MemberContext)];
    const seen = () => [context.storeId, context.brand?.name];
    app.storeId = 101;
    context.setData('brand', { id: 10, name: 'With its stores' });
    expect([seen(), app.brand?.name]).toEqual([[101, 'With its stores'], undefined]);
    app.initFromContext();
    expect(seen()).toEqual([101, undefined]);
  });

  it('keeps a member who signed in before the stored one was read', () => {
    startCore(brand);
    const context = TestBed.inject(MemberContext);
    context.member = member({ id: 8 });
    context.restoreSavedData({ member: member() });
    expect(context.member.id).toBe(8);
  });

  it.each<[ContextRecord, string | undefined, boolean]>([
    [{ crm: {} }, 'delivery', true],
    [{ crm: { modes: ['dinein'] } }, 'delivery', false],
    [{ crm: { modes: ['dinein'] } }, undefined, true],
    [{ crm: { disabled: true } }, undefined, false],
    [{ crm: {}, brand: {} }, undefined, true],
    [{ crm: {}, brand: { features: [] } }, undefined, false],
    [{ crm: {}, brand: { features: [] }, court: { features: ['login'] } }, undefined, true],
    [{ crm: {}, brand: { features: ['login'] }, court: { features: [] } }, undefined, false],
    [{ crm: {}, config: { data: { hideLoginBtn: true } } }, undefined, false],
    [{}, undefined, false],
  ])('offers signing in with %j for %s: %s', (context, mode, expected) => {
    startCore({ groupId: 1, ...context });
    expect(TestBed.inject(MemberContext).canLogin(mode)).toBe(expected);
  });

  it.each([
    ['2026-03-10', '2026-04-10', '2026-03-10T12:00', false],
    ['2026-03-10', '2026-04-10', '2026-03-11T00:30', true],
    ['2026-03-10', '2026-04-10', '2026-04-10T12:00', false],
    ['2026-03-10', undefined, '2026-01-01T12:00', true],
  ])('takes members from %s to %s: at %s %s', (recruitStart, recruitEnd, now, expected) => {
    vi.useFakeTimers({ now: new Date(now), toFake: ['Date'] });
    startCore({ groupId: 1, crm: { recruitable: true, recruitStart, recruitEnd } });
    expect(TestBed.inject(MemberContext).canRegister()).toBe(expected);
    vi.useRealTimers();
  });

  it.each([
    [{}, false],
    [{ type: 'quantrel' }, true],
    [{ type: 'belvanne', recruitable: false }, false],
    [{ type: 'belvanne', recruitStart: '2020-01-01', recruitEnd: '2020-02-01' }, false],
  ])('the programme %j takes new members: %s', (crm, expected) => {
    startCore({ groupId: 1, crm });
    expect(TestBed.inject(MemberContext).canRegister()).toBe(expected);
  });

  it('asks a member with open steps to complete the profile, until the sign-out', () => {
    const prompt = { showFillProfileConfirm: vi.fn() };
    startCore(brand, [{ provide: FillProfilePrompt, useValue: prompt }]);
    const context = TestBed.inject(MemberContext);
    context.setMember(member({ flow: 'fillprofile' }));
    expect(context.isLimitedMember(true, 'first')).toBe(true);
    expect(prompt.showFillProfileConfirm).toHaveBeenCalledExactlyOnceWith('first');
    context.logout();
    expect([context.isLimitedMember(true), context.loginFlow]).toEqual([false, []]);
  });
});
