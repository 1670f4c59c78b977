/*
 * Checks what a guest is told on arriving at a menu: news in a dialog first, then mode, time and
 * place in the bar.
 */
import { checkAccessibility, expect, test } from './shop';

test('news greet the guest, who then sees how, when and where the order is for', async ({ page }) => {
  await page.goto('/order/store/310/mode/takeaway');
  const news = page.getByRole('dialog', { name: 'Information' });
  await expect(news.getByText('Lobster rice is back')).toBeVisible();
  await checkAccessibility(page, '[role=dialog]');
  await news.getByRole('button', { name: 'Close' }).click();
  await expect(news).toBeHidden();

  const bar = page.locator('app-mode-selector-directory:visible');
  // A list of patterns fixes number and order: exactly two buttons, mode with time first, then the
  // store.
  await expect(bar.getByRole('button')).toHaveText([/Takeaway:\sNow/, /Studio: all dressed up/]);
  await checkAccessibility(page, 'app-order-toolbar');
});

test('a table sees until when it can order', async ({ page }) => {
  await page.goto('/order/store/101/mode/byod?spot=A1');
  const bar = page.locator('app-mode-selector-directory:visible');
  await expect(bar).toContainText(/Table\s*A1/);
  // Only the shape of the time is checked, not its value.
  await expect(bar).toContainText(/Last Order Time:.*\d\d:\d\d/);
});
