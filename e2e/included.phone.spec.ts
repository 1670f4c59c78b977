/*
 * Orders dishes with extras and included choices at store 330 and compares the sums on screen with
 * what the server has stored. `add` fills the cart through the dialogs, `payInCash` takes it
 * through the checkout and returns the id of the order, and `placed` reads that order back in a
 * form that can be compared. The expected sums depend on this store's dishes, so a change of its
 * prices touches several tests.
 */
import type { Page } from '@playwright/test';
import { applyPayment, fillContact, openCheckout, placeOrderButton } from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { bag, button, menuOf, modal } from './steps';
import { landedId } from './tracking-steps';

/**
 * Names are tapped in the order given. Patterns such as `/^Onion/` match the start of a button's
 * name, so a price behind it does no harm.
 */
async function add(page: Page, dish: string, ...choices: (string | RegExp)[]): Promise<void> {
  await button(page.locator('app-item-card'), dish).click();
  await modal(page).getByRole('button', { name: 'Customize' }).click();
  for (const name of choices) await modal(page).getByRole('button', { name }).first().click();
  await button(modal(page), 'Confirm').click();
  await button(modal(page), 'ADD TO MY CART').click();
  // The next dish may be added only once this dialog is gone, or its steps would find the old one.
  await expect(modal(page)).toBeHidden();
}

/**
 * Requests made through `page.request` share the cookies of the page, so the order is fetched in
 * the same session.
 */
async function orderOf(page: Page, id: number) {
  return (await (await page.request.get(`/api/v1/menu/order/${id}.json`)).json()).data;
}

/** What the kitchen gets of each line. */
async function placed(page: Page, id: number) {
  const data = await orderOf(page, id);
  // An order with parts keeps its lines in the first part, another one directly in itself. A line
  // becomes, for example, `[7, '1 Flat White', '1 Oat']`.
  const lines = (data.subs?.[0] ?? data).orderitems as { total: number; items: Record<string, unknown>[] }[];
  return {
    grandTotal: data.grandTotal,
    lines: lines.map(({ total, items }) => [
      total,
      ...items.map(({ name, quantity }) => `${quantity} ${name}`),
    ]),
  };
}

async function payInCash(page: Page): Promise<number> {
  await openCheckout(page);
  await fillContact(page);
  await applyPayment(page, 'Cash');
  // The burger at 12.50 and the coffee at 7.00 make 19.50. The sum is fixed here, so this helper
  // fits only carts that come to it.
  await expect(placeOrderButton(page)).toContainText('19.50');
  await placeOrderButton(page).click();
  return landedId(page);
}

test('an order is repeated with its extras, for the same sum', async ({ page }) => {
  await page.goto(signedIn(menuOf(330), ownMember()));
  await add(page, 'Your Way Burger', /^Onion/, /^Brioche/);
  await add(page, 'Flat White', /^Oat/);
  // The extras must come back from the stored cart, since the reload clears the app's memory.
  await page.reload();
  await expect(bag(page)).toContainText('2');
  const id = await payInCash(page);
  const first = await placed(page, id);
  expect(first.lines).toEqual([
    [12.5, '1 Your Way Burger', '1 Onion', '1 Brioche'],
    [7, '1 Flat White', '1 Oat'],
  ]);

  // As a host passes "Order Again" on; the app's own way leads only to stores that guests find.
  const { storeId, orderitems } = await orderOf(page, id);
  // Leaving out the key `images` at any depth keeps the address below short, as the whole order
  // travels in it.
  const order = JSON.stringify({ id, storeId, orderitems }, (key, value) =>
    key === 'images' ? undefined : value,
  );
  await page.goto(`${menuOf(330)}?addReorder=${encodeURIComponent(order)}`);
  await button(page, 'OK').click();
  await expect(bag(page)).toContainText('2');
  // Compares the grand total as well as the lines, so a repeated order may neither lose an extra
  // nor change its price.
  expect(await placed(page, await payInCash(page))).toEqual(first);
});

test('what comes with a dish is free at a stall too', async ({ page }) => {
  await page.goto(`${menuOf(330)}?courtId=58`);
  await add(page, 'Your Way Burger', /^Onion/, /^Brioche/);
  await add(page, 'Flat White', /^Oat/);
  await bag(page).click();
  await expect(page.locator('.cart-summary')).toContainText('19.50');
  await page.goBack();
  const { grandTotal, lines } = await placed(page, await payInCash(page));
  // The onion counts 2 here and 1 in the order above, while the line costs 12.50 in both.
  expect([grandTotal, lines[0]]).toEqual([19.5, [12.5, '1 Your Way Burger', '2 Onion', '1 Brioche']]);
});

test('the included milk comes back free of charge, however often the choice is opened', async ({ page }) => {
  await page.goto(menuOf(330));
  await button(page.locator('app-item-card'), 'Flat White').click();
  // Oat raises the price from 5.00 to 7.00, and full cream brings it back. With `null` the choice
  // is opened and confirmed without a tap, which must not charge anything.
  for (const [milk, price] of [
    ['Oat', '7.00'],
    ['Full cream', '5.00'],
    [null, '5.00'],
  ]) {
    await modal(page).getByRole('button', { name: 'Customize' }).click();
    if (milk) await modal(page).getByRole('button', { name: milk }).click();
    await button(modal(page), 'Confirm').click();
    await expect(modal(page).locator('output')).toHaveText(`$ ${price}`);
  }
  await button(modal(page), 'ADD TO MY CART').click();
  await expect(modal(page)).toBeHidden();
  await page.reload();
  await bag(page).click();
  // A list with one pattern also demands that there is exactly one line.
  await expect(page.locator('.cart-line')).toHaveText([/^\s*1 x Flat White\s*\$ 5\.00/]);
});
