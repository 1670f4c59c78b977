import type { Page } from '@playwright/test';
import { watchSettling } from './settling';
import { checkAccessibility, expect, test } from './shop';
import { modal } from './steps';

const MENU = '/order/store/330/mode/takeaway';
const button = (page: Page, name: string | RegExp) => modal(page).getByRole('button', { name });
const dish = (page: Page, name: string) =>
  page.locator('app-item-card').getByRole('button', { name, exact: true });

/** The lines of the cart as the device has stored them for the next visit. */
async function cartAfterReload(page: Page) {
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.reload();
  return page.getByRole('button', { name: /^Cart \d/ });
}

test('a burger is led to its bun and ends as one line, also without a network', async ({
  page,
  context,
  problems,
}) => {
  problems.allow('ERR_INTERNET_DISCONNECTED');
  const settled = await watchSettling(page);
  await page.goto(MENU);
  await expect(dish(page, 'Your Way Burger')).toBeVisible();
  await settled();
  await context.setOffline(true);

  await dish(page, 'Your Way Burger').click();
  await modal(page).getByRole('textbox', { name: 'Remark' }).fill('Cut in half');
  await button(page, 'One more').click();
  await checkAccessibility(page, '.aux-container');
  await button(page, 'ADD TO MY CART').click();
  await expect(page).toHaveURL(/all-modifiers/);
  await button(page, 'ADD TO MY CART').press('Enter');
  await expect(modal(page).getByRole('group', { name: 'Bun' })).toBeFocused();
  await button(page, 'Lettuce wrap').click();
  await button(page, 'One fewer: Onion').click();
  for (const sauce of [/^Ketchup/, /^Smoky barbecue/, /^Truffle mayo/])
    await button(page, sauce).click({ force: true });
  await checkAccessibility(page, '.aux-container');
  await button(page, 'Confirm').click();
  await expect(modal(page).locator('output')).toHaveText('$ 26.80');
  await expect(button(page, 'ADD TO MY CART')).toBeFocused();

  await button(page, 'Nutrition / Allergens').press('Enter');
  await expect(modal(page)).toContainText('720kcal');
  await button(page, 'Allergens').press('Enter');
  await expect(modal(page).getByRole('listitem')).toHaveCount(2);
  await checkAccessibility(page, '.aux-container');
  await button(page, 'Close').press('Enter');
  await expect(modal(page).getByRole('textbox', { name: 'Remark' })).toHaveValue('Cut in half');
  await button(page, 'ADD TO MY CART').dblclick({ delay: 60 });
  await expect(modal(page)).toBeHidden();
  await expect(page).toHaveURL(MENU);

  await dish(page, 'Your Way Burger').click();
  await expect(modal(page).locator('output')).toHaveText('$ 12.00');
  await expect(modal(page).getByRole('textbox', { name: 'Remark' })).toBeEmpty();
  await context.setOffline(false);
  await expect(await cartAfterReload(page)).toHaveAccessibleName(/^Cart 2\b.*26\.80/);
});

test('the fourth of three oysters is refused', async ({ page }) => {
  await page.goto(MENU);
  await page.getByRole('tab', { name: 'Small Plates' }).click();
  await page
    .locator('app-item-card')
    .getByRole('button', { name: /Oysters/ })
    .click();
  for (let count = 0; count < 3; count++) await button(page, 'One more').click();
  const alert = page.getByRole('alertdialog');
  await expect(alert).toContainText('only 3 of this/these item(s)');
  await alert.getByRole('button').click();
  await button(page, 'ADD TO MY CART').click();
  await expect(page.locator('.bag-btn')).toContainText('3');
});

test('two gift vouchers go to two recipients, a third is out of stock, and one is edited from the cart', async ({
  page,
}) => {
  const field = (name: RegExp) => modal(page).getByRole('textbox', { name });
  const fillRecipient = async (card: string, email: string) => {
    await button(page, card).click();
    await field(/Email Address/).fill(email);
    await field(/Message/).fill('Enjoy!');
    // Typed this fast, the next tap would count as half of a double tap.
    await page.clock.runFor(300);
  };
  await page.clock.install();
  await page.goto('/order/store/338/mode/web');
  await dish(page, '$50 Gift Voucher').click();
  await expect(field(/Sender Name/)).toBeVisible();
  await button(page, 'ADD TO MY CART $ 50.00').click();
  await expect(field(/Sender Name/)).toBeFocused();
  await expect(modal(page).locator('mat-error')).toHaveText([
    'Sender Name is required',
    'Email is required',
    'Message to Recipient is required',
  ]);

  // The first error can lie in a closed panel.
  await field(/Sender Name/).fill('Mei Lin');
  await button(page, 'Recipient 1').click();
  await field(/Sender Name/).press('Enter');
  await expect(field(/Email Address/)).toBeFocused();
  await fillRecipient('Happy Birthday', 'ann@mail.example');
  await expect(modal(page)).toContainText('154 characters remaining');
  await checkAccessibility(page, '.aux-container');
  await button(page, 'Add another recipient').click();
  await expect(button(page, 'Recipient 2')).toBeFocused();
  await fillRecipient('Thank You', 'bob@mail.example');

  await button(page, 'Add another recipient').click();
  await page.getByRole('alertdialog').getByRole('button').click();
  await expect(button(page, /^Recipient \d/)).toHaveCount(2);
  await button(page, 'ADD TO MY CART $ 100.00').dblclick({ delay: 60 });
  await expect(modal(page)).toBeHidden();
  await expect(await cartAfterReload(page)).toHaveAccessibleName(/^Cart 2\b.*100\.00/);

  await page.locator('.bag-btn').click();
  const lines = page.locator('app-cart:visible .cart-line');
  await lines.last().getByRole('button', { name: 'Edit' }).click();
  await expect(button(page, 'Thank You')).toHaveAttribute('aria-pressed', 'true');
  await field(/Email Address/).fill('cy@mail.example');
  await button(page, 'ADD TO MY CART $ 50.00').dblclick({ delay: 60 });
  await expect(lines).toHaveText([/Happy Birthday.*ann@mail/s, /Thank You.*Mei Lin.*cy@mail.*Enjoy!/s]);
});
