import type { Locator, Page } from '@playwright/test';
import { applyPayment, fillCart, fillContact, paymentStep, placeOrderButton } from './checkout-steps';
import { checkAccessibility, expect, test } from './shop';
import { button } from './steps';

const line = (page: Page, name: string) => page.locator('.cart-line').filter({ hasText: name });

/** With the sauce that comes by default: 8.90 + 17.50 + 0.50 */
async function checkOut(page: Page): Promise<void> {
  await button(page, 'Checkout').click();
  await expect(line(page, 'Chilli Sauce')).toBeVisible();
  await page.clock.runFor(1000);
  await expect(placeOrderButton(page)).toContainText('26.90');
}

test.beforeEach(async ({ page }) => {
  await page.clock.install();
  await fillCart(page, '/order/store/401/mode/takeaway');
  await page.locator('.bag-btn').click();
  await checkOut(page);
});

test('after a sauce and an edit, only the sum on the button is posted', async ({ page }) => {
  const posts: { grandTotal: number }[] = [];
  page.on('request', (request) => {
    if (request.url().includes('menu/order.json')) posts.push(request.postDataJSON() as (typeof posts)[0]);
  });
  await fillContact(page);
  await applyPayment(page, 'Cash');
  await button(page, 'Sauces').click();
  await checkAccessibility(page, 'app-accessories');

  // The second in which the panel waits for more ticks never passes.
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 2000);
  await page.getByLabel('Garlic Mayo').check();
  const calculation = page.waitForResponse(/menu\/calculate\.json/);
  await placeOrderButton(page).click();
  await page.clock.runFor(100);
  await calculation;
  await page.clock.resume();
  await expect(placeOrderButton(page)).toContainText('27.40');

  await button(page, 'Edit').click();
  await line(page, 'Nasi Lemak').getByRole('button', { name: 'One more' }).click();
  await checkAccessibility(page, 'app-checkout-cart-items');
  await button(page, 'Confirm Cart').click();
  await expect(placeOrderButton(page)).toContainText('36.30');
  expect(posts).toEqual([]);

  await page.clock.runFor(1000);
  await placeOrderButton(page).click();
  await expect(page).toHaveURL(/store\/401\/order\/\d+/);
  expect(posts).toMatchObject([{ grandTotal: 36.3 }]);
});

test('a guest types on while the new sum is worked out, and presses nothing', async ({ page }) => {
  let release = () => undefined as void;
  await page.route('**/calculate.json*', async (route) => {
    await new Promise<void>((done) => (release = done));
    await route.continue();
  });
  const overlay = page.locator('app-progress-layer');
  const typeThrough = async (field: Locator, text: string) => {
    await field.focus();
    await page.keyboard.type(text.slice(0, 4));
    await page.clock.runFor(1000);
    await expect(overlay).toBeVisible();
    await page.keyboard.type(text.slice(4));
    await page.keyboard.press('Enter');
    release();
    await expect(overlay).toBeHidden();
    await expect(field).toHaveValue(text);
  };
  await button(page, 'Sauces').click();
  await page.getByLabel('Garlic Mayo').check();
  await typeThrough(page.locator('app-contact-fields').getByLabel('Email'), 'maya@example.com');

  await page.getByLabel('Garlic Mayo').uncheck();
  await button(page, /payment method/i).click();
  await paymentStep(page).getByRole('radio', { name: 'Credit card', exact: true }).click();
  const cardFrame = page.frameLocator('iframe[title="Card details"]');
  await typeThrough(cardFrame.getByLabel('Card number'), '4242 4242 4242 4242');
});

test('Back undoes an edit, but brings no cleared cart back', async ({ page }) => {
  await button(page, 'Edit').click();
  await line(page, 'Paella').getByRole('button', { name: 'One fewer' }).click();
  await expect(line(page, 'Paella')).toBeHidden();
  await page.goBack();
  await checkOut(page);
  await expect(line(page, 'Paella')).toContainText('1 x');

  await button(page, 'Edit').click();
  await page.clock.runFor(500);
  await button(page, 'Clear All Items').click();
  await button(page, 'OK').click();
  await expect(page).toHaveURL(/store\/401\/cart/);
  await expect(page.locator('app-cart')).toContainText('Your cart is empty');
});
