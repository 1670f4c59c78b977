import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { startLoginVisit } from '../../../testing/login-visit';
import { AuthModule } from '../auth.module';

/** The real pages are loaded, which takes its time on a busy machine. */
const PATIENCE = 25_000;
vi.setConfig({ testTimeout: 2 * PATIENCE });

afterEach(() => vi.restoreAllMocks());

it.each([
  ['quantrel', 'brand/10', 'brand/10/quantrel'],
  ['norvessa', 'group/1/register', 'group/1/norvessa/register'],
  ['quantrel', 'brand/10/fill', 'brand/10/fill'],
  ['belvanne', 'brand/10/reset', 'brand/10/reset'],
  ['another', 'brand/10', 'brand/10'],
])('for the type %s, %s opens %s with all that it was given', async (type, asked, opened) => {
  const { router, routing, arrival } = await startLoginVisit({ type });
  router.resetConfig([
    { path: 'menu', children: [] },
    { path: 'auth', outlet: 'modal', loadChildren: () => AuthModule },
  ]);
  const input = { mandatory: true };
  routing.navigateModal(`auth/login/${asked}`, input, {
    state: { returnUrl: '/a' },
    queryParams: { from: 'x' },
  });
  await arrival(`/menu(modal:auth/login/${opened})?from=x`, PATIENCE);
  expect(routing.getAuxInput()).toBe(input);
  expect(TestBed.inject(Location).getState()).toMatchObject({ returnUrl: '/a', auxDepth: 1 });
});
