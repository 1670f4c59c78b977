import type { Page } from '@playwright/test';
import { landedOrder } from './card-steps';
import { applyPayment, fillCart, fillContact, openCheckout, placeOrderButton } from './checkout-steps';
import { expect, test } from './shop';
import { button, menuOf } from './steps';

type Told = Record<string, unknown> & { items?: { price: number; quantity: number }[] };

/** What this load of the page has told web analytics under these names. */
const toldBy = (page: Page, names: RegExp) =>
  page.evaluate((source) => {
    const { dataLayer } = window as unknown as { dataLayer: [string, string, Told][] };
    return Array.from(dataLayer, ([, name, values]) => ({ name, ...values })).filter(({ name }) =>
      new RegExp(source).test(name),
    );
  }, names.source) as Promise<(Told & { name: string })[]>;

const PLACED = /purchase|_success/;

test('an order that was paid at the bank counts once, on the device of whoever has ordered it', async ({
  page,
  browser,
}) => {
  await fillCart(page, menuOf(505));
  await openCheckout(page);
  await fillContact(page);
  await applyPayment(page, 'Credit card (AsiaPay)');
  await placeOrderButton(page).click();
  await button(page, 'Pay').click();
  const id = await landedOrder(page);
  await expect.poll(async () => (await toldBy(page, PLACED)).length).toBe(3);
  const receipt = (await (await page.request.get(`/api/v1/menu/order/${id}.json`)).json()).data;
  for (const { items, ...told } of await toldBy(page, PLACED)) {
    expect(told).toMatchObject({ value: receipt.grandTotal, storeId: 505, mode: 'takeaway' });
    expect(items).toHaveLength(receipt.orderitems.length);
  }

  // A friend gets the address as it stands now.
  const friend = await (await browser.newContext()).newPage();
  for (const reader of [page, friend]) {
    await reader.goto(page.url());
    await expect(reader.getByText('We have your order')).toBeVisible();
    await expect.poll(async () => (await toldBy(reader, /screen_view/)).length).toBe(1);
    expect(await toldBy(reader, PLACED)).toEqual([]);
  }
  await friend.context().close();
});

test('the campaign of an advertisement opens its page, however its address is written', async ({ page }) => {
  await page.goto(`${menuOf(101)}?utm_campaign=50%off`);
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(page).toHaveURL(/store\/101\/mode\/takeaway\?utm_campaign=50%25off/);
});
