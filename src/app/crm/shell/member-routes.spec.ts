import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { ROUTER_CONFIGURATION, Router } from '@angular/router';
import { startCore } from '../../../testing/core';
import { ConfigService } from '../../core/config/config.service';
import { AppContext } from '../../core/context/app-context';
import { MemberContext } from '../../core/context/member-context';
import { CrmRoutingService } from '../../core/member/crm-routing.service';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { RoutingService } from '../../core/routing/routing.service';
import type { Member } from '../../model/member/member';
import type { ContextRecord } from '../../model/page-global';
import { AuthModule } from '../auth.module';
import { CrmStandardModule } from '../crm-standard.module';
import { LoginService } from '../login/login.service';
import { AuthGuardService } from './auth-guard.service';

async function start(
  context: ContextRecord = { brandId: 10 },
  member?: object,
  sessionId: string | null = 's',
) {
  startCore({ groupId: 1, crm: { id: 4 }, ...context }, [
    { provide: ROUTER_CONFIGURATION, useValue: { paramsInheritanceStrategy: 'always' } },
  ]);
  TestBed.inject(AppContext);
  TestBed.inject(MemberContext).member = (member ?? null) as Member | null;
  TestBed.inject(ConfigService).setSessionId(sessionId);
  TestBed.inject(RouteGuardService).firstEntry = false;
  const router = TestBed.inject(Router);
  const blank = { path: '**', children: [] };
  router.resetConfig([
    { path: 'menu', children: [] },
    { path: 'home', children: [blank] },
    { path: 'app', children: [blank] },
    { path: 'crm', outlet: 'modal', children: CrmStandardModule.routes },
    { path: 'auth', outlet: 'modal', loadChildren: () => AuthModule },
  ]);
  await router.navigateByUrl('/menu');
  const arrival = (url: string | RegExp) =>
    vi.waitFor(() =>
      typeof url === 'string' ? expect(router.url).toBe(url) : expect(router.url).toMatch(url),
    );
  return {
    routing: TestBed.inject(RoutingService),
    arrival,
    state: () => TestBed.inject(Location).getState(),
  };
}

describe('a page for members', () => {
  it.each([
    ['nobody', undefined, 's'],
    ['a guest with a session', { guest: true }, 's'],
  ])('asks %s to log in, and tells the login where to return', async (_, member, sessionId) => {
    const { routing, arrival, state } = await start(undefined, member, sessionId);
    routing.navigateModal('crm/brand/10/reward');
    await arrival('/menu(modal:auth/login/brand/10)');
    expect(state()).toMatchObject({ returnUrl: '/menu(modal:crm/brand/10/reward)', auxDepth: 1 });
  });

  it.each([
    ['a member without a membership', {}, 's', 'reward'],
    ['a membership without a session', { membership: {} }, null, 'reward'],
    ['a guest where it is open to all', { guest: true }, 's', 'settings'],
  ])('lets in %s', async (_, member, sessionId, page) => {
    const { routing, arrival } = await start(undefined, member, sessionId);
    routing.navigateModal(`crm/brand/10/${page}`);
    await arrival(`/menu(modal:crm/brand/10/${page})`);
  });
});

it("leads from the login of an ended session back past the member's page, which would only open it again", async () => {
  const { routing, arrival } = await start(undefined, {});
  // As the first page's opening does: the router answers the browser's steps.
  TestBed.inject(Router).setUpLocationChangeListener();
  routing.navigateModal('crm/brand/10/reward');
  await arrival('/menu(modal:crm/brand/10/reward)');
  TestBed.inject(MemberContext).member = null;
  TestBed.inject(ConfigService).setSessionId(null);
  TestBed.inject(AuthGuardService).askForLogin();
  await arrival('/menu(modal:auth/login/brand/10)');
  TestBed.inject(Location).back();
  await arrival('/menu');
});

it("keeps a member's page beneath the login when another tab has told them that theirs has ended", async () => {
  const { routing, arrival } = await start(undefined, { id: 7 });
  routing.navigateModal('crm/brand/10/reward');
  await arrival('/menu(modal:crm/brand/10/reward)');
  const newValue = '{"what":"login","id":"7","session":"s"}';
  dispatchEvent(new StorageEvent('storage', { key: 'leaving', newValue }));
  await arrival('/menu(modal:auth/login/brand/10)');
});

it('opens the login of the group where there is no brand', async () => {
  const { arrival } = await start({});
  TestBed.inject(CrmRoutingService).goEwallet();
  await arrival('/menu(modal:auth/login/group/1)');
  TestBed.inject(LoginService).goRegister();
  await arrival('/menu(modal:auth/login/group/1/register)');
  TestBed.inject(CrmRoutingService).goReset();
  await arrival('/menu(modal:auth/login/group/1/reset)');
});

it.each([
  ['crm/brand/10', 'crm/brand/10/home'],
  ['crm/group/1', 'crm/group/1/welcome'],
  ['crm/group/1/login', 'auth/login/group/1'],
  ['auth/login/brand/10/kolvex', 'auth/login/brand/10'],
  ['auth/login/brand/10/kolvex/reset', 'auth/login/brand/10/reset'],
])('%s leads to %s', async (asked, opened) => {
  const { routing, arrival } = await start();
  routing.navigateModal(asked);
  await arrival(`/menu(modal:${opened})`);
});

it('takes input, query and state along from the member side to the login', async () => {
  const { routing, arrival, state } = await start();
  const input = { callback: () => undefined };
  routing.navigateModal('crm/brand/10/login/register', input, {
    state: { email: 'a' },
    queryParams: { from: 'x' },
  });
  await arrival('/menu(modal:auth/login/brand/10/register)?from=x');
  expect(state()).toMatchObject({ email: 'a', auxDepth: 1 });
  expect(routing.getAuxInput()).toBe(input);
});

it('sends a member who opens the login home', async () => {
  const { routing, arrival } = await start(undefined, { id: 7 });
  routing.goLogin();
  await arrival(/^[^(]*home\/[^(]*$/);
});
