import {
  appliedCodes,
  applyCode,
  applyPayment,
  fillCart,
  fillContact,
  placeOrderButton,
} from './checkout-steps';
import { landedOrder, ledgerOf } from './card-steps';
import { expect, test } from './shop';
import { bag, button, menuOf } from './steps';

// One browser puts elements in the place of the texts; another forgets the comments that Angular needs to show more.
for (const translation of ['element', 'joined'] as const)
  test.describe(`a browser that always translates (${translation})`, () => {
    test.use({ translation });

    test('shows each count and sum as it is, from the menu to the receipt', async ({ page }) => {
      await fillCart(page, menuOf(414));
      await expect(bag(page)).toContainText('2');
      // Their words are pictures.
      await expect(page.locator('.material-icons:not([translate=no])')).toHaveCount(0);
      await bag(page).click();
      const line = page.locator('.cart-line').filter({ hasText: 'Nasi Lemak' });
      await expect(line).toContainText('$ 8.90');
      await line.getByRole('button', { name: 'One more' }).click();
      await expect(line).toContainText(/2 x\s+Nasi Lemak/);
      await expect(line).toContainText('$ 17.80');
      await button(page, 'Checkout').click();
      await fillContact(page);
      await expect(placeOrderButton(page)).toContainText('35.30');
      await applyCode(page, 'WELCOME10');
      await expect(appliedCodes(page)).toHaveText(['WELCOME10']);
      await expect(placeOrderButton(page)).toContainText('31.77');
      await applyPayment(page, 'Cash');
      await placeOrderButton(page).click();
      const order = await landedOrder(page);
      await expect(page.locator('app-order-card')).toContainText('31.77');
      expect(await ledgerOf(page, order)).toMatchObject([{ amount: 31.77 }]);
    });
  });
