import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, Subject, of, throwError } from 'rxjs';
import { ConfigService } from '../../../core/config/config.service';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { MemberContext } from '../../../core/context/member-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { SubscribeService } from '../../../core/events/subscribe.service';
import { DataService } from '../../../core/http/data.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { StorageService } from '../../../core/storage/storage.service';
import { crmHomeTarget } from './crm-home-target';
import { UserButtonComponent } from './user-button.component';

describe('UserButtonComponent', () => {
  const member = { name: 'Mei Tan', firstName: 'Mei', lastName: 'Tan', guest: false };

  async function create({ url = '/home', settings = {}, answer = of({}), guest = false } = {}) {
    let session: string | null = 'sid-1';
    const spies = {
      getWithHeaders: vi.fn((..._: unknown[]) => answer),
      logout: vi.fn(() => (session = null)),
      goHome: vi.fn(),
      showError: vi.fn(),
      showConfirm: vi.fn(() => of('cancel')),
    };
    const routing = { getCurrentRoute: () => url, goHome: spies.goHome };
    const values = new Map<unknown, object>([
      [ActivatedRoute, { snapshot: { params: {} } }],
      [Router, {}],
      [AppContext, { member: { ...member, guest } }],
      [ConfigService, { getSessionId: () => session }],
      [DataService, { getWithHeaders: spies.getWithHeaders }],
      [DialogService, { showError: spies.showError, showConfirm: spies.showConfirm }],
      [
        MemberContext,
        { isSignedIn: () => true, isGuest: () => guest, isMember: () => !!session, logout: spies.logout },
      ],
      [PlatformService, { isAliApp: () => false, isSDK: () => false, getChannel: () => 'app' }],
      [RoutingService, routing],
      [SettingManager, { get: (key: string, value: unknown) => ({ ...settings })[key] ?? value }],
      [StorageService, {}],
      [SubscribeService, { getObservable: () => new BehaviorSubject(null) }],
    ]);
    TestBed.configureTestingModule({
      imports: [UserButtonComponent],
      providers: [
        provideTranslateService(),
        ...[...values].map(([provide, useValue]) => ({ provide, useValue })),
      ],
    });
    await TestBed.compileComponents();
    const fixture = TestBed.createComponent(UserButtonComponent);
    fixture.detectChanges();
    return {
      ...spies,
      routing,
      component: fixture.componentInstance,
      element: fixture.nativeElement as HTMLElement,
    };
  }

  it('ends the session on the server, though the device forgets it first', async () => {
    const { component, getWithHeaders, goHome, logout } = await create();
    component.logoutClicked();
    expect(getWithHeaders).toHaveBeenCalledWith('/api/v1/store/logout.json', {}, true, { sid: 'sid-1' });
    expect(logout).toHaveBeenCalledOnce();
    expect(goHome).toHaveBeenCalledWith('/home');
  });

  it.each([
    [401, true],
    [500, false],
  ])('answers the status %i of the logout: signed out %s', async (status, signedOut) => {
    const answer = throwError(() => new HttpErrorResponse({ status }));
    const { component, goHome, showError } = await create({ answer });
    component.logoutClicked();
    expect(goHome).toHaveBeenCalledTimes(signedOut ? 1 : 0);
    expect(showError).toHaveBeenCalledTimes(signedOut ? 0 : 1);
  });

  it('leaves a guest alone who has gone on before the answer', async () => {
    const answer = new Subject<object>();
    let url = '/order/store/1/mode/takeaway';
    const { component, goHome, routing } = await create({ answer });
    routing.getCurrentRoute = () => url;
    component.logoutClicked();
    url = '/order/store/1/checkout';
    answer.next({});
    expect(goHome).not.toHaveBeenCalled();
  });

  it('asks before the cart is lost', async () => {
    const { component, getWithHeaders, showConfirm } = await create({
      url: '/order/store/1',
      settings: { mandatoryLogin: true },
    });
    component.logoutClicked();
    expect(showConfirm).toHaveBeenCalled();
    expect(getWithHeaders).not.toHaveBeenCalled();
  });

  it('offers a guest to sign in', async () => {
    expect((await create({ guest: true })).element.textContent).toContain('ux.nav-bar.signin');
  });
});

describe('crmHomeTarget', () => {
  const context = { groupId: 1, brandId: 10, courtId: 5 };

  it.each([
    [
      'the app',
      context,
      { inApp: true, addressBrand: 10 },
      '/app/membership/brand/10',
      { back: null, brandId: 10 },
    ],
    [
      'a brand page',
      context,
      { inApp: false, addressBrand: 11 },
      '/crm/brand/10/home',
      { back: null, brandId: 11 },
    ],
    ['a group', { groupId: 1 }, { inApp: false }, '/crm/group/1/home', { back: null }],
    [
      'a store',
      { ...context, storeId: 3 },
      { inApp: false, storeId: 3, mode: 'takeaway' },
      '/crm/brand/10/home',
      { back: null, storeId: 3, mode: 'takeaway', courtId: 5 },
    ],
    [
      'the membership programme',
      { groupId: 1, crm: { brandId: 12 } },
      { inApp: false },
      '/crm/brand/12/home',
      { back: null, brandId: 12 },
    ],
  ])('leads from %s to the member home', (_, from, origin, path, query) => {
    expect(crmHomeTarget(from, origin)).toEqual({ path, query });
  });

  it('leads nowhere without a group', () => {
    expect(crmHomeTarget({ brandId: 10 }, { inApp: false })).toBeUndefined();
  });
});
