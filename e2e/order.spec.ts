import { expect, test } from './shop';

test('a dish that is no longer served leaves the cart when the guest agrees', async ({ page, isMobile }) => {
  test.skip(!isMobile, 'wide screens have no such button');
  let isServed = true;
  await page.route('**/api/v1/menu/store/414.json?*', async (route) => {
    const response = await route.fetch();
    const menu = (await response.text()).replace(
      '"mobileShowOrderPriceDetails"',
      '"toolbarCartButton":true,$&',
    );
    const body = isServed ? menu : menu.replace('"name":"Nasi Lemak"', '"periods":["OVER"],$&');
    await route.fulfill({ response, body });
  });
  await page.goto('/order/store/414/mode/takeaway');
  for (const name of ['Nasi Lemak', 'Paella for One'])
    await page.locator('app-item-card').filter({ hasText: name }).locator('.add-btn').click();
  const cart = page.locator('.shopping-cart-btn');
  await expect(cart).toContainText('2');

  isServed = false;
  await page.reload();
  await expect(cart).toContainText('2');
  await cart.click();
  const dialog = page.getByRole('dialog');
  await expect(dialog.getByRole('listitem')).toHaveText('Nasi Lemak');
  await dialog.getByRole('button', { name: 'Remove' }).click();
  await expect(dialog).toBeHidden();
  await expect(cart).toContainText('1');
});
