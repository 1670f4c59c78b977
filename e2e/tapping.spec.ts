/*
 * Visits a list of pages and checks on each that outOfReach finds no control that is covered or
 * stays outside the window, first on the bare page and then with each menu or drawer open that
 * OPENERS can open there. PAGES maps an address to a selector whose visible match tells that the
 * page is drawn, and each group in it becomes a test. A last test walks one order from a dish to
 * the payment and repeats the check at each stop.
 */
import type { Page } from '@playwright/test';
import { expect, signedIn, test } from './shop';
import { button, menuOf } from './steps';
import { outOfReach } from './tapping';

/** Each with what shows that it is there. Brands 75 and 77 have set nothing. */
const PAGES = {
  ordering: {
    [menuOf(101)]: 'app-item-card',
    '/home/brand/10': 'app-brand-page',
    '/home/store/101': 'app-store-page',
    '/home/court/50': 'app-court-page',
    '/order/brand/10/order-history': 'app-order-history-page',
  },
  members: {
    '/crm/brand/10/home': 'app-home-page',
    '/crm/brand/10/reward': 'app-reward-page',
    '/crm/brand/10/membership': 'app-membership-page',
    '/crm/brand/10/settings': 'h1',
  },
  'a new restaurant': {
    [menuOf(750)]: 'app-item-card',
    '/home/court/57': 'app-court-page',
    '/crm/brand/75/home': 'app-home-page',
  },
};
const OPENERS = ['.menu-btn', 'app-user-button button', '.lang-btn'];

/**
 * outOfReach measures once, so a layer that is still moving could count as a cover; toPass
 * measures anew until the list is empty or 5 seconds are over. Being soft, a failure is noted with
 * the name of its place and the walk goes on.
 */
const canTapAll = (page: Page, place: string) =>
  expect.soft(async () => expect(await outOfReach(page), place).toEqual([])).toPass({ timeout: 5000 });

for (const [name, pages] of Object.entries(PAGES))
  test(`each control in view can be tapped: ${name}`, async ({ page }) => {
    for (const [address, sign] of Object.entries(pages)) {
      await page.goto(signedIn(address));
      await expect(page.locator(sign).filter({ visible: true }).first()).toBeVisible();
      await canTapAll(page, address);
      for (const opener of OPENERS) {
        const control = page.locator(opener).filter({ visible: true }).first();
        // count() answers at once instead of waiting, so an opener that the page does not show is
        // skipped and fails nothing.
        if (!(await control.count())) continue;
        await control.click();
        const opened = page.locator('app-side-drawer, [role=menu]');
        await expect(opened).toBeVisible();
        await canTapAll(page, `${opener} at ${address}`);
        await page.keyboard.press('Escape');
        // A layer still open could take the click that is meant for the next opener.
        await expect(opened).toBeHidden();
      }
    }
  });

test('each control in view can be tapped: from a dish to the payment', async ({ page }) => {
  await page.goto(menuOf(750));
  await page.locator('app-item-card', { hasText: 'Rye loaf' }).locator('.add-btn').click();
  const choose = button(page, /^Customize/);
  // outOfReach judges whatever is on the screen at that moment. Without waiting for a sign of the
  // new step, the check could pass on the step before.
  await expect(choose).toBeVisible();
  await canTapAll(page, 'a dish');
  await choose.click();
  const choice = button(page, /^Regular/);
  await expect(choice).toBeVisible();
  await canTapAll(page, "a dish's choices");
  await choice.click();
  await button(page, 'Confirm').click();
  await button(page, 'ADD TO MY CART').click();
  await page.locator('.bag-btn').click();
  await expect(page.locator('.cart-line')).toBeVisible();
  await canTapAll(page, 'the bag');
  await button(page, 'Checkout').click();
  const payment = page.locator('#section-payment').getByRole('button', { name: /payment method/i });
  await expect(payment).toBeVisible();
  await canTapAll(page, 'the checkout');
  await payment.click();
  await expect(page.locator('app-payment-step')).toBeVisible();
  await canTapAll(page, 'the payment');
});
