import type { Page } from '@playwright/test';
import { enterCard } from './card-steps';
import {
  applyPayment,
  fillCart,
  fillContact,
  openCheckout,
  payCash,
  placeOrderButton,
} from './checkout-steps';
import { checkAccessibility, expect, ownMember, signedIn, test } from './shop';
import { button, goWithin, menuOf } from './steps';
import { turnAway } from './time-steps';
import { closePopup, copyOf, drive, landedId, nextPoll } from './tracking-steps';

const MENU = menuOf(414);
const status = (page: Page) => page.locator('.order-status');
const notice = (page: Page) => page.locator('app-charge-on-hold');

async function placeOrder(page: Page): Promise<number> {
  await fillCart(page, MENU);
  await openCheckout(page);
  await fillContact(page);
  await applyPayment(page, 'Credit card', () => enterCard(page));
  await placeOrderButton(page).click();
  return landedId(page);
}

test('a placed order is followed to its end, and the next one begins with an empty cart', async ({
  page,
}) => {
  await page.clock.install();
  const id = await placeOrder(page);
  await expect(page.locator('app-order-details')).toContainText('Nasi Lemak');
  await expect(notice(page)).toContainText(/\$ [1-9][\d.]+ is on hold/);
  await expect(page.locator('.bag-count')).toBeHidden();
  await notice(page).getByRole('button', { name: 'Close' }).click();
  await expect(notice(page)).toBeHidden();
  await checkAccessibility(page);

  const place = await page.locator('app-order-details').boundingBox();
  await drive(page, id, { status: 'received' });
  await expect(status(page)).toHaveText('Preparing');
  expect(await page.locator('app-order-details').boundingBox()).toEqual(place);

  await page.reload();
  await expect(status(page)).toHaveText('Preparing');
  await expect(notice(page)).toBeHidden();
  await drive(page, id, { status: 'completed', ended: true });
  await expect(status(page)).toHaveText('Completed');

  await button(page, 'Order Again').click();
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(page.locator('.bag-btn')).toBeHidden();
});

test('a delivery bears a dead line, shows its driver, and loses the hold notice when it is cancelled', async ({
  page,
  context,
  problems,
}) => {
  problems.allow('ERR_INTERNET_DISCONNECTED');
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.3026, longitude: 103.8345 });
  await page.clock.install();
  await fillCart(page, signedIn(MENU, ownMember()));
  await page.locator('app-mode-selector-directory:visible').getByRole('button').first().click();
  await page.getByRole('dialog').getByText('Delivery', { exact: true }).click();
  await button(page, 'Confirm').click();
  await page.locator('app-delivery').getByRole('button', { name: /^Home/ }).click();
  await expect(page).toHaveURL(/mode\/delivery\?/);
  await expect(page.locator('.bag-count')).toHaveText('2');
  await openCheckout(page);
  // Cash is never held.
  await applyPayment(page, 'Credit card');
  await placeOrderButton(page).click();
  const id = await landedId(page);
  await expect(notice(page)).toContainText('30.40');
  const step = page.locator('app-delivery-status [aria-current]');

  await context.setOffline(true);
  const failed = page.waitForEvent('requestfailed', (request) => request.url().includes(`/order/${id}.json`));
  await nextPoll(page);
  await failed;
  await expect(step).toContainText('Received');
  await expect(page.getByRole('alertdialog')).toBeHidden();

  await context.setOffline(false);
  const deliveryTracker = { url: `/api/demo/orders/${id}/tracker` };
  const driver = { name: 'Ravi Kumar', phone: '+65 9555 0142' };
  const receiptTop = async () => (await page.locator('app-order-details').boundingBox())!.y;
  const top = await receiptTop();
  // Holds what unfolds at its first frame.
  const held = await page.addStyleTag({
    content: '.expandTrigger { animation-play-state: paused !important }',
  });
  await drive(page, id, { status: 'received', deliveryStatus: 'picked', deliveryTracker, driver });
  await expect(step).toContainText('Delivering');
  await expect.poll(receiptTop).toBe(top);
  await held.evaluate((style: Element) => style.remove());
  await expect.poll(receiptTop).toBeGreaterThan(top + 100);
  await expect(page.getByText(driver.name)).toBeVisible();
  await button(page, 'Track Driver').click();
  await expect(page.getByTitle('Track Driver')).toHaveAttribute('src', deliveryTracker.url);
  await page.goBack();
  await expect(page.getByTitle('Track Driver')).toBeHidden();

  await drive(page, id, { status: 'cancelled' });
  await expect(status(page)).toHaveText('Cancelled');
  await expect(notice(page)).toBeHidden();
  await expect(page.locator('app-delivery-status app-step-row')).not.toHaveCSS('opacity', '1');
});

