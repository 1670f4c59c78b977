import type { Page } from '@playwright/test';
import { checkAccessibility, expect, signedIn, test } from './shop';
import { takeMoment } from './steps';
import { holdTimeDialog, pickTomorrowAt, tomorrow } from './time-steps';

const MENU = '/order/store/700/mode/takeaway?brandId=70';
const tabs = (brandId: number) => `/crm/brand/${brandId}/directory?brandId=${brandId}`;

const bar = (page: Page) => page.locator('app-mode-selector-directory:visible');
const names = (page: Page) => page.getByTestId('store-name');
const card = (page: Page, name: string) => page.getByTestId('select-store').filter({ hasText: name });
const scrollToEnd = (page: Page) =>
  page.locator('.ui-body:has(app-store-list)').evaluate((list) => list.scrollTo(0, list.scrollHeight));

async function openStores(page: Page, time = 'Now'): Promise<void> {
  await bar(page).getByRole('button').first().click();
  await page.locator('app-schedule-choice').getByText(time).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(names(page).first()).toBeVisible();
}

async function search(page: Page, field: string, text: string): Promise<void> {
  await page.getByRole('textbox', { name: field }).fill(text);
  await page.keyboard.press('Enter');
}

test.describe('a guest at Marina Bay', () => {
  test.use({ geolocation: { latitude: 1.2834, longitude: 103.8607 }, permissions: ['geolocation'] });

  test('finds a store by word, postal code or city, and orders at one that is open', async ({ page }) => {
    await page.goto(MENU);
    await openStores(page);
    await expect(names(page)).toHaveCount(6);
    await checkAccessibility(page, 'app-store-list-selector-page');

    await page.goBack();
    await expect(page.locator('app-schedule-choice')).toBeVisible();
    await page.goBack();
    await expect(page.getByRole('dialog')).toBeHidden();
    await openStores(page);

    await search(page, 'Search store', 'bugis');
    await expect(names(page)).toHaveText(['Forkly City Bugis']);
    await search(page, 'Postal code', '608 549');
    await expect(names(page).first()).toHaveText('Forkly City Jurong');
    await page.getByRole('button', { name: 'Filter by area' }).click();
    await page.getByRole('combobox', { name: 'City' }).click();
    await page.getByRole('option', { name: 'Tampines' }).click();
    await expect(names(page).first()).toHaveText('Forkly City Tampines');
    await expect(page.getByRole('combobox', { name: 'Province' })).toHaveText('East');

    for (const [name, state] of Object.entries({ 'Tiong Bahru': 'Closed', Novena: 'suspended' })) {
      await expect(card(page, name)).toContainText(state);
      await card(page, name).dispatchEvent('click');
    }
    await card(page, 'Jurong').dblclick({ delay: 120 });
    await expect(page).toHaveURL(/\/order\/store\/705\/mode\/takeaway\?/);
    await expect(bar(page)).toContainText('Forkly City Jurong');
    await expect(page.getByRole('dialog')).toBeHidden();
    await expect(page.locator('.bag-count')).toBeHidden();
    await page.reload();
    await expect(bar(page)).toContainText(/Takeaway:\sNow.*Forkly City Jurong/);

    await page.goto(tabs(70));
    await page.getByRole('button', { name: 'Visit again' }).click();
    await expect(page).toHaveURL(/\/order\/store\/705\/mode\/takeaway\?/);
  });

  for (const timezoneId of ['Asia/Singapore', 'America/Los_Angeles'])
    test.describe(`with a device in ${timezoneId}`, () => {
      test.use({ timezoneId });

      test('orders for noon tomorrow, and keeps that time at another store', async ({ page }) => {
        const noon = `${tomorrow({ day: '2-digit' })} ${tomorrow({ month: 'short' })} 12:00 PM`;
        await page.goto(MENU);
        await openStores(page, 'Schedule for later');
        await card(page, 'Bayfront').click();

        const dialog = page.locator('app-time-selection-directory');
        await pickTomorrowAt(page, '12:00 PM');
        await expect(page.getByRole('alertdialog')).toBeHidden();
        await dialog.getByRole('button', { name: 'Confirm' }).click();
        await expect(page).toHaveURL(/takeaway\?.*back=true/);
        await expect(bar(page)).toContainText(noon);

        await bar(page).getByRole('button', { name: 'Bayfront' }).click();
        await card(page, 'Tampines').click();
        await expect(bar(page)).toContainText('Forkly City Tampines');
        await expect(bar(page)).toContainText(noon);
      });
    });

  test('is asked for no time once they have stepped back from the stores', async ({ page }) => {
    const showDialog = await holdTimeDialog(page);
    await page.goto(MENU);
    await openStores(page, 'Schedule for later');
    await card(page, 'Jurong').click();
    await page.goBack();
    await expect(page.locator('app-schedule-choice')).toBeVisible();
    await page.goBack();
    await expect(page.getByRole('dialog')).toBeHidden();
    await showDialog();
    await page.unrouteAll({ behavior: 'wait' });
    await takeMoment(page);
    await expect(page.getByRole('dialog')).toBeHidden();
  });

  test('pages through 2,000 stores, and is told when the line drops', async ({ page, problems }) => {
    problems.expect('store.json');
    await page.goto(tabs(71));
    for (let count = 10; count <= 200; count += 10) {
      await expect(names(page)).toHaveCount(count);
      if (count === 200) await page.route(/store\.json/, (route) => route.abort());
      await scrollToEnd(page);
    }
    await expect(page.getByRole('alert')).toContainText('could not be loaded');
    await expect(page.locator('.ui-spinner')).toHaveCount(0);
    await expect(names(page)).toHaveCount(200);

    await page.unroute(/store\.json/);
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(names(page)).toHaveCount(210);
    await search(page, 'Search store', 'Express 1999');
    await expect(names(page).last()).toHaveText('Forkly Express 1999');
  });

  test('gets the 2,000 stores that deliver drawn as they come near', async ({ page }) => {
    await page.goto(signedIn('/order/store/70001/mode/takeaway?brandId=71'));
    await bar(page).getByRole('button').first().click();
    await page.getByRole('button', { name: 'Delivery' }).click();
    await page.getByRole('button', { name: 'Confirm' }).click();
    await page.getByRole('button', { name: /^Home/ }).click();
    await expect(names(page)).toHaveCount(40);
    expect(await page.locator('*').count()).toBeLessThan(3000);
    await scrollToEnd(page);
    await expect(names(page)).toHaveCount(60);

    const name = await names(page).nth(30).textContent();
    await names(page).nth(30).click();
    await expect(page).toHaveURL(/\/order\/store\/7\d{4}\/mode\/delivery\?/);
    await expect(bar(page)).toContainText(name ?? '');
  });
});

