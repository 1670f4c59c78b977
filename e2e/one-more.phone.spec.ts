import type { Page } from '@playwright/test';
import { openCheckout, payCash } from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { bag, button, dismiss, menuOf, modal } from './steps';
import { landedId } from './tracking-steps';

const card = (page: Page, dish: string) => page.locator('app-item-card').filter({ hasText: dish });
const lines = (page: Page) => page.locator('app-cart:visible .cart-line');

test('dishes with and without a remark stay apart until the kitchen has them', async ({ page }) => {
  await page.goto(menuOf(330));
  await page.getByRole('tab', { name: 'Small Plates' }).click();
  for (const [remark, units] of [
    ['no nuts', 1],
    ['', 2],
    ['no nuts', 1],
  ] as const) {
    await button(card(page, 'Prawn Tempura'), 'Prawn Tempura').click();
    await modal(page).getByRole('textbox', { name: 'Remark' }).fill(remark);
    if (units > 1) await button(modal(page), 'One more').click();
    await button(modal(page), 'ADD TO MY CART').click();
    await expect(modal(page)).toBeHidden();
  }
  await expect(bag(page)).toContainText('4');
  await page.reload();
  await bag(page).click();
  await expect(lines(page)).toHaveText([/2 x Prawn Tempura.*no nuts/s, /2 x Prawn Tempura/]);
  await button(lines(page).last(), 'One fewer').click();
  await expect(lines(page).last()).toContainText('1 x');
  await page.goBack();

  await openCheckout(page);
  await payCash(page);
  const order = await page.request.get(`/api/v1/menu/order/${await landedId(page)}.json`);
  const { orderitems } = (await order.json()).data as { orderitems: { quantity: number; note?: string }[] };
  expect(orderitems.map(({ quantity, note }) => `${quantity} ${note ?? ''}`.trim()).sort()).toEqual([
    '1',
    '2 no nuts',
  ]);
});

test('points buy as many dishes as they cover, and the last one can still have another sauce', async ({
  page,
  problems,
}) => {
  problems.expect('points-not-enough');
  await page.goto(signedIn(`${menuOf(310)}?courtId=58`, ownMember()));
  await button(page, 'Close').click();
  // For money and for points: a line each.
  await page.getByRole('tab', { name: 'Quick Bites' }).click();
  const add = async (category: string) => {
    const section = page
      .locator('section.category')
      .filter({ has: page.getByRole('heading', { name: category }) });
    await section.locator('app-item-card').filter({ hasText: 'Crispy Tofu' }).locator('.add-btn').click();
    await button(modal(page), 'Ponzu').click();
    await button(modal(page), 'Confirm').click();
    await expect(modal(page)).toBeHidden();
  };
  await add('Quick Bites');
  await page.getByRole('tab', { name: 'Your Points' }).click();
  await add('Your Points');
  await bag(page).click();
  await expect(lines(page)).toHaveCount(2);
  const paid = lines(page).last();
  // 480 points are enough for eight.
  for (let units = 2; units <= 9; units++) await button(paid, 'One more').click({ delay: 300 });
  await expect(page.locator('app-toast')).toContainText(/points/i);
  await expect(page.locator('.cart-summary')).toContainText('480');
  await button(paid, 'Special Request').click();
  await button(modal(page), 'Chilli').click();
  await button(modal(page), 'Confirm').click();
  await expect(modal(page)).toBeHidden();
  await expect(lines(page)).toHaveCount(3);
  await expect(page.locator('.cart-summary')).toContainText('480');
});

test('a link adds what can be had, and tells of the rest', async ({ page }) => {
  // Sold out, named twice; plain; and one that needs a choice
  await page.goto(`${menuOf(414)}?addItemId=4140090,4140090,4140019,4140015`);
  await dismiss(page, 'only 0 of this/these item(s)');
  await expect(modal(page)).toContainText('Chicken Katsu Curry');
  await page.goBack();
  await expect(modal(page)).toBeHidden();
  await expect(bag(page)).toContainText('1');
});

test('four burgers are the most, by a link, by taps and by an edit', async ({ page }) => {
  const add = async () => {
    await modal(page).getByRole('button', { name: 'Customize' }).click();
    await button(modal(page), 'Brioche').click();
    await button(modal(page), 'Confirm').click();
    await button(modal(page), 'ADD TO MY CART').click();
    await expect(modal(page)).toBeHidden();
  };
  await page.goto(`${menuOf(334)}?addItemId=3340162`);
  await add();
  await expect(bag(page)).toContainText('2');
  for (const count of ['3', '4']) {
    await button(card(page, 'Your Way Burger'), 'Your Way Burger').click();
    await add();
    await expect(bag(page)).toContainText(count);
  }
  const refusal = page.locator('app-toast').filter({ hasText: 'exceeded the order limit' });
  await button(card(page, 'Your Way Burger'), 'Your Way Burger').click();
  await expect(refusal).toBeVisible();
  await page.goto(`${menuOf(334)}?addItemId=3340162`);
  await expect(refusal).toBeVisible();
  await bag(page).click();
  await expect(refusal).toBeHidden();
  await button(lines(page).first(), 'One more').click();
  await expect(refusal).toBeVisible();
  await expect(page.locator('.cart-summary')).toContainText('4');
});

test('of two to four burgers in two ways none goes alone', async ({ page }) => {
  await page.goto(menuOf(334));
  for (const bun of ['Brioche', 'Sesame']) {
    await button(card(page, 'Your Way Burger'), 'Your Way Burger').click();
    await modal(page).getByRole('button', { name: 'Customize' }).click();
    await button(modal(page), bun).click();
    await button(modal(page), 'Confirm').click();
    await button(modal(page), 'ADD TO MY CART').click();
    await expect(modal(page)).toBeHidden();
  }
  await bag(page).click();
  const brioche = lines(page).filter({ hasText: 'Brioche' });
  await button(brioche, 'One fewer').click();
  await expect(page.locator('.cart-summary')).toContainText('2');
  await button(brioche, 'One fewer').click();
  await button(page, 'OK').click();
  await expect(lines(page)).toHaveText([/Sesame/]);
  await button(page, 'Checkout').click();
  await dismiss(page, 'Your Way Burger – Choose at least 2');
  await expect(page).toHaveURL(/cart/);
});
