import { expect, test } from './shop';

test('a kiosk shows one category at a time', async ({ page }) => {
  await page.goto('/order/store/101/mode/takeaway?kiosk=1');
  await expect(page.getByText('Nasi Lemak')).toBeVisible();
  await page.getByRole('tab', { name: 'Noodles & Soups' }).click();
  await expect(page.getByText('Katong Laksa')).toBeVisible();
  await expect(page.getByText('Nasi Lemak')).toHaveCount(0);
});

test('a kiosk opens a category at its start', { tag: '@phone' }, async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 500 });
  await page.goto('/order/store/101/mode/takeaway?kiosk=1');
  await page.locator('app-item-card').last().scrollIntoViewIfNeeded();
  await page.getByRole('tab', { name: 'Noodles & Soups' }).click();
  await expect(page.getByText('Katong Laksa')).toBeInViewport();
});
