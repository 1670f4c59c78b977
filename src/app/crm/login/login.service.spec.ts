import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { DeepLinkService } from '../../core/platform/deep-link.service';
import { PlatformService } from '../../core/platform/platform.service';
import { LAZY_CODE } from '../../core/routing/lazy-code-table';
import { LazyService } from '../../core/routing/lazy.service';
import { RoutingService } from '../../core/routing/routing.service';
import { NativeAppleSignInService } from '../../device/native/native-apple-sign-in.service';
import { DeepLinkManager } from '../../engine/flow/deep-link-manager';
import { LoginService } from './login.service';

function start(app: object = {}, crm: object = {}) {
  startCore(
    {
      groupId: 1,
      brandId: 10,
      brand: { id: 10, features: ['glogin', 'flogin'] },
      crm: { id: 4, facebookClientId: 'f', googleClientId: 'g', ...crm },
      config: { data: { app: { ...app } } },
    },
    [{ provide: LAZY_CODE, useValue: {} }],
  );
  return TestBed.inject(LoginService);
}

afterEach(() => vi.restoreAllMocks());

it.each([
  ['a browser', { enabledAppleLogin: true }, {}, ['flogin', 'glogin']],
  ['a browser', {}, { facebookClientId: '' }, ['glogin']],
  ['AlipayClient', {}, {}, []],
  ['the shell', {}, {}, []],
  ['the shell', { enabledGoogleLogin: true, enabledAppleLogin: true }, {}, ['glogin', 'applelogin']],
])('offers in %s with %j and %j: %j', async (place, app, crm, buttons) => {
  const login = start(app, crm);
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(place);
  vi.spyOn(TestBed.inject(PlatformService), 'isNative').mockReturnValue(place === 'the shell');
  vi.spyOn(TestBed.inject(NativeAppleSignInService), 'isAvailable').mockResolvedValue(true);
  expect(await login.getDisplaySocialLoginBtn()).toEqual(buttons);
});

it.each([
  [{ token: 't', member: { id: 7 } }, true],
  [{ token: 't' }, false],
])('lets the register page skip its code with %j: %s', (verified, isHandedOver) => {
  const login = start();
  const open = vi.spyOn(TestBed.inject(RoutingService), 'navigateModal').mockReturnValue();
  login.goRegister('a@mail.example', null, null, false, null, null, null, false, verified);
  expect('verifiedData' in (open.mock.lastCall?.[2]?.state ?? {})).toBe(isHandedOver);
});

it('runs only the actions that waited for a login, also before a menu was opened', async () => {
  const login = start();
  const links = TestBed.inject(DeepLinkService);
  links.addPendingItem(5, true, false, 'afterLoginSuccess');
  links.addPendingOpenCart('any');
  const run = vi.spyOn(TestBed.inject(DeepLinkManager), 'run').mockReturnValue();
  login.runDeeplinkAfterLoginSuccess();
  await vi.waitFor(() => expect(run.mock.lastCall?.[0].map(({ action }) => action)).toEqual(['addItem']));
});

it('leaves the dishes of a link to the menu where they still wait', async () => {
  const login = start();
  const [links, manager] = [TestBed.inject(DeepLinkService), TestBed.inject(DeepLinkManager)];
  TestBed.inject(LazyService).setService('DeepLinkManager', manager);
  const opened = vi.spyOn(manager, 'processPendingAction').mockResolvedValue('done');
  links.addPendingItem(5, true);
  manager.run(links.orderActions);
  login.runDeeplinkAfterLoginSuccess();
  await vi.waitFor(() => expect(opened).toHaveBeenCalledOnce(), 2000);
});
