import { expect, startWays, test } from './shop';

for (const { way, address } of startWays)
  test(`the app starts when it ${way}`, async ({ page }) => {
    await page.goto(address('/'));
    await expect(page).toHaveTitle('Forkly App');
    await expect(page.locator('app-root')).toBeAttached();
  });
