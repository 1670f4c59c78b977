import type { Page } from '@playwright/test';
import {
  applyPayment,
  fillCart,
  fillContact,
  openCheckout,
  passCart,
  paymentStep,
  placeOrderButton,
} from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { bag, button, changeToDelivery, dismiss, menuOf, modeBar, savedAddress } from './steps';

test.use({ permissions: ['geolocation'], geolocation: { latitude: 1.3026, longitude: 103.8345 } });

const HOSTED_PAGE = 'Credit card (C2P)';
const contact = (page: Page) => page.locator('app-contact-fields');
const riderNote = (page: Page) => page.getByLabel('Notes to Rider');

/** What goes out with the tap: the order, and what is saved beside it. */
async function placeOrder(page: Page) {
  await expect(placeOrderButton(page)).not.toHaveClass(/ui-btn-muted/);
  const saving = page.waitForRequest((each) => each.method() === 'PUT' && each.url().includes('/address/'));
  const posting = page.waitForRequest(
    (each) => each.method() === 'POST' && each.url().includes('/menu/order.json'),
  );
  await placeOrderButton(page).click();
  const saved = new URLSearchParams((await saving).postData() ?? '');
  return { note: saved.get('note'), order: (await posting).postDataJSON() as Record<string, unknown> };
}

test('a delivery to a friend goes out as the guest has said it, whatever comes between', async ({ page }) => {
  await fillCart(page, signedIn(menuOf(414, 'delivery'), ownMember()));
  await passCart(page);
  await dismiss(page, 'Please enter your address');
  await button(page, 'Confirm').click();
  await savedAddress(page, 'Home').click();
  // Back at the cart, as from the home.
  await button(page, 'Checkout').click();

  await expect(contact(page).getByLabel('Name')).toHaveValue('Mei Lin Tan');
  await contact(page).getByLabel('Name').fill('Joe');
  await contact(page).getByLabel('Mobile Number').fill('91234567');
  await riderNote(page).fill('Ring twice');
  await page.getByRole('checkbox', { name: 'Contactless' }).check();
  await applyPayment(page, HOSTED_PAGE, async () => {
    const email = paymentStep(page).getByRole('textbox', { name: /^Email/ });
    await expect(paymentStep(page).getByRole('textbox', { name: /^Name/ })).toHaveValue('Joe');
    await email.fill('joe@example.com');
    await paymentStep(page)
      .getByRole('checkbox', { name: /receipt/i })
      .uncheck();
  });

  await page.goBack();
  // A reload on the way there would open the menu.
  await expect(page.locator('.cart-line').first()).toBeVisible();
  await page.reload();
  await button(page.locator('.cart-line').filter({ hasText: 'Nasi Lemak' }), 'One more').click();
  await button(page, 'Checkout').click();
  const said = {
    username: 'Joe',
    phone: '91234567',
    email: 'joe@example.com',
    emailReceipt: false,
    contactless: true,
  };
  const first = await placeOrder(page);
  expect(first).toMatchObject({ note: 'Ring twice', order: said });

  await button(page, 'Cancel').click();
  await page.getByRole('alertdialog').getByRole('button').click();
  await expect(bag(page)).toContainText('3');
  await passCart(page);
  await applyPayment(page, 'Cash');
  await expect(riderNote(page)).toHaveValue('Ring twice');
  await riderNote(page).fill('');
  expect(await placeOrder(page)).toMatchObject({ note: '', order: said });
});

test('a note to the rider is for the address that it was written for', async ({ page }) => {
  const changeAddress = async (from: string, to: string) => {
    await page.goBack();
    // From the cart to the menu.
    await page.goBack();
    await modeBar(page).getByRole('button', { name: from }).click();
    await savedAddress(page, to).click();
    await expect(modeBar(page)).not.toContainText(from);
    await passCart(page);
  };
  await fillCart(page, signedIn(menuOf(414), ownMember()));
  await changeToDelivery(page);
  await savedAddress(page, 'Home').click();
  await expect(modeBar(page)).toContainText('Marina Boulevard');
  await passCart(page);
  await riderNote(page).fill('Leave it with the neighbour');
  await changeAddress('Marina Boulevard', 'Office');
  await expect(riderNote(page)).toHaveValue('');
  await changeAddress('Raffles Place', 'Home');
  await expect(riderNote(page)).toHaveValue('Leave it with the neighbour');
});

test('the next order begins anew', async ({ page }) => {
  await fillCart(page, menuOf(414));
  await openCheckout(page);
  await fillContact(page);
  await page.getByRole('checkbox', { name: 'Contactless' }).check();
  await applyPayment(page, 'Cash');
  await placeOrderButton(page).click();
  await expect(page).toHaveURL(/\/order\/\d+/);
  await fillCart(page, menuOf(414), ['Paella for One']);
  await openCheckout(page);
  await expect(page.getByRole('checkbox', { name: 'Contactless' })).not.toBeChecked();
});

test('a wallet that is offered first opens with the first tap', async ({ page }) => {
  await fillCart(page, menuOf(101));
  await openCheckout(page);
  await fillContact(page);
  await button(page, 'Pay with Google Pay').click();
  await expect(page.getByRole('dialog', { name: 'Google Pay' })).toContainText('26.40');
});
