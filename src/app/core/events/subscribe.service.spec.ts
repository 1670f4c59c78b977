import { TestBed } from '@angular/core/testing';
import { firstValueFrom, filter } from 'rxjs';
import { settle, startCore } from '../../../testing/core';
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

  it.each<[string, string, string | null, ContextRecord | undefined, string]>([
    ['the address, even when not offered', '?locale=ja', 'en', { languages: ['en'] }, 'ja'],
    ['no path in the address', '?locale=../../x', null, { language: 'zh' }, 'zh'],
    ['the stored language', '', 'ja', { languages: ['en', 'ja'], language: 'en' }, 'ja'],
    ['the context over one that is not offered', '', 'ko', { languages: ['en', 'zh'], language: 'zh' }, 'zh'],
    ['English without anything', '', null, undefined, 'en'],
  ])('starts in the language of %s', (_, query, stored, context, language) => {
    if (stored) LocalStorageHelper.setLocal('locale', stored);
    const { bus } = start(context, query);
    expect([bus.get('language'), bus.userLang]).toEqual([language, language]);
    expect(LocalStorageHelper.getLocal('locale')).toBe(language);
  });

  it("takes the brand's own language when the context arrives later, and the guest's from then on", () => {
    const { bus } = start();
    pageGlobal().context = { languages: ['en', 'ja'], language: 'ja' };
    bus.update();
    bus.init();
    expect(bus.get('language')).toBe('ja');
    bus.next('language', 'en');
    bus.userLang = 'en';
    pageGlobal().context = { languages: ['en', 'ja'], language: 'ja', country: 'JP' };
    bus.update();
    expect([bus.userLang, bus.language, pageGlobal().context?.country]).toEqual(['en', 'en', 'JP']);
  });

  it('does not let a document replace its operations', () => {
    const { bus } = start({ next: 'x', country: 'SG' });
    expect(bus.country).toBe('SG');
    expect(() => bus.next('modeChanged', true)).not.toThrow();
  });

  it.each([
    ['the same device', 'device', { id: 7 }, 'sid-1'],
    ['another device', 'other', null, null],
  ])('reads the member that was stored under %s', async (_, device, member, sessionId) => {
    LocalStorageHelper.setLocal('deviceId', 'device');
    const { plain, bus: early } = start({ seed: 'seed', crm: { type: 'std', source: 'web' } });
    const snapshot = await encryptText(
      `seed${device}`,
      JSON.stringify({ member: { id: 7 }, session: 'sid-1' }),
    );
    expect(early.getMemberKey()).toBe('type=member&crm=std&source=web');
    plain.values.set(early.getMemberKey(), JSON.stringify(snapshot));
    await settle();
    early.isLoadMemberContext = false;
    early.next('isLoadMemberContext', false);
    early.init();
    await firstValueFrom(early.getObservable('isLoadMemberContext').pipe(filter(Boolean)));
    expect(early.get('member') ?? null).toEqual(member);
    expect(early.get('sessionId') ?? null).toBe(sessionId);
  });
});
