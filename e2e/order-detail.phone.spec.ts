import type { Page } from '@playwright/test';
import { enterCard } from './card-steps';
import { applyPayment, fillCart, fillContact, openCheckout, placeOrderButton } from './checkout-steps';
import { checkAccessibility, expect, signedIn, test } from './shop';
import { button, copyOf, drive, landedId, nextPoll } from './tracking-steps';

const MENU = '/order/store/101/mode/takeaway';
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

test('the page bears a dead line, and the hold notice goes with a cancelled order', async ({
  page,
  context,
  problems,
}) => {
  problems.allow('ERR_INTERNET_DISCONNECTED');
  await page.clock.install();
  const id = await placeOrder(page);
  await expect(notice(page)).toBeVisible();
  const before = await status(page).textContent();

  await context.setOffline(true);
  const failed = page.waitForEvent('requestfailed', (request) => request.url().includes(`/order/${id}.json`));
  await nextPoll(page);
  await failed;
  await expect(status(page)).toHaveText(before ?? '');
  await expect(page.getByRole('alertdialog')).toBeHidden();

  await context.setOffline(false);
  await drive(page, id, { status: 'cancelled' });
  await expect(status(page)).toHaveText('Cancelled');
  await expect(notice(page)).toBeHidden();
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
  await page.goBack();
  await expect(status(page)).toHaveText('Paid');
  expect(asked).toEqual([]);
  await nextPoll(page);
  await expect(status(page)).toHaveText('Ready');
});

test('the return from a gateway empties the paid cart, but never the next one', async ({ page }) => {
  const returnAddress = `/order/store/101/order/${await copyOf(page, 6001)}?clearOrder=true`;
  await fillCart(page, MENU);
  await expect(page.locator('.bag-count')).toHaveText('2');
  await page.goto(returnAddress);
  await button(page, 'Order Again').click();
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
  await expect(page.locator('.bag-count')).toHaveText('1');

  await page.goto(returnAddress);
  await button(page, 'Order Again').click();
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(page.locator('.bag-count')).toHaveText('1');
});

test('a guest at the curb checks in once', async ({ page }) => {
  await page.clock.install();
  const checkIns: string[] = [];
  page.on('request', (request) => request.method() === 'PUT' && checkIns.push(request.url()));
  const id = await copyOf(page, 6005, { storeId: 101 });
  await page.goto(`/order/brand/10/order/${id}`);
  await button(page, 'I AM HERE!').click();
  await button(page, 'NOT YET').click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(checkIns).toEqual([]);

  await page.clock.fastForward(1000);
  await button(page, 'I AM HERE!').dblclick();
  await Promise.all([page.waitForResponse(/checkedin/), button(page, 'YES').click()]);
  await nextPoll(page);
  await expect(page.locator('app-pickup-status [aria-current]')).toContainText('Checked in');
  await drive(page, id, { pickupStatus: 'picked', status: 'completed' });
  await expect(page.locator('app-pickup-status [aria-current]')).toContainText('Picked up');
  expect(checkIns).toHaveLength(1);
});

test('an address shows its own order or none, and leads on', async ({ page, problems }) => {
  problems.expect('/menu/order/6001.json');
  const own = await copyOf(page, 6001);
  await page.goto(signedIn(`/order/brand/10/order/${own}`, 'demo-expired'));
  await expect(page.locator('app-order-card')).toBeVisible();
  await page.evaluate(() => {
    history.pushState(null, '', '/order/brand/10/order/6001');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect(page.getByText('We can’t find this order')).toBeVisible();
  await expect(page.locator('app-order-card')).toBeHidden();
  await button(page, 'Back to Home').click();
  await expect(page).not.toHaveURL(/\/order\/6001/);
});
