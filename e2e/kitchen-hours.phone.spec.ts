import type { Page } from '@playwright/test';
import { landedOrder } from './card-steps';
import { applyPayment, fillCart, fillContact, openCheckout, placeOrderButton } from './checkout-steps';
import { expect, test } from './shop';
import { changeStore, hoursFromNow, ownStore, servedFromNow } from './staff-steps';
import { alert, bag, button, dismiss, menuOf, modeBar } from './steps';
import { holdTimeDialog, pickFirstTime, sleep, timeField } from './time-steps';

const DISH = 'Salmon Chirashi';
const timeDialog = (page: Page) => page.locator('app-time-selection-directory');
const timePage = (page: Page) => page.locator('app-time-selection-page');

/** The doors are open all day. */
const serving = (...hours: [from: number, to: number][]) => ({
  openings: { always: true },
  ...servedFromNow(...hours),
});

/** The order is for later. */
async function isScheduled(page: Page): Promise<void> {
  const order = await page.request.get(`/api/v1/menu/order/${await landedOrder(page)}.json`);
  expect((await order.json()).data).toMatchObject({ status: 'scheduled' });
}

test('a menu between two meals asks for a later time at once, and leads to its dishes', async ({ page }) => {
  await page.clock.install();
  const store = await ownStore(page.request, 101, serving([-180, -60], [90, 600]));
  const showDialog = await holdTimeDialog(page);
  await page.goto(menuOf(store));
  const panel = page.locator('app-no-service');
  await expect(panel).toContainText('Ordering is not available during this period');
  // The question is on its way already.
  await button(panel, 'Change time').click();
  await showDialog();
  await expect(timeField(timeDialog(page))).toBeEnabled();
  // The menu that the phone has fetched since says the same once more.
  const renewed = page.waitForResponse(`**/menu/store/${store}.json*`);
  await sleep(page, 20);
  await renewed;
  await page.waitForLoadState('networkidle');
  await expect(timeDialog(page)).toHaveCount(1);
  // Where today still has times, the guest first hears that "now" is none of them.
  if ((await timeDialog(page).locator('#slot-date').inputValue()).includes('Today'))
    await button(alert(page), 'OK').click();
  await pickFirstTime(timeDialog(page));
  await expect(timeDialog(page).getByRole('radio', { name: 'Now' })).not.toBeChecked();
  await button(timeDialog(page), 'Confirm').click();
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(modeBar(page)).not.toContainText('Now');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('the question for a later time comes above the news of its store, which have opened first', async ({
  page,
}) => {
  const store = await ownStore(page.request, 101, serving([-180, -60], [90, 600]));
  await page.route('**/store/article.json*', async (route) => {
    const { data } = await (await route.fetch()).json();
    await route.fulfill({ json: { data: data.map((article: object) => ({ ...article, periods: null })) } });
  });
  const showDialog = await holdTimeDialog(page);
  await page.goto(menuOf(store));
  await expect(page.getByRole('dialog')).toContainText('New this week');
  await showDialog();
  await page.unrouteAll({ behavior: 'wait' });
  await expect(timeDialog(page)).toBeVisible();
});

test('who has a dish in the bag when the kitchen stops hears of it there, and orders for later', async ({
  page,
}) => {
  await page.clock.install();
  const store = await ownStore(page.request, 101, serving([-180, 10], [90, 600]));
  await fillCart(page, menuOf(store), [DISH]);
  await expect(bag(page)).toContainText('1');
  await page.clock.fastForward('00:20:00');
  await bag(page).click();
  const question = page
    .getByRole('dialog')
    .filter({ hasText: 'Ordering is not available during this period' });
  await button(question, 'Change time').click();
  await pickFirstTime(timePage(page));
  await button(page, 'Continue').click();
  await button(page, 'Checkout').click();
  await fillContact(page);
  await applyPayment(page, 'Cash');
  await placeOrderButton(page).click();
  await isScheduled(page);
});

test('staff who end the meal early are heard at the checkout: only later times are left', async ({
  page,
  problems,
}) => {
  problems.expect('/menu/order.json');
  const store = await ownStore(page.request, 101, serving([-180, 600]));
  await fillCart(page, menuOf(store), [DISH]);
  await openCheckout(page);
  await fillContact(page);
  await applyPayment(page, 'Cash');
  await expect(placeOrderButton(page)).toContainText('.');
  await changeStore(page.request, store, servedFromNow([-180, -10], [90, 600]));
  await placeOrderButton(page).click();
  await dismiss(page, 'Please select another time');
  await pickFirstTime(timePage(page));
  const newSum = page.waitForResponse('**/calculate.json*');
  await button(page, 'Continue').click();
  await newSum;
  // It lies where "Continue" was: a tap at once would be half of a double tap.
  await page.waitForTimeout(800);
  await placeOrderButton(page).click();
  await isScheduled(page);
});

test('a happy hour that ends while the menu is read ends on the cards, too', async ({ page }) => {
  await page.clock.install();
  const priceRules = [
    { id: 1, name: 'Happy hour', level: 2, openings: hoursFromNow(-60, 5) },
    { id: 2, name: 'All day', level: 1 },
  ];
  const store = await ownStore(page.request, 101, { openings: { always: true }, menu: { priceRules } });
  const isReady = page.waitForResponse('**/store/article.json*');
  await page.goto(menuOf(store));
  const card = page.locator('app-item-card').filter({ hasText: DISH });
  await expect(card).toContainText('15.90');
  await isReady;
  await page.clock.fastForward('00:07:00');
  await expect(card).toContainText('18.90');
  await card.locator('.add-btn').click();
  await bag(page).click();
  await expect(page.locator('.cart-line')).toContainText('18.90');
});
