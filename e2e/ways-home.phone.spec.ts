import type { Page } from '@playwright/test';
import { fillCart, passCart, payCash } from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { bag, button, menuOf, modal } from './steps';
import { landedId } from './tracking-steps';

const BRAND_HOME = /\/home\/brand\/10/;
const arrow = (page: Page) => button(page, 'Back').last();

test('the arrow above a menu that a link has opened leads home, whatever was looked at meanwhile', async ({
  page,
}) => {
  const dish = page.locator('app-item-card').first();
  await fillCart(page, menuOf(414), ['Nasi Lemak']);
  await bag(page).click();
  await expect(page).toHaveURL(/\/cart/);
  await arrow(page).click();
  await expect(page).toHaveURL(new RegExp(menuOf(414)));
  await dish.click();
  await expect(modal(page)).toBeVisible();
  await page.reload();
  await expect(dish).toBeVisible();
  await arrow(page).click();
  await expect(page).toHaveURL(BRAND_HOME);

  await bag(page).click();
  await expect(page).toHaveURL(/\/cart/);
  await arrow(page).click();
  await expect(page).toHaveURL(BRAND_HOME);
});

for (const [place, control] of [
  ['news', 'Back'],
  ['store-list', 'Close'],
  ['membership/edit', 'Back'],
])
  test(`"${control}" leads from ${place}, opened by a link, to the member's home`, async ({ page }) => {
    await page.goto(signedIn(`/crm/brand/10/${place}`, ownMember()));
    await button(page, control).last().click();
    await expect(page).toHaveURL('/crm/brand/10/home');
    await expect(page.locator('app-member-card')).toContainText('Mei Lin');
  });

test('the arrow leads home where the bank has led back in a new tab, to a page that can no longer open', async ({
  page,
  context,
}) => {
  await fillCart(page, menuOf(414), ['Nasi Lemak']);
  await expect(bag(page)).toContainText('1');
  const other = await context.newPage();
  await other.goto('/order/store/414/checkout');
  await expect(bag(other)).toContainText('1');
  await arrow(other).click();
  await expect(other).toHaveURL(BRAND_HOME);
});

test("a table's guests find it at the home of a brand for members after each round", async ({ page }) => {
  const table = page.getByText('Table no. : A1');
  await page.goto('/crm/brand/53/home?storeId=4130&mode=dinein&spot=A1');
  for (const wayHome of [/Back to Home/i, 'Back']) {
    await expect(table).toBeVisible();
    await button(page, 'Order to dine in').click();
    await expect(page).toHaveURL(/store\/4130\/mode\/dinein.*spot=A1/);
    if (wayHome !== 'Back') {
      await page.locator('app-item-card').filter({ hasText: 'Curry Rice' }).locator('.add-btn').click();
      await passCart(page);
      await payCash(page);
      await landedId(page);
    }
    await button(page, wayHome).first().click();
  }
  await expect(table).toBeVisible();
});
