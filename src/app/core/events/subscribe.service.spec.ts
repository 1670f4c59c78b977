import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import type { Member } from '../../model/member/member';
import { type ContextRecord, pageGlobal } from '../../model/page-global';
import { LocalStorageHelper } from '../storage/local-storage-helper';
import { encryptText } from '../storage/snapshot-cipher';
import { SubscribeService } from './subscribe.service';

const start = (context?: ContextRecord, query = '') => {
  history.replaceState(null, '', `/${query}`);
  const core = startCore(context);
  return { ...core, bus: TestBed.inject(SubscribeService) };
};

describe('SubscribeService', () => {
  it('gives a new listener the last value, and keeps it as a field of the page context', () => {
    const { bus } = start();
    const seen: unknown[] = [];
    const target: { courier?: unknown; modeChanged?: unknown } = {};
    bus.getObservable('modeChanged').subscribe((value) => seen.push(value));
    bus.bind(target, ['modeChanged']);
    expect(target.modeChanged).toBeNull();
    bus.next('modeChanged', true);
    expect(seen).toEqual([null, true]);
    expect(target.modeChanged).toBe(true);
    expect(pageGlobal().context?.['modeChanged']).toBe(true);
  });

  it.each<[string, string, string | null, ContextRecord, string]>([
    ['the address, even when not offered', '?locale=ja', 'en', { languages: ['en'] }, 'ja'],
    ['no path in the address', '?locale=../../x', null, { language: 'zh' }, 'zh'],
    ['the stored language', '', 'ja', { languages: ['en', 'ja'], language: 'en' }, 'ja'],
    ['the context over one that is not offered', '', 'ko', { languages: ['en', 'zh'], language: 'zh' }, 'zh'],
    ['English without anything', '', null, {}, 'en'],
  ])('starts in the language of %s', (_, query, stored, context, language) => {
    if (stored) LocalStorageHelper.setLocal('locale', stored);
    const { bus } = start({ groupId: 1, ...context }, query);
    expect([bus.get('language'), bus.userLang]).toEqual([language, language]);
    expect(LocalStorageHelper.getLocal('locale')).toBe(language);
  });

  it("takes the brand's own language when the context arrives later, and the guest's from then on", () => {
    const { bus } = start();
    // A visit that ends here has chosen nothing.
    expect(LocalStorageHelper.getLocal('locale')).toBeNull();
    pageGlobal().context = { groupId: 1, languages: ['en', 'ja'], language: 'ja' };
    bus.update();
    void bus.init();
    expect(bus.get('language')).toBe('ja');
    bus.next('language', 'en');
    bus.userLang = 'en';
    pageGlobal().context = { languages: ['en', 'ja'], language: 'ja', country: 'JP' };
    bus.update();
    expect([bus.userLang, bus.language, pageGlobal().context?.country]).toEqual(['en', 'en', 'JP']);
  });

  it('keeps a choice that differs from the language of the brand', () => {
    LocalStorageHelper.setLocal('locale', 'en');
    const { bus } = start();
    pageGlobal().context = { groupId: 1, languages: ['en', 'ja'], language: 'ja' };
    bus.update();
    void bus.init();
    expect(bus.get('language')).toBe('en');
  });

  it('does not let a document replace its operations', () => {
    const { bus } = start({ next: 'x', country: 'SG' });
    expect(bus.country).toBe('SG');
    expect(() => bus.next('modeChanged', true)).not.toThrow();
  });

  const key = 'type=member&crm=std&source=web';
  const context = { groupId: 1, seed: 'seed', crm: { type: 'std', source: 'web' } };
  const stored = { member: { id: 7 }, membership: { tier: 'gold' }, session: 'sid-1' };

  it.each<[string, ContextRecord, () => unknown, number | undefined]>([
    ['for this device', context, () => encryptText('seeddevice', JSON.stringify(stored)), 7],
    ['for another device', context, () => encryptText('seedother', JSON.stringify(stored)), undefined],
    ['as a plain record', context, () => stored, undefined],
    ['as a plain record where there is no seed', { ...context, seed: undefined }, () => stored, 7],
    ['as junk', context, () => 'junk', undefined],
  ])('reads the member that was stored %s', async (_, context, write, id) => {
    LocalStorageHelper.setLocal('deviceId', 'device');
    const { plain, bus } = start();
    plain.values.set(key, JSON.stringify(write()));
    expect(bus.isLoadMemberContext).toBe(false);
    pageGlobal().context = context;
    await bus.init();
    expect(bus.getMemberKey()).toBe(key);
    const known = [bus.get('member')?.id, bus.get('membership')?.tier, bus.get('sessionId') ?? undefined];
    expect(known).toEqual(id ? [id, 'gold', 'sid-1'] : [undefined, undefined, undefined]);
    expect(bus.isLoadMemberContext).toBe(true);
  });

  it('keeps a member who signs in while the stored one is read', async () => {
    const { plain, bus } = start();
    plain.values.set(key, JSON.stringify(stored));
    pageGlobal().context = { ...context, seed: undefined };
    const done = bus.init();
    bus.next('member', { id: 8 } as Member);
    await done;
    expect(bus.get('member')?.id).toBe(8);
  });
});
