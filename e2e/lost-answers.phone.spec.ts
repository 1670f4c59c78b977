import type { Locator, Page } from '@playwright/test';
import { landedOrder, ledgerOf, payWithoutWayBack } from './card-steps';
import {
  applyPayment,
  fillCart,
  fillContact,
  hideOrders,
  openCheckout,
  orderUnpaid,
  paymentStep,
  placeOrderButton,
} from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { alert, bag, button, dismiss, menuOf, modeBar } from './steps';
import { loseAnswer } from './wallet-steps';

test.use({ permissions: ['geolocation'], geolocation: { latitude: 1.3026, longitude: 103.8345 } });

/** A store without wishes of its own. */
const PLAIN = 414;
const stall = (id: number) => menuOf(id, 'takeaway?courtId=50');
const bagCount = (page: Page) => page.locator('.bag-count');
const question = (page: Page) => page.getByText('Order placed recently');

async function payFromWallet(page: Page): Promise<void> {
  await openCheckout(page);
  await applyPayment(page, /^E-wallet/);
  await placeOrderButton(page).click();
  await button(page, 'Pay').click();
}

/** The dishes of two stalls are paid, and the member doesn't hear of it. */
async function loseCourtOrder(page: Page): Promise<number> {
  await fillCart(page, signedIn(stall(201), ownMember()), ['Ketupat']);
  await expect(bagCount(page)).toHaveText('1');
  await fillCart(page, stall(203), ['Ice Kachang']);
  await expect(bagCount(page)).toHaveText('2');
  const lost = await loseAnswer(page, /menu\/orders\.json/);
  await hideOrders(page);
  await payFromWallet(page);
  await dismiss(page, 'Your network is unstable');
  return lost[0];
}

test('the order of a food court whose answer was lost is paid once, also after a reload', async ({
  page,
  problems,
}) => {
  for (const lost of ['/menu/orders.json', '/menu/history.json']) problems.expect(lost);
  const lost = await loseCourtOrder(page);
  await page.goto(stall(201));
  await expect(bagCount(page)).toHaveText('2');
  await payFromWallet(page);
  expect(await landedOrder(page)).toBe(String(lost));
  expect(await ledgerOf(page, lost)).toHaveLength(1);
});

test('with one more dish it is an order of its own, after a question', async ({ page, problems }) => {
  for (const lost of ['/menu/orders.json', '/menu/history.json']) problems.expect(lost);
  const lost = await loseCourtOrder(page);
  await fillCart(page, stall(201), ['Chicken Satay']);
  await expect(bagCount(page)).toHaveText('3');
  await payFromWallet(page);
  await expect(question(page)).toBeVisible();
  await button(page, 'Continue Order').click();
  const second = await landedOrder(page);
  expect(second).not.toBe(String(lost));
  const [[first], [next]] = [await ledgerOf(page, lost), await ledgerOf(page, second)];
  expect(next.amount).toBeGreaterThan(first.amount);
});

test('a table is asked before a dish whose answer was lost is cooked a second time', async ({
  page,
  problems,
}) => {
  for (const lost of ['/menu/order.json', '/menu/history.json']) problems.expect(lost);
  const menu = '/order/store/602/mode/byod?spot=A10';
  const place = page.locator('app-action-bar .ui-btn-primary');
  await fillCart(page, menu, ['Nasi Lemak']);
  await loseAnswer(page, /menu\/order\.json/);
  await openCheckout(page);
  const showOrders = await hideOrders(page);
  await place.click();
  await dismiss(page, 'Your network is unstable');
  await fillCart(page, menu, ['Paella for One']);
  await openCheckout(page);
  await place.click();
  await expect(question(page)).toBeVisible();
  await button(page, 'Order History').click();
  await expect(page).toHaveURL(/order-history/);
  // Not earlier: the app would find the order, and say so above the question.
  await showOrders();
  // After a reload the way back leads past the checkout, which has no order any more, to this table's menu.
  await page.reload();
  await expect(page.locator('app-order-card')).toHaveText(/Nasi Lemak/);
  await page.goBack();
  await expect(page).toHaveURL(menu);

  await bag(page).click();
  await button(page.locator('.cart-line').filter({ hasText: 'Nasi Lemak' }), 'Delete').click();
  await button(page, 'OK').click();
  await expect(page.locator('.cart-line')).toHaveText([/Paella for One/]);
  await button(page, 'Confirm').click();
  await place.click();
  await landedOrder(page);
  await expect(page.locator('app-order-card')).toContainText('Paella for One');
  await expect(page.locator('app-order-card')).not.toContainText('Nasi Lemak');
});