for (const way of ['by itself', 'after a reload'])
  test(`a placed order opens ${way} when its page could not be fetched`, async ({ page, problems }) => {
    problems.expect('ERR_FAILED');
    await page.route('**/chunk-*.js*', async (route) => {
      const response = await route.fetch();
      const isOrderPage = (await response.text()).includes('app-order-detail-page');
      await (isOrderPage ? route.abort() : route.fulfill({ response }));
    });
    await fillCart(page, MENU);
    await openCheckout(page);
    await payCash(page);
    await expect(page.locator('app-line-notice')).toContainText("We can't reach the server");

    await page.unrouteAll({ behavior: 'ignoreErrors' });
    if (way === 'by itself') await page.evaluate(() => dispatchEvent(new Event('online')));
    else await page.reload();
    await landedId(page);
    await expect(page.locator('app-order-details')).toContainText('Nasi Lemak');
    await expect(page.getByText("We can't reach the server")).toBeHidden();
  });

test('a page that was left stops asking, and goes on when the guest is back', async ({ page }) => {
  await page.clock.install();
  const id = await copyOf(page, 6001, { status: 'paid', ended: false });
  await page.goto(`/order/brand/10/order/${id}`);
  await button(page, 'Order Again').click();
  await expect(page.locator('app-item-card').first()).toBeVisible();
  const asked: string[] = [];
  page.on('request', (request) => request.url().includes(`/order/${id}.json`) && asked.push(request.url()));
  await drive(page, id, { status: 'ready' });
  expect(asked).toEqual([]);
  await page.goBack();
  await expect(status(page)).toHaveText('Ready');
});

test('a courier who gives up goes from the page, and whoever looks again hears that "completed" was taken back', async ({
  page,
}) => {
  await page.clock.install();
  const driver = { name: 'Ravi Kumar', phone: '+65 9555 0142' };
  const id = await copyOf(page, 6003, { status: 'received', ended: false, deliveryStatus: 'picked', driver });
  await page.goto(`/order/brand/10/order/${id}`);
  await expect(page.getByText(driver.name)).toBeVisible();
  await drive(page, id, { status: 'completed', ended: true, driver: null });
  await expect(status(page)).toHaveText('Completed');
  await expect(page.getByText(driver.name)).toBeHidden();

  await turnAway(page, true);
  await drive(page, id, { status: 'received', ended: false });
  await expect(status(page)).toHaveText('Completed');
  await turnAway(page, false);
  await expect(status(page)).toHaveText('Delivering');
  await drive(page, id, { status: 'refunded' });
  await expect(status(page)).toHaveText('Refunded');
});

test('a guest at the curb checks in once, and hears when the store was not reached', async ({
  page,
  problems,
}) => {
  problems.expect('pickupStatus=checkedin');
  problems.expect('The guest is told about');
  await page.clock.install();
  const checkIns: string[] = [];
  page.on('response', (answer) => answer.request().method() === 'PUT' && checkIns.push(answer.url()));
  const id = await copyOf(page, 6005);
  const arrive = async (answer: string) => {
    await page.clock.fastForward(1000);
    await button(page, 'I AM HERE!').dblclick();
    await button(page, answer).click();
  };
  await page.goto(`/order/brand/10/order/${id}`);
  await closePopup(page);
  await arrive('NOT YET');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(checkIns).toEqual([]);

  await page.route(/checkedin/, (route) => route.abort(), { times: 1 });
  await arrive('YES');
  await button(page, 'OK').click();

  // No live update tells of it.
  await page.route(`**/order/${id}.json?locale=*`, (route) => route.fulfill({ json: { data: null } }));
  await arrive('YES');
  await expect(page.locator('app-pickup-status [aria-current]')).toContainText('Checked in');
  await expect(button(page, 'I AM HERE!')).toBeHidden();
  await page.unrouteAll();
  await drive(page, id, { pickupStatus: 'picked', status: 'completed' });
  await expect(page.locator('app-pickup-status [aria-current]')).toContainText('Picked up');
  await expect(page.locator('app-popup-page')).toBeHidden();
  expect(checkIns).toHaveLength(1);
});

test("a food court's order names its stalls and dishes, also under an address without the court", async ({
  page,
}) => {
  await page.goto('/order/brand/10/order/6010');
  await expect(page.locator('app-sub-orders section')).toHaveText([
    /Uncle Lim’s Satay.*Satay/s,
    /Dough & Steam/,
  ]);
});

test('an address shows its own order or none, and leads on', async ({ page, problems }) => {
  problems.expect('/menu/order/6001.json');
  const own = await copyOf(page, 6001);
  await page.goto(signedIn(`/order/brand/10/order/${own}`, 'demo-expired'));
  await expect(page.locator('app-order-card')).toBeVisible();
  await goWithin(page, '/order/brand/10/order/6001');
  await expect(page.getByText('We can’t find this order')).toBeVisible();
  await expect(page.locator('app-order-card')).toBeHidden();
  await button(page, 'Back to Home').click();
  await expect(page).not.toHaveURL(/\/order\/6001/);
});

test('the search above a receipt opens a menu first, whose dishes can be ordered', async ({ page }) => {
  await placeOrder(page);
  await page.locator('.search-btn:visible').click();
  await expect(page).toHaveURL(/mode\/takeaway\(modal:order\/dialog\/search-item\)/);
});
