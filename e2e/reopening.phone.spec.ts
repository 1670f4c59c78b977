import type { Page } from '@playwright/test';
import { expect, test } from './shop';
import { changeStore, farZone, hoursFromNow, ownStore } from './staff-steps';
import { alert, button, menuOf } from './steps';
import { sleep, turnAway } from './time-steps';

const panel = (page: Page) => page.locator('app-no-service');
const dishes = (page: Page) => page.locator('app-item-card');
const timeDialog = (page: Page) => page.locator('app-time-selection-directory');

/** Marina, which takes orders for later as well. */
async function findClosed(page: Page, changes: object, words: string): Promise<number> {
  const store = await ownStore(page.request, 101, { ...changes });
  await page.clock.install();
  // The demo's clock doesn't move with the phone's, which counts alone where no answer has a date.
  await page.route(`**/menu/store/${store}.json*`, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, headers: { ...response.headers(), date: '' } });
  });
  const isReady = page.waitForResponse('**/store/article.json*');
  await page.goto(menuOf(store));
  await expect(panel(page)).toContainText(words);
  await isReady;
  return store;
}

test('the menu comes by itself to a guest who has looked ten minutes before opening, but under no dialog', async ({
  page,
}) => {
  const zone = farZone();
  const hours = { timezone: `GMT${zone}`, openings: hoursFromNow(10, 300, zone) };
  await findClosed(page, hours, 'outside of the store');
  await sleep(page, 4);
  await button(panel(page), 'Change time').click();
  await expect(alert(page)).toContainText('Not available right now');
  await sleep(page, 4);
  await sleep(page, 4);
  await expect(panel(page)).toBeVisible();
  await button(alert(page), 'OK').click();
  await expect(alert(page)).toHaveCount(0);
  await button(timeDialog(page), 'Close').click();
  await sleep(page, 1);
  await expect(dishes(page).first()).toBeVisible();
  await expect(panel(page)).toHaveCount(0);
});

test('a tablet that was left on a closed store overnight has the menu of the morning', async ({ page }) => {
  const store = await findClosed(page, { openings: hoursFromNow(600, 900) }, 'outside of the store');
  await changeStore(page.request, store, { items: { 'Nasi Lemak': { name: 'Fish of the Day' } } });
  await page.clock.fastForward('09:50:00');
  await expect(panel(page)).toBeVisible();
  await page.clock.fastForward('00:11:00');
  await expect(dishes(page).filter({ hasText: 'Fish of the Day' }).first()).toBeVisible();
});

test('the menu comes back by itself when staff have closed for ten minutes', async ({ page }) => {
  const store = await findClosed(page, { closed: true }, 'closed for now');
  // Answered late, the page's own look would find the store open.
  const hasLooked = page.waitForResponse(`**/store/store/${store}.json*`);
  await page.clock.fastForward('00:06:00');
  await hasLooked;
  await changeStore(page.request, store, { closed: false });
  // Nobody looks.
  await turnAway(page, true);
  await page.clock.fastForward('00:04:00');
  await expect(panel(page)).toBeVisible();
  await turnAway(page, false);
  await expect(dishes(page).first()).toBeVisible();
});

test('"now" brings the menu of a store that has opened early', async ({ page }) => {
  const store = await findClosed(page, { openings: hoursFromNow(100, 300) }, 'outside of the store');
  // From then on the page knows that there is nothing to order.
  const hasLooked = page.waitForResponse(`**/menu/store/${store}.json*`);
  await sleep(page, 6);
  await hasLooked;
  await changeStore(page.request, store, { openings: hoursFromNow(-10, 300) });
  await button(panel(page), 'Change time').click();
  await timeDialog(page).getByText('Now').click();
  await button(timeDialog(page), 'Confirm').click();
  await expect(dishes(page).first()).toBeVisible();
  await expect(panel(page)).toHaveCount(0);
});
