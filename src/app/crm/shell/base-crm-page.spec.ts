import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { startCore } from '../../../testing/core';
import { AppContext } from '../../core/context/app-context';
import { DeepLinkService } from '../../core/platform/deep-link.service';
import { NotificationService } from '../../device/native/notification.service';
import type { Member } from '../../model/member/member';
import { type ContextRecord, pageGlobal } from '../../model/page-global';
import { Store } from '../../model/store/store';
import { BaseCrmPage } from './base-crm-page';
import { BreakSentencePipe } from './break-sentence.pipe';
import { KolvexCurrencyPipe } from './kolvex-currency.pipe';

class Page extends BaseCrmPage {}

function start(context: ContextRecord = {}) {
  const { http } = startCore({ groupId: 1, brandId: 10, crm: { id: 4 }, ...context });
  TestBed.inject(AppContext);
  vi.spyOn(TestBed.inject(DeepLinkService), 'saveByodMember').mockResolvedValue();
  const page = TestBed.runInInjectionContext(() => new Page());
  page.memberContextManager.setMemberData({ id: 7, sessionId: 's7' } as Member);
  const alert = vi.spyOn(page.dialogService, 'showAlert').mockReturnValue(undefined);
  const overlay = vi.spyOn(page.dialogService, 'superloading');
  const request = (name: string) => http.expectOne(({ url }) => url.endsWith(name));
  return { page, alert, overlay, request };
}

afterEach(() => vi.restoreAllMocks());

describe('signing out', () => {
  it('forgets the member at once, also when the backend is out of reach', () => {
    const { page, request } = start();
    page.logout();
    expect([page.context.member, page.configService.getSessionId()]).toEqual([null, null]);
    const sent = request('/store/logout.json');
    expect(sent.request.headers.get('sid')).toBe('s7');
    sent.error(new ProgressEvent('error'));
    expect(page.context.isMember()).toBe(false);
  });

  it.each([
    [401, true, false],
    [401, false, true],
    [500, true, true],
    [0, true, true],
  ])('after status %i (handled: %s) the member is still there: %s', (status, handle401, stays) => {
    const { page, alert, overlay } = start();
    vi.spyOn(console, 'error').mockReturnValue();
    page.showError({ status }, handle401);
    expect([page.context.isMember(), overlay.mock.lastCall]).toEqual([stays, [false]]);
    expect(alert).toHaveBeenCalledOnce();
  });
});

describe('a link that the brand record lacks', () => {
  it('is asked for once, and the rest of the context stays', () => {
    const { page, request, overlay } = start();
    document.body.classList.add('old-theme');
    const open = vi.fn();
    page.getBrandLink('aboutUs', open);
    request('/directory.json').flush({
      data: { brand: { handle: 'new', links: { aboutUs: { url: '/us' } } } },
    });
    page.getBrandLink('aboutUs', open);
    expect(open.mock.calls).toEqual([['/us'], ['/us']]);
    expect([
      document.body.className.match(/\w+-theme/g)?.join(),
      page.context.crm?.id,
      overlay.mock.lastCall,
    ]).toEqual(['new-theme', 4, [false]]);
    document.body.classList.remove('new-theme');
  });

  it('leaves a message and no overlay when the request fails', () => {
    const { page, request, overlay, alert } = start();
    vi.spyOn(console, 'error').mockReturnValue();
    const open = vi.fn();
    page.getBrandLink('aboutUs', open);
    request('/directory.json').error(new ProgressEvent('error'));
    expect([open.mock.calls, overlay.mock.lastCall, alert.mock.lastCall]).toEqual([
      [],
      [false],
      ['', 'global.network-error'],
    ]);
  });
});

it.each<[string, object[], boolean, unknown[]]>([
  ['several stores', [{ id: 1 }, { id: 2 }], true, ['directory']],
  ['one mode', [{ id: 1, modes: ['delivery', 'pickup'] }], true, ['pickup']],
  [
    'several modes',
    [{ id: 1, modes: ['dinein', 'byod', 'takeaway'] }],
    true,
    [{ modes: ['dinein', 'takeaway'] }, 'takeaway'],
  ],
  ['delivery alone', [{ id: 1, modes: ['delivery'] }], true, ['directory']],
  ['a closed store', [{ id: 1, closed: true, closedMessage: 'Back in May' }], true, ['Back in May']],
  [
    'a store outside its hours',
    [{ id: 1, modes: ['pickup'] }],
    false,
    ['crm.home.home-page.store-closed-msg'],
  ],
])('starts ordering with %s', (_, stores, isInHours, steps) => {
  const { page, alert } = start({ brand: { id: 10, stores } });
  const seen: unknown[] = [];
  vi.spyOn(Store, 'isOpeningHours').mockReturnValue(isInHours);
  vi.spyOn(page.routingService, 'goDirectory').mockImplementation(() => seen.push('directory'));
  vi.spyOn(page.storeService, 'openByod').mockImplementation((mode) => seen.push(mode));
  alert.mockImplementation((_title, message) => void seen.push(message));
  vi.spyOn(page.dialogService, 'openDialog').mockImplementation((_dialog, data) => {
    seen.push(data);
    return { close: () => undefined, afterClosed: () => of('takeaway') };
  });
  page.goOrdering();
  expect(seen).toEqual(steps);
});

it('changes the language of texts, requests and push messages once', () => {
  const { page } = start({ userLang: 'en', brand: { id: 10, languages: ['en', 'ja'] } });
  const topic = vi.spyOn(TestBed.inject(NotificationService), 'subscribeGlobalTopic').mockResolvedValue();
  page.languageClick('ja');
  page.languageClick('ja');
  const languages = [
    TestBed.inject(TranslateService).getCurrentLang(),
    page.configService.getLocale(),
    pageGlobal().context?.userLang,
  ];
  expect(languages).toEqual(['ja', 'ja', 'ja']);
  expect(topic.mock.calls).toEqual([[10, 'ja', ['en', 'ja']]]);
});

it.each([
  ['SG', 'SGD', 1234.567, false, '$1,234.57'],
  ['SG', 'SGD', 12, false, '$12'],
  ['SG', 'SGD', 12.5, false, '$12.50'],
  ['SG', 'SGD', 12.6, true, '$13'],
  ['HK', 'HKD', 12.34, false, '$12.3'],
  ['JP', 'JPY', 12.34, false, '¥12'],
  ['IE', 'EUR', 32.45, false, '€32.45'],
  [undefined, 'EUR', 12.34, false, '€12.34'],
])('writes money in %s (%s): %d', (country, currency, amount, whole, text) => {
  start({ country, currency });
  expect(TestBed.runInInjectionContext(() => new KolvexCurrencyPipe()).transform(amount, whole)).toBe(text);
});

it.each([
  ['one two', 'one two'],
  ['one two three', 'one two...'],
  ['first a sevenxx', 'fi...'],
  [null, ''],
])('cuts "%s" after two words', (text, cut) => {
  expect(new BreakSentencePipe().transform(text, 2)).toBe(cut);
});
