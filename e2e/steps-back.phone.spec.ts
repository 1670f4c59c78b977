import { expect, ownMember, signedIn, test } from './shop';
import { button, goWithin, menuOf, modal } from './steps';

test('after a log-out a step back opens the login once, and the next ones lead on', async ({ page }) => {
  const home = '/home/brand/10';
  await page.goto(menuOf(414));
  await page.goto(signedIn(home, ownMember()));
  await expect(button(page, 'My account')).toBeVisible();
  await goWithin(page, '/crm/brand/10/membership/edit');
  await expect(page.getByLabel('First name')).toHaveValue(/Mei/);
  await goWithin(page, home);
  await button(page, 'My account').click();
  await page.getByText('Log out').click();
  await expect(button(page, 'My account')).toHaveCount(0);

  await page.goBack();
  await expect(page).toHaveURL(/modal:auth\/login/);
  await button(modal(page), 'Close').click();
  await expect(page).toHaveURL(home);
  await page.evaluate(() => history.back());
  await expect(page).toHaveURL(menuOf(414));
});

test('each step back from a dish that was reloaded shows something else', async ({ page }) => {
  await page.goto(menuOf(414));
  await page.goto(menuOf(712));
  const dish = page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn');
  for (let times = 0; times < 2; times++) {
    await dish.click();
    await expect(page).toHaveURL(/modal:/);
    await page.reload();
    await expect(page).toHaveURL(menuOf(712));
    await expect(dish).toBeVisible();
  }
  await page.evaluate(() => history.back());
  await expect(page).toHaveURL(menuOf(414));
});