test('a takeaway that was paid at the bank is not taken for the delivery that follows', async ({
  page,
  problems,
}) => {
  problems.allow('/menu/history.json');
  await fillCart(page, signedIn(menuOf(PLAIN), ownMember()));
  await openCheckout(page);
  await applyPayment(page, 'Credit card (C2P)');
  await placeOrderButton(page).click();
  await expect(button(page, 'Pay')).toBeVisible();
  const takeaway = /Order (\d+)/.exec(await page.locator('body').innerText())?.[1];
  await payWithoutWayBack(page);

  await hideOrders(page);
  await page.goto(menuOf(PLAIN));
  await modeBar(page).getByRole('button').first().click();
  await page.getByRole('dialog').getByText('Delivery', { exact: true }).click();
  await button(page, 'Confirm').click();
  await page.locator('app-delivery').getByRole('button', { name: /^Home/ }).click();
  await expect(page).toHaveURL(/mode\/delivery/);
  await expect(bagCount(page)).toHaveText('2');
  await openCheckout(page);
  await applyPayment(page, 'Cash');
  await placeOrderButton(page).click();
  await expect(question(page)).toBeVisible();
  await button(page, 'Continue Order').click();
  const id = await landedOrder(page);
  const { data: delivery } = await (await page.request.get(`/api/v1/menu/order/${id}.json`)).json();
  expect([delivery.type, id === takeaway]).toEqual(['delivery', false]);
});

for (const [place, menu] of [
  ['a table', '/order/store/602/mode/byod?spot=A12'],
  ['takeaway', menuOf(PLAIN)],
] as const)
  test(`what was said of a failure makes way for the order once the line is back: ${place}`, async ({
    page,
    problems,
  }) => {
    for (const lost of ['/menu/order.json', '/menu/history.json']) problems.expect(lost);
    await fillCart(page, signedIn(menu, ownMember()), ['Nasi Lemak']);
    const lost = await loseAnswer(page, /menu\/order\.json\?errorFormat/);
    const showOrders = await hideOrders(page);
    if (place === 'a table') {
      await orderUnpaid(page);
    } else await payFromWallet(page);
    await expect(alert(page)).toContainText('Your network is unstable');
    await showOrders();
    expect(await landedOrder(page)).toBe(String(lost[0]));
    await expect(alert(page)).toHaveCount(0);
    await page.goBack();
    await expect(page.locator('app-item-card').first()).toBeVisible();
    await expect(bagCount(page)).toBeHidden();
  });

/** At the menu, whose guest taps while the page of the found order is still on its way. */
async function tapWhileOrderOpens(page: Page, tapped: Locator): Promise<number> {
  const menu = menuOf(301);
  await page.goto(signedIn(menu, ownMember()));
  await addRice(page);
  const lost = await loseAnswer(page, /menu\/order\.json\?errorFormat/);
  const showOrders = await hideOrders(page);
  await payFromWallet(page);
  await dismiss(page, 'Your network is unstable');
  await page.goto('/home/brand/10');
  const isLookedFor = page.waitForRequest(/menu\/history\.json/);
  await page.goto(menu);
  await Promise.all([isLookedFor, expect(category(page)).toBeVisible()]);
  await page.waitForLoadState('networkidle');

  let goOn = () => {};
  const held = new Promise<void>((resolve) => (goOn = resolve));
  await page.route('**/*.js', (route) => held.then(() => route.continue()));
  await showOrders();
  // Not what the app fetches ahead meanwhile.
  await new Promise<void>((resolve) => {
    let isFound = false;
    page.on('response', (response) => (isFound ||= /menu\/history\.json/.test(response.url())));
    page.on('request', (request) => isFound && request.url().endsWith('.js') && resolve());
  });
  const address = page.url();
  await tapped.click();
  await expect(page).not.toHaveURL(address);
  goOn();
  return lost[0];
}

