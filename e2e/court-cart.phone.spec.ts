import type { Page } from '@playwright/test';
import { expect, signedIn, test } from './shop';
import { button, modal } from './steps';

const line = (page: Page, name: string) => page.locator('.cart-line').filter({ hasText: name });

/** With a pause after each, or the next would count as half of a double tap. */
async function tap(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) {
    await button(modal(page), name).click();
    await page.clock.runFor(500);
  }
}

test('after a reload at one stall, the lines of another are edited and removed', async ({ page }) => {
  const stall = (id: number) => `/order/store/${id}/mode/takeaway?courtId=58`;
  const total = page.locator('.cart-summary');
  await page.clock.install();
  await page.goto(stall(330));
  await button(page.locator('app-item-card'), 'Family Feast').click();
  await tap(page, 'Pepper steak', 'Soy eggs', 'Jasmine rice', 'Lime juice', /^Modifier/);
  await tap(page, 'Well done', 'Confirm', 'ADD TO MY CART');
  await expect(modal(page)).toBeHidden();
  await button(page.locator('app-item-card'), 'Your Way Burger').click();
  await tap(page, 'ADD TO MY CART', /^Lettuce wrap/, 'Confirm', 'ADD TO MY CART');
  await expect(page.locator('.bag-count')).toHaveText('2');

  await page.goto(stall(201));
  await page.locator('app-item-card').filter({ hasText: 'Chicken Satay' }).locator('.add-btn').click();
  await page.locator('.bag-btn').click();
  await expect(total).toContainText('69.50');

  await button(line(page, 'Family Feast'), /^edit$/i).click();
  await tap(page, 'Mango pudding', 'UPDATE');
  await expect(line(page, 'Family Feast')).toHaveText(/Well done.*Mango pudding/s);
  await button(line(page, 'Your Way Burger'), /^special request$/i).click();
  await tap(page, /^Truffle mayo/, 'Confirm');
  await expect(line(page, 'Your Way Burger')).toHaveText([/Lettuce wrap.*Truffle mayo/s]);
  await expect(total).toContainText('73.90');

  await page.goto(stall(201));
  await page.locator('.bag-btn').click();
  await button(line(page, 'Family Feast'), 'One fewer').click();
  await button(page, 'OK').click();
  await expect(line(page, 'Family Feast')).toBeHidden();
  await expect(total).toContainText('21.40');
});

test("a member's points buy dishes at a stall, and a reload at another keeps them", async ({
  page,
  problems,
}) => {
  problems.expect('points-not-enough');
  const cake = page.locator('section.category app-item-card').filter({ hasText: 'Cake of the Day' });
  await page.goto(signedIn('/order/store/310/mode/takeaway?courtId=58'));
  await button(page.getByRole('dialog'), /^(ok|close)$/i)
    .first()
    .click();
  // 480 points are enough for two.
  for (const count of ['1', '2', '2']) {
    await cake.locator('.add-btn').click({ delay: 400 });
    await expect(page.locator('.bag-count')).toHaveText(count);
  }
  await expect(page.locator('app-toast')).toContainText(/points/i);

  await page.goto('/order/store/201/mode/takeaway?courtId=58');
  await page.locator('.bag-btn').click();
  await expect(line(page, 'Cake of the Day')).toContainText('2 x');
  await expect(page.locator('.cart-summary')).toContainText('400 points');
});
