import type { Page } from '@playwright/test';
import { checkAccessibility, expect, test } from './shop';
import { bag, goWithin, takeMoment } from './steps';

const MENU = '/order/store/101/mode/takeaway';
/** A dish without choices: one tap orders it. */
const TEA = 'Uji Matcha';

const card = (page: Page, name: string) => page.locator('app-item-card').filter({ hasText: name });
const plus = (page: Page, name: string) => card(page, name).locator('.add-btn');
const quantity = (page: Page, name: string) => card(page, name).locator('.qty b');

async function openCategory(page: Page, name: string): Promise<void> {
  await page.getByRole('tab', { name }).click();
  await expect(page.getByRole('heading', { name })).toBeInViewport();
}

test('a guest jumps to a category, orders with one tap, and finds the cart again', async ({
  page,
  isMobile,
}) => {
  await page.goto(MENU);
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await openCategory(page, 'Drinks');
  await plus(page, TEA).click();
  await plus(page, TEA).click();
  await expect(quantity(page, TEA)).toHaveText('2');
  await expect(bag(page)).toContainText('2');
  // Phones have no room for the total.
  if (!isMobile) await expect(bag(page)).toContainText('$ 11');

  await page.reload();
  await expect(bag(page)).toContainText('2');
  await openCategory(page, 'Drinks');
  await expect(quantity(page, TEA)).toHaveText('2');
  await card(page, TEA).locator('.minus-btn').click();
  await expect(quantity(page, TEA)).toHaveText('1');
});

test('the way back from another page leads to the same menu and cart', async ({ page }) => {
  await page.goto(`${MENU}?back=true`);
  await openCategory(page, 'Drinks');
  await plus(page, TEA).click();
  await expect(bag(page)).toContainText('1');
  await page.evaluate(() => history.pushState(null, '', '/order/store/101/order-saved'));
  await page.goBack();
  await expect(page).toHaveURL(/store\/101\/mode\/takeaway/);
  await expect(quantity(page, TEA)).toHaveText('1');
});

for (const [store, shown] of [
  [101, 'app-item-card'],
  [307, '.cat-button'],
  [324, 'app-opening-hours-card'],
]) {
  test(`the menu of store ${store} can be used by everyone`, async ({ page }) => {
    await page.goto(`/order/store/${store}/mode/takeaway`);
    await expect(page.locator(`${shown}`).first()).toBeVisible();
    await checkAccessibility(page, undefined, ['best-practice']);
  });
}

test('the keyboard goes from a category to its dishes', { tag: '@desktop' }, async ({ page }) => {
  await page.goto(MENU);
  const firstDish = (category: string) =>
    page
      .locator('section', { has: page.getByRole('heading', { name: category }) })
      .locator('.item-name')
      .first();
  await page.getByRole('tab', { name: 'Rice Bowls' }).press('End');
  await takeMoment(page);
  await page.keyboard.press('ArrowLeft');
  await takeMoment(page);
  await page.keyboard.press('Tab');
  await expect(firstDish('Desserts')).toBeFocused();
  await expect(firstDish('Desserts')).toBeInViewport();

  await page.goto('/order/store/304/mode/takeaway');
  await page
    .getByRole('navigation', { name: 'Categories' })
    .getByRole('button', { name: 'Drinks' })
    .press('Enter');
  await expect(firstDish('Drinks')).toBeFocused();
});

test('after a tap on a category a screen reader goes on there', { tag: '@phone' }, async ({ page }) => {
  await page.goto(MENU);
  await page.getByRole('tab', { name: 'Desserts' }).tap();
  const name = page.getByRole('heading', { name: 'Desserts' });
  await expect(name).toBeFocused();
  await expect(name).toBeInViewport();
});

test('a guest changes the language on the menu', { tag: '@phone' }, async ({ page }) => {
  await page.goto(MENU);
  await page.locator('.lang-btn').click();
  await page.getByRole('menuitemradio').last().click();
  await expect(page.locator('html')).toHaveAttribute('lang', 'ja');
  await expect(page.locator('.item-name').first()).toHaveText(/カレー/);
});

test('an age check that the brand does not list is still asked', { tag: '@phone' }, async ({ page }) => {
  await page.route('**/api/v1/asset/init.json?*', async (route) => {
    const response = await route.fetch();
    await route.fulfill({
      response,
      body: (await response.text()).replaceAll('"verificationGroups"', '"other"'),
    });
  });
  await page.goto('/order/store/310/mode/takeaway');
  await page.locator('app-sub-bar').getByRole('button', { name: 'Close' }).click();
  const lock = page.locator('app-item-grid .lock').first();
  const question = page.getByRole('dialog').filter({ hasText: 'legal minimum age' });
  await lock.click();
  await page.getByRole('dialog').getByRole('button', { name: 'Ok' }).click();
  await question.getByRole('button', { name: 'Cancel' }).click();
  await expect(question).toHaveCount(0);
  await lock.click();
  await question.getByRole('button', { name: 'Ok' }).click();
  await expect(lock).toHaveCount(0);
});

