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
