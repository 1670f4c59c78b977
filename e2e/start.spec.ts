import { expect, test } from '@playwright/test';

test('the shop serves its page', async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveTitle('Forkly App');
});
