/*
 * Lets prices and time move on under an open menu, cart or checkout, and checks what the guest
 * sees and orders then. openOldMenu serves a menu with Nasi Lemak at 5 while the store asks 8.90,
 * and either a refused order or sleep brings the new price. Other tests change the price in the
 * store, leave a cart for over an hour or lose the answer to an order. Where the clock is moved,
 * it is installed before the first page opens, so that the app's timers run on it.
 */
import type { Page } from '@playwright/test';
import { enterCard, landedOrder, ledgerOf } from './card-steps';
import { fillCart, openCheckout, passCart, placeOrderButton } from './checkout-steps';
import { expect, test } from './shop';
import { changeStore, ownStore } from './staff-steps';
import { bag, button, dismiss, menuOf } from './steps';
import { sleep } from './time-steps';

const nasiLemak = (page: Page) => page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first();

/** The menu as it was before the store changed the price, with a dish in the cart. Orders go to the table with the app's own figures. */
async function openOldMenu(page: Page, spot: string): Promise<void> {
  await page.route('**/asset/init.json*', async (route) => {
    const text = await (await route.fetch()).text();
    // The comma goes with the entry, which leaves a valid list. In any other spelling the text is
    // not found and the answer stays as it is.
    await route.fulfill({ contentType: 'application/json', body: text.replace('"byod-calculate",', '') });
  });
  // Alters one menu answer only. The next request gets the store's own, which is how 5.00 turns
  // into 8.90 in the tests.
  await page.route(
    '**/menu/store/602.json*',
    async (route) => {
      const json = await (await route.fetch()).json();
      for (const { items } of json.data.menu.groups)
        for (const item of items) if (item.name === 'Nasi Lemak') item.price = 5;
      json.data.brand.features = [];
      await route.fulfill({ json });
    },
    { times: 1 },
  );
  await fillCart(page, `${menuOf(602, 'byod')}?spot=${spot}`, ['Nasi Lemak']);
}

async function checkOutAtOldPrice(page: Page, spot: string): Promise<void> {
  await openOldMenu(page, spot);
  await passCart(page);
  await expect(placeOrderButton(page)).toContainText('5.00');
}

test('a dish is added with each tap on a menu that has just been renewed', async ({ page }) => {
  await page.clock.install();
  await openOldMenu(page, 'A9');
  const plus = nasiLemak(page).locator('.add-btn');
  await plus.tap();
  await expect(page.locator('.bag-count')).toHaveText('2');
  await sleep(page, 6);
  await expect(nasiLemak(page)).toContainText('8.90');
  // fillCart and the tap before made 2, so these three make 5. They follow each other without a
  // wait, and a tap lost while the menu is redrawn would leave the count short.
  for (let taps = 0; taps < 3; taps++) await plus.tap();
  await expect(page.locator('.bag-count')).toHaveText('5');
});

test('a price that has changed reaches checkout, cart and menu after the refusal', async ({
  page,
  problems,
}) => {
  problems.expect('/menu/order.json');
  await checkOutAtOldPrice(page, 'A5');
  await placeOrderButton(page).click();
  await dismiss(page, 'The price has changed');
  await expect(placeOrderButton(page)).toContainText('8.90');
  // Back from the checkout to the cart and then to the menu, to see that each of them has taken
  // over the new price.
  await page.goBack();
  await expect(page.locator('.cart-line')).toContainText('8.90');
  await page.goBack();
  await expect(nasiLemak(page)).toContainText('8.90');
  await passCart(page);
  await placeOrderButton(page).click();
  await landedOrder(page);
});

test('a phone that wakes up shows the price of now, and orders at the first tap', async ({ page }) => {
  await page.clock.install();
  await checkOutAtOldPrice(page, 'A6');
  await sleep(page, 61);
  await expect(placeOrderButton(page)).toContainText('8.90');
  await placeOrderButton(page).click();
  await landedOrder(page);

  // The bill waits for as long as its guest likes.
  await page.clock.fastForward('01:01:00');
  await button(page, 'Pay Now').first().click();
  // The first press only leads to the order history. Waiting for the address keeps the second
  // click off the button of the page being left.
  await expect(page).toHaveURL(/order-history/);
  await button(page, 'Pay Now').first().click();
  await enterCard(page);
  await page.getByRole('textbox', { name: 'Email' }).fill('maya@example.com');
  await placeOrderButton(page).click();
  // The list has to match in length too, so a second charge would fail here.
  expect(await ledgerOf(page, await landedOrder(page))).toMatchObject([{ amount: 8.9, status: 'paid' }]);
});

test('a checkout that wakes up a moment before its line shows the sum that is then ordered', async ({
  page,
  context,
  problems,
}) => {
  problems.allow('ERR_INTERNET_DISCONNECTED');
  // The price is changed below, which in a shared store would reach other tests.
  const store = await ownStore(page.request, 414);
  await page.clock.install();
  await fillCart(page, menuOf(store), ['Nasi Lemak']);
  await openCheckout(page);
  await expect(placeOrderButton(page)).toContainText('8.90');
  await changeStore(page.request, store, { items: { 'Nasi Lemak': { price: 11 } } });
  await context.setOffline(true);
  // The page wakes while still offline, so a request at that moment fails. No tap follows, and the
  // new sum has to come by itself once the line is back.
  await sleep(page, 6);
  await context.setOffline(false);
  await expect(placeOrderButton(page)).toContainText('11.00');
});

test('a cart that was looked at for too long is told of once, and can be ordered then', async ({ page }) => {
  await page.clock.install();
  await fillCart(page, `${menuOf(602, 'byod')}?spot=A8`);
  // Asked before the clock is moved, and answered after it, the sum would be out of reach.
  const isSummedUp = page.waitForResponse('**/menu/calculate.json*');
  await passCart(page);
  await isSummedUp;
  await expect(page.locator('app-progress-layer')).toHaveCount(0);
  await page.clock.fastForward('01:01:00');
  await placeOrderButton(page).click();
  await dismiss(page, 'Page timed out');
  // This tap orders nothing: the guest lands at home, but the cart is kept and can be confirmed
  // from the bag.
  await expect(page).toHaveURL(/\/home\//);
  await bag(page).click();
  await button(page, 'Confirm').click();
  await placeOrderButton(page).click();
  await landedOrder(page);
});

test('a phone that was locked right after the tap wakes up to the receipt', async ({ page, problems }) => {
  problems.expect('/menu/order.json');
  await fillCart(page, `${menuOf(602, 'byod')}?spot=A7`, ['Nasi Lemak']);
  await passCart(page);
  // fetch() lets the order reach the server and abort() withholds the answer, so the order exists
  // while the page sees a failed request. Without the fetch there would be no receipt to wake up
  // to.
  await page.route('**/menu/order.json*', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await placeOrderButton(page).click();
  await landedOrder(page);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});
