import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BrowserService } from '../../core/platform/browser.service';
import { PlatformService } from '../../core/platform/platform.service';
import { RoutingService } from '../../core/routing/routing.service';
import { AppLinkService } from './app-link.service';

@Injectable()
class TestAppLinkService extends AppLinkService {
  override leaveFor = vi.fn();
}

describe('AppLinkService', () => {
  const platform = { isSDK: () => false, isNative: () => false, isDesktop: () => false };
  const store = 'https://apps.example/1';

  function check(
    query: string,
    app: object,
    device = platform,
  ): [popup: boolean, leftFor: string | undefined] {
    history.replaceState(null, '', `/home${query}`);
    window.kolvex = { context: { domain: { androidAppUrl: store }, config: { data: { app: { ...app } } } } };
    TestBed.configureTestingModule({
      providers: [
        TestAppLinkService,
        { provide: PlatformService, useValue: device },
        { provide: BrowserService, useValue: { ios: false, browser: { name: 'chrome' } } },
        { provide: RoutingService, useValue: {} },
      ],
    });
    const service = TestBed.inject(TestAppLinkService);
    return [service.checkShouldPopupAppLink(), service.leaveFor.mock.calls[0]?.[0]];
  }

  afterEach(() => delete window.kolvex);

  const links = { redirectAppLinkStartsWithHttp: true };

  it.each<[string, string, object, [boolean, string?]]>([
    ['offers the app', '', { checkAppLinkPopup: true }, [true]],
    ['stays quiet without the flag', '', {}, [false]],
    ['leaves for the app store', '?toappstore=true', { appLinkToAppStore: true }, [false, store]],
    ['ignores the app store without the flag', '?toappstore=true', {}, [false]],
    ['ignores a refusal', '?toappstore=false', { appLinkToAppStore: true }, [false]],
    ['leaves for an app link', '?toapp=https://apps.example/x', links, [false, 'https://apps.example/x']],
    [
      'adds the packed parameters',
      `?toapp=https://apps.example/x&toappparams=${btoa('c%3D2')}`,
      links,
      [false, 'https://apps.example/x?c=2'],
    ],
    [
      'leaves out parameters that cannot be read',
      '?toapp=https://apps.example/x&toappparams=%C3%A4',
      links,
      [false, 'https://apps.example/x'],
    ],
    [
      'leaves for an own site',
      '?toapp=https://order.forkly.example/x',
      links,
      [false, 'https://order.forkly.example/x'],
    ],
    ['stays for another site', '?toapp=https://evil.example/login', links, [false]],
    ['ignores a link without http', '?toapp=javascript:alert(1)', links, [false]],
    [
      'copes with an address that cannot be decoded',
      '?a=50%&toapp=https://apps.example/x',
      links,
      [false, 'https://apps.example/x'],
    ],
  ])('%s', (_, query, app, [popup, leftFor]) => {
    expect(check(query, app)).toEqual([popup, leftFor]);
  });

  it('does nothing inside the phone app', () => {
    const flags = { ...links, checkAppLinkPopup: true };
    expect(check('?toapp=https://apps.example/x', flags, { ...platform, isNative: () => true })).toEqual([
      false,
      undefined,
    ]);
  });
});
