import { endSession, logIn, loginInBar } from './login-steps';
import { emailOf, expect, ownMember, signedIn, test } from './shop';
import { button, field } from './steps';

const MENU = '/order/store/101/mode/takeaway';

test('a link with a session id opens the menu as the member', async ({ page }) => {
  const session = page.waitForRequest('**/menu/session.json*');
  await page.goto(`${MENU}?sid=demo`);
  expect((await session).headers()['sid']).toBe('demo');
  await expect(button(page, 'My account')).toBeVisible();
  await expect(page).toHaveURL(MENU);
});

test('a tab that is closed right after signing in is still signed in', async ({ page, context }) => {
  // A busy phone has no idle moment.
  await page.addInitScript(() => (window.requestIdleCallback = () => 0));
  const signedInAndAsking = page.waitForRequest('**/menu/session.json*');
  await page.route('**/menu/session.json*', () => undefined);
  await page.goto(signedIn(MENU));
  await signedInAndAsking;
  await page.close();

  const next = await context.newPage();
  const session = next.waitForRequest('**/menu/session.json*');
  await next.goto(MENU);
  expect((await session).headers()['sid']).toBe('demo');
  await expect(button(next, 'My account')).toBeVisible();
});

test('a sign-in that has ended leaves the menu open, and says so', async ({ page, problems }) => {
  problems.expect('/api/v1/menu/');
  const token = ownMember();
  await page.goto(signedIn(MENU, token));
  await expect(button(page, 'My account')).toBeVisible();
  await endSession(page, token);
  await page.reload();
  await page.getByRole('alertdialog', { name: 'Please log in again' }).getByRole('button').click();
  await expect(loginInBar(page)).toBeVisible();
  await expect(page.locator('app-item-card').first()).toBeVisible();
});

const PLACES = [
  { path: '/crm/brand/10/reward', shows: 'Birthday cake' },
  { path: '/crm/brand/10/membership', shows: '480 member points' },
  { path: '/order/brand/10/order-history', shows: '#A001' },
];
for (const { path, shows } of PLACES)
  test(`${path} leads to the login when a web server refuses the session with a page of its own`, async ({
    page,
    problems,
  }) => {
    problems.expect('401');
    problems.allow('The guest is told');
    const token = ownMember();
    await page.goto(signedIn(MENU, token));
    await expect(button(page, 'My account')).toBeVisible();
    const refusal = { status: 401, contentType: 'text/html', body: '<h1>401 Authorization Required</h1>' };
    await page.route('**/api/**', (route) =>
      route.request().headers()['sid'] === token ? route.fulfill(refusal) : route.fallback(),
    );
    await page.goto(path);
    const told = button(page, 'OK');
    await expect(told.or(field(page, 'Password'))).toBeVisible();
    if (await told.isVisible()) await told.press('Enter');
    await logIn(page, emailOf(token));
    await expect(page).toHaveURL(path);
    await expect(page.getByText(shows).first()).toBeVisible();
  });

test('after signing out, nothing on the device signs the member in again', async ({ page }) => {
  await page.goto(signedIn('/order/store/102/mode/takeaway'));
  await expect(button(page, 'My account')).toBeVisible();
  // Each brand that she visits keeps records of its own.
  for (const menu of ['/order/store/2021/mode/takeaway', MENU]) {
    await page.goto(menu);
    await expect(page.locator('app-item-card').first()).toBeVisible();
  }
  await button(page, 'My account').click();
  const kept = () => page.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }));
  expect(await kept()).not.toContain('sessionToken');
  await page.getByRole('menuitem', { name: 'Log out' }).click();
  await expect(loginInBar(page)).toBeVisible();
  expect(await kept()).not.toContain('meilin@');

  // Not a page to start with: the visit goes on where the last one ended.
  await page.goto('/scan');
  await expect(page).toHaveURL(/\/home\/brand\/10/);
  await expect(loginInBar(page)).toBeVisible();
});

for (const store of ['blocked', 'missing'])
  test(`a guest can fill a cart where the browser's store is ${store}`, async ({ page }) => {
    await page.addInitScript((isBlocked) => {
      const get = () => {
        if (isBlocked) throw new DOMException('Access is denied', 'SecurityError');
        return null;
      };
      for (const name of ['localStorage', 'sessionStorage', 'indexedDB'])
        Object.defineProperty(window, name, { get });
    }, store === 'blocked');
    await page.goto('/scan');
    await expect(page).toHaveURL(/\/home\/brand\/10/);
    await page.goto(`${MENU}?sid=demo&addItemId=1010017`);
    await expect(page.getByRole('button', { name: /^Cart 1\b/ })).toBeVisible();
    await expect(button(page, 'My account')).toBeVisible();
  });
