import { checkAccessibility, expect, startWays, test } from './shop';

for (const { way, address } of startWays)
  test(`the app leads to the brand's home when it ${way}`, async ({ page }) => {
    await page.goto(address('/'));
    await expect(page).toHaveURL(/\/home\/brand\/10/);
    await expect(page.getByRole('button', { name: 'Order Now' })).toBeVisible();
    await checkAccessibility(page);
  });

test('a start without a context says so and can be tried again', async ({ page, problems }) => {
  problems.expect('/api/v1/asset/init.json');
  const fail = (url: string) => page.route(url, (route) => route.fulfill({ status: 503, body: '{}' }));
  await fail('**/api/v1/asset/init.json*');
  await page.goto('/');
  const reload = page.getByRole('button', { name: 'Reload' });
  await expect(page.getByText("This page can't be opened right now.")).toBeVisible();

  await page.unrouteAll();
  await reload.click();
  await expect(page).toHaveURL(/\/home\/brand\/10/);
});

test("a stall doesn't open as a store of its own when the page's context is lost", async ({
  page,
  problems,
}) => {
  problems.expect('ERR_FAILED');
  await page.route('**/context.js?*', (route) => route.abort());
  await page.goto('/order/store/201/mode/takeaway?courtId=50');
  await expect(page.getByText('Network Error!')).toBeVisible();
  await page.unrouteAll();
  await page.getByRole('button', { name: 'Reload' }).click();
  await expect(page.getByText('Chicken Satay').first()).toBeVisible();
});

test(
  'a browser that leaves out the styles of the app is too old for it',
  { tag: '@phone' },
  async ({ page }) => {
    await page.route('/order/**', async (route) => {
      const html = await (await route.fetch()).text();
      await route.fulfill({ contentType: 'text/html', body: html.replace('@layer', '@unknown') });
    });
    await page.goto('/order/store/101/mode/takeaway');
    await expect(page.locator('app-item-card').first()).toBeAttached();
    await page.getByText('This browser is too old').click({ position: { x: 5, y: 5 } });
  },
);

test('a start without its script can be tried again', { tag: '@phone' }, async ({ page, problems }) => {
  problems.expect('main-');
  const main = /\/main-\w+\.js$/;
  await page.route(main, (route) => route.abort());
  await page.goto('/');
  await expect(page.getByRole('alert')).toHaveText(/^We can't reach the server/);
  await page.unroute(main);
  await page.getByRole('button', { name: 'Reload' }).click();
  await expect(page).toHaveURL(/\/home\/brand\/10/);
});

test('the × of a dialog lies below the status bar of an iPhone', { tag: '@phone' }, async ({ page }) => {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setSafeAreaInsetsOverride', { insets: { top: 59, bottom: 34 } });
  await page.goto('/order/store/101/mode/takeaway');
  await page.locator('app-item-card .add-btn').first().click();
  const close = page.getByRole('dialog').getByRole('button', { name: 'Close' }).first();
  await expect(close).toBeInViewport();
  const { y } = (await close.boundingBox()) ?? { y: 0 };
  expect(y).toBeGreaterThanOrEqual(59);
});
