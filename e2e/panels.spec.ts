import { checkAccessibility, expect, signedIn, test } from './shop';

test('a member orders from the favourites', async ({ page, isMobile }) => {
  // Both screens sign in as the same member.
  const name = isMobile ? 'Hainanese Chicken Rice' : 'Charcoal Beef Gyudon';
  const card = page.locator('app-item-card', { hasText: name });
  const heart = card.getByRole('button', { name: 'Favourite' });

  await page.goto(signedIn('/order/store/414/mode/takeaway'));
  await heart.click();
  await expect(heart).toHaveAttribute('aria-pressed', 'true');
  await page.locator('app-favorite-items-button').getByRole('button').click();
  await expect(page).toHaveURL(/favorite-item/);

  await card.getByRole('button', { name }).click();
  await expect(card.getByRole('button', { name: 'One fewer' })).toBeVisible();
  await checkAccessibility(page);
  await heart.click();
  await expect(card).toHaveCount(0);
});

test('a store outside its hours tells them, and offers times ahead', async ({ page }) => {
  await page.goto('/order/store/325/mode/takeaway');
  const panel = page.locator('app-no-service');
  await expect(panel.getByText('Mon - Sun')).toBeVisible();
  await checkAccessibility(page, 'app-no-service');
  await panel.getByRole('button', { name: 'Change time' }).click();
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('a restaurant of a group introduces itself on a wide screen', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.goto('/order/store/101/mode/takeaway?groupId=1');
  await page.getByRole('button', { name: 'Restaurant Info' }).click();
  await expect(page.locator('app-store-info')).toContainText('We cook what Singapore loves');
  await page.getByRole('button', { name: 'Ordering' }).click();
  await expect(page.locator('app-item-card').first()).toBeVisible();
});
