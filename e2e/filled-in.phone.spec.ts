/*
 * Places cash orders with contact details that arrive with stray blanks, full stops, a country
 * code or a leading zero, and compares the posted order with the tidy values. The details come
 * from a sign-up, from the checkout's fields or from a signed-in member. postedOrders starts
 * before a page is opened, and its list is read only after the address shows an order number, when
 * the order has gone out.
 */
import { randomUUID } from 'node:crypto';
import { applyPayment, fillCart, openCheckout, placeOrderButton } from './checkout-steps';
import { isMemberOn, newPhone, openLogin } from './login-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { button, field, menuOf } from './steps';
import { postedOrders } from './wallet-steps';

const CLUB = `${menuOf(2020)}?brandId=20`;

test('a member orders with the name and address that they have signed up with', async ({ page }) => {
  // The random part gives each run an address of its own, so the sign-up doesn't meet an account
  // from an earlier one.
  const email = `ravi.webster+${randomUUID()}@mail.example`;
  const phone = newPhone();
  const posted = postedOrders(page);
  await openLogin(page, CLUB);
  // The trailing blank is intended: the order at the end must carry the address without it.
  await field(page, 'Email').fill(`${email} `);
  await button(page, 'Send me a code').click();
  await field(page, 'First name').fill('Ravi');
  // The blank and the full stop at the end have to go, while the slash stays, which gives "Ravi
  // s/o Kumar".
  await field(page, 'Last name').fill('s/o Kumar. ');
  await field(page, 'Mobile number').fill(phone);
  await button(page, 'Send me a code').click();
  // A whole message goes into the field, with an eight-digit number after the code. 123456 has to
  // be picked out of it, and the number counts as verified without a further tap.
  await field(page, 'Verification code').fill('Your code is 123456. Call 61234567 for help.');
  await expect(button(page, 'Verified')).toBeVisible();
  await button(page, 'Create account').click();
  await button(page, 'Accept').click();
  await isMemberOn(page, CLUB);

  await fillCart(page, CLUB);
  await openCheckout(page);
  await expect(page.locator('#checkout-name')).toHaveValue('Ravi s/o Kumar');
  // The callback checks that no error is in sight in the payment step. Hidden ones are filtered
  // out, because toHaveCount would count them too.
  await applyPayment(page, 'Cash', () =>
    expect(page.locator('app-payment-step mat-error').filter({ visible: true })).toHaveCount(0),
  );
  await placeOrderButton(page).click();
  await expect(page).toHaveURL(/\/order\/\d+/);
  expect(posted).toMatchObject([{ username: 'Ravi s/o Kumar', email, countryCode: '+65', phone }]);
});

test('a guest from abroad orders with what the phone fills in, and then for a friend from here', async ({
  page,
}) => {
  const posted = postedOrders(page);
  // Waiting for the order's address keeps the next cart from being started, and the list from
  // being read, before the order is through.
  const order = async () => {
    await applyPayment(page, 'Cash');
    await placeOrderButton(page).click();
    await expect(page).toHaveURL(/\/order\/\d+/);
  };
  const number = page.locator('#checkout-phone');
  const country = page.locator('app-contact-fields app-calling-code');
  await fillCart(page, menuOf(610));
  await openCheckout(page);
  await page.locator('#checkout-name').fill('Chan, Tai Man. ');
  // The code moves to the country and the blanks go, so "+852 9123 4567" leaves 91234567 in the
  // field.
  await number.fill('+852 9123 4567');
  await page.locator('#checkout-email').fill('tm.webb@mail.example');
  await expect(country).toContainText('+852');
  await expect(number).toHaveValue('91234567');
  await order();

  await fillCart(page, menuOf(610));
  await openCheckout(page);
  await expect(country).toContainText('+852');
  await number.click();
  // Typing over the selection replaces the number key by key, where fill would set it in one go.
  // The country still shows +852 at this point, yet the second order is expected with +65.
  await page.keyboard.press('ControlOrMeta+A');
  // It would be right in both countries.
  await page.keyboard.type('98765432');
  await order();
  expect(posted).toMatchObject([
    { username: 'Chan, Tai Man', countryCode: '+852', phone: '91234567', email: 'tm.webb@mail.example' },
    { countryCode: '+65', phone: '98765432' },
  ]);
});

test('a member picks another country for their number, and then types the one from there', async ({
  page,
}) => {
  const posted = postedOrders(page);
  const number = page.locator('#checkout-phone');
  const country = page.locator('app-contact-fields app-calling-code');
  await fillCart(page, signedIn(menuOf(610), ownMember()));
  await openCheckout(page);
  await expect(number).toHaveValue('81234567');
  await country.getByRole('button').click();
  await field(page, 'Search a country/region').fill('+60');
  await page.locator('app-country-phone-number .ui-row').filter({ hasText: 'Malaysia' }).click();
  await expect(country).toContainText('+60');
  // 81234567 stays in the field when the country changes, and is no valid number under +60.
  await expect(page.getByText('Please enter a valid mobile number')).toBeVisible();
  // Dash, blank and leading zero have to go: 012-345 6789 is posted as 123456789.
  await number.fill('012-345 6789');
  await applyPayment(page, 'Cash');
  await placeOrderButton(page).click();
  await expect(page).toHaveURL(/\/order\/\d+/);
  expect(posted).toMatchObject([{ countryCode: '+60', phone: '123456789' }]);
});
