import type { Page } from '@playwright/test';
import { landedOrder } from './card-steps';
import { fillCart, placeOrderButton } from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { bag, button, menuOf, modal } from './steps';

interface Dish {
  id: number;
  name: string;
  price: number;
  mgroupIds: number[];
}

/** The next menu is that of yesterday. Staff have tidied up since. */
async function serveOldMenu(page: Page): Promise<void> {
  await page.route(
    '**/menu/store/602.json*',
    async (route) => {
      const json = await (await route.fetch()).json();
      const { groups } = json.data.menu as { groups: { name: string; items: Dish[] }[] };
      const [rice, noodles] = ['Rice Bowls', 'Noodles & Soups'].map(
        (name) => groups.find((group) => group.name === name)!.items,
      );
      const dish = (name: string) => rice.find((each) => each.name === name)!;
      rice.push({ ...dish('Nasi Lemak'), id: 99, name: 'Soup of the Day' });
      dish('Nasi Lemak').price = 5;
      dish('Mushroom Mapo Tofu').mgroupIds = [];
      dish('Paella for One').name = 'Claypot Rice';
      noodles.unshift(...rice.splice(rice.indexOf(dish('Grilled Salmon Onigiri')), 1));
      await route.fulfill({ json });
    },
    { times: 1 },
  );
}

test('yesterday’s cart follows the menu of today, and says what has changed', async ({ page }) => {
  const menu = `${menuOf(602, 'byod')}?spot=A9`;
  await serveOldMenu(page);
  await fillCart(page, menu, ['Soup of the Day', 'Nasi Lemak', 'Mushroom Mapo Tofu', 'Claypot Rice']);
  // Dishes further down are drawn once they come near.
  await page.getByRole('tab', { name: 'Noodles & Soups' }).click();
  await page
    .locator('app-item-card')
    .filter({ hasText: 'Grilled Salmon Onigiri' })
    .locator('.add-btn')
    .click();
  await expect(bag(page)).toContainText('5');

  await page.reload();
  const news = page.locator('app-toast');
  await expect(news).toContainText('Soup of the Day is not available for this store.');
  await expect(news).toContainText('“Claypot Rice” is now “Paella for One”.');
  await expect(news).toContainText('Mushroom Mapo Tofu – Please choose: How spicy?');
  await news.click();
  await bag(page).click();
  const line = (name: string) => page.locator('.cart-line').filter({ hasText: name });
  await expect(page.locator('.cart-line')).toHaveCount(4);
  await expect(line('Nasi Lemak')).toContainText('8.90');
  await expect(line('Grilled Salmon Onigiri')).toContainText('5.20');
  await expect(line('Paella for One')).toContainText('“Claypot Rice” is now “Paella for One”.');
  await expect(button(line('Mushroom Mapo Tofu'), 'Edit')).toBeVisible();

  // The way on leads to the question first.
  await button(page, 'Confirm').click();
  await modal(page).getByText('Mild', { exact: true }).click();
  await button(modal(page), 'Confirm').click();
  await expect(line('Mushroom Mapo Tofu')).toContainText('Mild');
  await expect(line('Mushroom Mapo Tofu')).not.toContainText('Please choose');
  await button(page, 'Confirm').click();
  await placeOrderButton(page).click();
  await landedOrder(page);
  await expect(page.getByText('Paella for One').first()).toBeVisible();
  await expect(page.getByText('Claypot Rice')).toHaveCount(0);
});

test.describe('"Order Again"', () => {
  test.use({ geolocation: { latitude: 1.2834, longitude: 103.8607 }, permissions: ['geolocation'] });

  test('brings the dishes as the menu has them now', async ({ page }) => {
    await page.route('**/menu/store/600.json*', async (route) => {
      const json = await (await route.fetch()).json();
      const { categories, groups } = json.data.menu as {
        categories: { id: number }[];
        groups: { items: Dish[] }[];
      };
      for (const category of categories) category.id += 10_000_000;
      for (const { items } of groups)
        for (const item of items) if (item.name === 'Nasi Lemak') item.name = 'Fish of the Day';
      await route.fulfill({ json });
    });
    await page.goto(signedIn('/order/brand/10/reorder-page', ownMember()));
    const order = page.locator('app-recent-order-card').nth(4);
    await expect(order).toContainText('Nasi Lemak');
    await button(order, 'Order Again').click();
    await button(page, 'OK').click();
    await expect(page.locator('app-toast')).toContainText('“Nasi Lemak” is now “Fish of the Day”.');
    await bag(page).click();
    await expect(page.locator('.cart-line')).toHaveCount(2);
    await expect(page.locator('.cart-line').filter({ hasText: 'Kaya Toast' })).toBeVisible();
  });
});
