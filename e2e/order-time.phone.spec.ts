import type { Page } from '@playwright/test';
import { checkAccessibility, expect, test } from './shop';
import { modeBar } from './steps';

const timeDialog = (page: Page) => page.locator('app-time-selection-directory');

/** Store 701 is closed whenever the test runs, and takes orders for later. */
async function askForAnotherTime(page: Page): Promise<void> {
  await page.goto('/order/store/701/mode/takeaway?brandId=70');
  await page.locator('app-no-service').getByRole('button', { name: /time/i }).click();
}

for (const timezoneId of ['Asia/Singapore', 'America/Los_Angeles'])
  test.describe(`on a device in ${timezoneId}`, () => {
    test.use({ timezoneId });

    test("a closed store opens its menu for a later time of the store's clock, also after a reload", async ({
      page,
    }) => {
      await askForAnotherTime(page);
      const dialog = timeDialog(page);
      await expect(dialog.locator('mat-select')).toBeEnabled();
      // Where today still has slots, the guest first hears that "now" is none of them.
      const alert = page.getByRole('alertdialog');
      if ((await dialog.locator('#slot-date').inputValue()).includes('Today'))
        await alert.getByRole('button').click();
      await expect(alert).toBeHidden();
      await checkAccessibility(page, 'app-time-selection-directory');

      await dialog.getByRole('combobox', { name: 'Time' }).click();
      const slot = page.getByRole('option').nth(1);
      const time = (await slot.innerText()).trim();
      await slot.click();
      const day = (await dialog.locator('#slot-date').inputValue()).slice(0, 6);
      await dialog.getByRole('button', { name: 'Confirm' }).click();

      await expect(page.locator('app-item-card').first()).toBeVisible();
      await expect(modeBar(page)).toContainText(`${day} ${time}`);
      await page.reload();
      await expect(modeBar(page)).toContainText(`${day} ${time}`);
      await expect(page.locator('app-item-card').first()).toBeVisible();
    });
  });

test('slots that fail are told, end the wait, and can be asked for again', async ({ page, problems }) => {
  problems.expect('slots.json');
  problems.expect('The guest is told');
  const slots = /slots\.json.*type=time/;
  await page.route(slots, (route) =>
    route.fulfill({ status: 500, json: { message: 'The slots are down.' } }),
  );
  await askForAnotherTime(page);
  await expect(page.getByRole('alertdialog')).toContainText('The slots are down.');
  await page.getByRole('alertdialog').getByRole('button').click();
  const dialog = timeDialog(page);
  await expect(dialog.locator('.ui-spinner')).toHaveCount(0);
  await expect(dialog.getByRole('button', { name: 'Confirm' })).toBeDisabled();

  await page.unroute(slots);
  await dialog.getByRole('button', { name: 'Try again' }).click();
  await expect(dialog.locator('mat-select')).toBeEnabled();
});

test('a menu without a mode asks for one, and opens in it', async ({ page }) => {
  await page.goto('/order/store/710/mode/pickup?brandId=72');
  const modes = page.getByRole('dialog', { name: 'Choose an option' });
  await expect(modes.getByRole('button', { name: 'Close' })).toHaveCount(0);
  await modes.getByRole('button', { name: 'Takeaway' }).dblclick({ delay: 60 });
  await expect(page).toHaveURL(/\/order\/store\/710\/mode\/takeaway\?/);
  await expect(modes).toBeHidden();
  await expect(modeBar(page)).toContainText(/Takeaway:\sNow/);
});