test('the cart of one store does not reach the next', async ({ page }) => {
  await page.goto(MENU);
  await openCategory(page, 'Drinks');
  await plus(page, TEA).click();
  await expect(bag(page)).toContainText('1');
  await page.goto('/order/store/301/mode/takeaway');
  await expect(page.locator('app-order-toolbar')).toContainText('Studio');
  await expect(bag(page)).toBeHidden();
});

for (const [place, text] of [
  ['103/mode/takeaway', 'This restaurant is closed for now'],
  ['102/mode/delivery', 'Delivery mode is not available for this store'],
  ['321/mode/takeaway', 'Takeaway mode is not available for current period'],
  ['322/mode/takeaway', 'Ordering is not available during this period'],
  ['323/mode/takeaway', 'Menu not available'],
  ['324/mode/takeaway', 'No time slot available at this moment'],
  ['325/mode/takeaway', "It is outside of the store's operating hours"],
  ['101/mode/byod?spot=B1', 'This table is closed'],
  ['101/mode/byod?spot=LATE', 'Ordering Session Expired'],
  ['321/mode/byod', 'Missing table no.'],
])
  test(`${place} says "${text}"`, async ({ page }) => {
    await page.goto(`/order/store/${place}`);
    await expect(page.locator('app-no-service')).toContainText(text);
    await expect(page.locator('app-item-card')).toHaveCount(0);
  });

test('a menu that does not load can be loaded again', async ({ page, problems }) => {
  problems.expect('/api/v1/menu/store/101.json');
  const address = '**/api/v1/menu/store/101.json?*';
  await page.route(address, (route) => route.abort());
  await page.goto(MENU);
  await expect(page.locator('app-no-service')).toContainText('Menu not available');
  await page.unroute(address);
  await page.getByRole('button', { name: 'Reload' }).click();
  await expect(page.locator('app-item-card').first()).toBeVisible();
});

test('a store that does not exist says so', async ({ page, problems }) => {
  problems.expect('/api/v1/menu/store/9999.json');
  problems.expect('/api/v1/menu/session.json');
  await page.goto('/order/store/9999/mode/takeaway');
  await expect(page.locator('app-no-service')).toContainText('Menu not available');
});

test('a late answer does not bring the store before back', async ({ page }) => {
  let answer = (): void => undefined;
  const held = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/api/v1/menu/store/101.json?*', async (route) => {
    await held;
    await route.continue().catch(() => undefined);
  });
  await page.goto(MENU);
  await expect(page.locator('app-menu-loading')).toBeVisible();
  await goWithin(page, '/order/store/301/mode/takeaway');
  await expect(page.locator('app-order-toolbar')).toContainText('Studio');
  answer();
  await page.waitForTimeout(500);
  await expect(page.locator('app-order-toolbar')).toContainText('Studio');
});

test('a food court has one cart for all its stores', async ({ page }) => {
  await page.goto('/order/store/201/mode/takeaway?courtId=50');
  await plus(page, 'Barley Water').or(plus(page, 'Chicken Satay')).first().click();
  await expect(bag(page)).toContainText('1');
  await page.goto('/order/store/202/mode/takeaway?courtId=50');
  await plus(page, 'Soup Dumplings').click();
  await expect(bag(page)).toContainText('2');
});

test('a category that asks something first opens when the guest agrees', async ({ page }) => {
  await page.goto('/order/store/310/mode/takeaway');
  // What the brand wants guests to read.
  await page.locator('app-sub-bar').getByRole('button', { name: 'Close' }).click();
  const locks = page.locator('app-item-grid .lock');
  await locks.first().click();
  await page.getByRole('dialog').getByRole('button', { name: 'Ok' }).click();
  await expect(page.getByRole('dialog')).toContainText('18');
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await locks.first().click();
  await expect(page.getByRole('dialog')).toContainText('18');
  await page.getByRole('dialog').getByRole('button', { name: 'Ok' }).click();
  await expect(locks).toHaveCount(0);
});

test('on a phone a picked category opens, and the way back leads to the picker', async ({
  page,
  isMobile,
}) => {
  test.skip(!isMobile, 'wide screens show all categories at once');
  await page.goto('/order/store/301/mode/takeaway');
  const picker = page.locator('app-category-grid-select');
  await picker.getByText('Burgers & Wraps').click();
  await expect(picker).toHaveCount(0);
  await expect(page.getByRole('heading', { name: 'Burgers & Wraps' })).toBeInViewport();
  await page.goBack();
  await expect(picker).toBeVisible();
});
