import { expect, test } from './shop';

test('a kiosk shows one category at a time', async ({ page }) => {
  await page.goto('/order/store/101/mode/takeaway?kiosk=1');
  await expect(page.getByText('Nasi Lemak')).toBeVisible();
  await page.getByRole('tab', { name: 'Noodles & Soups' }).click();
  await expect(page.getByText('Katong Laksa')).toBeVisible();
  await expect(page.getByText('Nasi Lemak')).toHaveCount(0);
});