test('a cart stays in reach when its store is chosen again, and waits there while the guest looks at another', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  const bag = page.locator('.bag-count');
  await page.goto(MENU);
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
  await expect(bag).toHaveText('1');
  await openStores(page);
  await card(page, 'Bayfront').click();
  await expect(page).toHaveURL(/700\/mode\/takeaway\?.*back=true/);
  await expect(bag).toHaveText('1');

  await openStores(page);
  await card(page, 'Jurong').click();
  await expect(page).toHaveURL(/705\/mode\/takeaway/);
  await expect(bar(page)).toContainText('Jurong');
  await expect(bag).toBeHidden();
  await page.goBack();
  await expect(bar(page)).toContainText('Bayfront');
  await expect(bag).toHaveText('1');
  // The line of the first look.
  await expect(page.locator('app-toast')).toHaveCount(0);

  await openStores(page);
  await card(page, 'Jurong').click();
  await expect(page.getByRole('alert')).toContainText('Your dishes are waiting at Forkly City Bayfront');
  await page.getByRole('button', { name: 'View Cart' }).click();
  await expect(page).toHaveURL(/700\/cart/);
  await expect(page.locator('.cart-line')).toContainText('Nasi Lemak');
});

test('without a position the guest is told so, and finds the store by its name', async ({ page }) => {
  await page.goto(tabs(74));
  await expect(page.getByText('Search or filter to find a store')).toBeVisible();
  await page.getByRole('button', { name: 'Use my current location' }).first().click();
  await expect(page.getByRole('alertdialog')).toContainText('allow location access');
  await page.getByRole('button', { name: 'OK' }).click();
  await search(page, 'Search store', 'holland');
  await expect(names(page)).toHaveText(['Forkly Corner Holland']);
  await checkAccessibility(page);
});

test('the directory stays when it is opened again right after a choice', async ({ page, context }) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  await page.clock.install();
  await page.goto(MENU);
  // Another store, then the same one.
  for (let round = 0; round < 2; round++) {
    await openStores(page);
    // The tap comes when the browser has gone back, before the next page opens.
    await page.evaluate(() => {
      const tap = () =>
        [...document.querySelectorAll<HTMLElement>('app-mode-selector-directory button')]
          .find((button) => button.offsetParent)!
          .click();
      addEventListener('popstate', () => setTimeout(tap, 100), { once: true });
    });
    await card(page, 'Jurong').click();
    await expect(names(page)).toHaveCount(0);
    await expect(page).toHaveURL(/store\/705\/mode\/takeaway\(modal:directory/);
    await page.clock.runFor(2000);
    await expect(page.locator('app-schedule-choice')).toBeVisible();
    await page.goBack();
    await expect(page.getByRole('dialog')).toBeHidden();
    await expect(bar(page)).toContainText('Forkly City Jurong');
  }
});
