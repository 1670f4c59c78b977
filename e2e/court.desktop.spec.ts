/*
 * Opens a takeaway menu carrying each court's id, follows the visible Menu link in the navigation
 * bar, and expects that court's own message.
 */
import { expect, test } from './shop';

// On wide screens only: the bar's links lead here.
for (const [id, stall, message] of [
  [51, 201, 'The hall gets a new roof'],
  [52, 202, 'This food court is closed for the selected time'],
] as const)
  test(`food court ${id} says "${message}"`, async ({ page }) => {
    await page.goto(`/order/store/${stall}/mode/takeaway?courtId=${id}`);
    await page.locator('app-nav-bar').getByText('Menu', { exact: true }).last().click();
    await expect(page.getByText(message)).toBeVisible();
  });