const category = (page: Page) => button(page, 'Rice Bowls');

async function addRice(page: Page): Promise<void> {
  await category(page).click();
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).locator('.add-btn').click();
  await expect(bagCount(page)).toHaveText('1');
}

test('a category that is tapped while the found order opens keeps nobody in a menu without one', async ({
  page,
  problems,
}) => {
  for (const lost of ['/menu/order.json', '/menu/history.json']) problems.expect(lost);
  const lost = await tapWhileOrderOpens(page, category(page));
  expect(await landedOrder(page)).toBe(String(lost));
  await page.goBack();
  await addRice(page);
});

test('who goes home while the found order opens hears of it there', async ({ page, problems }) => {
  for (const lost of ['/menu/order.json', '/menu/history.json']) problems.expect(lost);
  const lost = await tapWhileOrderOpens(page, button(page, 'Back'));
  const question = page.getByRole('dialog').filter({ hasText: 'We have your order' });
  await button(question, 'Order Details').click();
  expect(await landedOrder(page)).toBe(String(lost));
});

test('the next start leads from the cart to its order, whose answer was lost', async ({ page, problems }) => {
  for (const lost of ['/menu/orders.json', '/menu/history.json']) problems.expect(lost);
  const lost = await loseCourtOrder(page);
  await page.unroute(/menu\/history\.json/);
  await page.goto(stall(201));
  expect(await landedOrder(page)).toBe(String(lost));
  expect(await ledgerOf(page, lost)).toHaveLength(1);
  await page.goBack();
  await page.locator('app-item-card').filter({ hasText: 'Ketupat' }).locator('.add-btn').click();
  await expect(bagCount(page)).toHaveText('1');
});

test('a saved card whose answer was lost pays once, when the guest tries again', async ({
  page,
  problems,
}) => {
  for (const lost of ['/menu/order.json', '/menu/history.json']) problems.expect(lost);
  await fillCart(page, signedIn(menuOf(PLAIN), ownMember()), ['Nasi Lemak']);
  const lost = await loseAnswer(page, /menu\/order\.json\?errorFormat/);
  const showOrders = await hideOrders(page);
  await openCheckout(page);
  await applyPayment(page, 'Credit card', () => paymentStep(page).getByText('**** 4242').click());
  await placeOrderButton(page).click();
  await dismiss(page, 'Your network is unstable');
  await showOrders();
  await placeOrderButton(page).click();
  expect(await landedOrder(page)).toBe(String(lost[0]));
  const charges = await ledgerOf(page, lost[0]);
  expect(charges.map(({ status }) => status)).toEqual(['replaced', 'paid']);
});

test('a cash order whose answer was lost is cooked once, also after a reload of a device without room', async ({
  page,
  problems,
}) => {
  for (const lost of ['/menu/order.json', '/menu/history.json']) problems.expect(lost);
  await fillCart(page, menuOf(PLAIN));
  const lost = await loseAnswer(page, /menu\/order\.json\?errorFormat/);
  await hideOrders(page);
  const payCash = async () => {
    await openCheckout(page);
    await fillContact(page);
    await applyPayment(page, 'Cash');
    await page.evaluate(() => {
      for (let size = 2 ** 22; size; size >>= 1)
        try {
          for (;;) localStorage.setItem(`full-${size}-${localStorage.length}`, 'x'.repeat(size));
        } catch {
          // Smaller ones may still fit.
        }
    });
    await placeOrderButton(page).click();
  };
  await payCash();
  await dismiss(page, 'Your network is unstable');
  await page.goto(menuOf(PLAIN));
  await expect(bagCount(page)).toHaveText('2');
  await payCash();
  expect(await landedOrder(page)).toBe(String(lost[0]));
});
