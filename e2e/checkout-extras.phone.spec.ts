import type { Page } from '@playwright/test';
import { enterCard, landedOrder } from './card-steps';
import {
  appliedCodes,
  applyCode,
  applyPayment,
  fillCart,
  fillContact,
  openCheckout,
  paymentStep,
  placeOrderButton,
} from './checkout-steps';
import { checkAccessibility, expect, ownMember, signedIn, test } from './shop';
import { button, menuOf } from './steps';

const codeField = (page: Page) => page.getByRole('textbox', { name: 'Promo Code' });

/** Nasi Lemak and Paella come to $26.40. */
async function checkOut(page: Page, menu: string, dishes?: string[]): Promise<void> {
  await fillCart(page, menu, dishes);
  const calculated = page.waitForResponse('**/calculate.json*');
  await openCheckout(page);
  await calculated;
}

/** What was posted, and the order that the backend made of it; its sum must be the one on the button. */
async function payCash(page: Page, sum: string, enter?: () => Promise<void>) {
  await applyPayment(page, 'Cash', enter);
  await expect(placeOrderButton(page)).toContainText(sum);
  const posted = page.waitForResponse((response) => /menu\/order\.json/.test(response.url()));
  await placeOrderButton(page).click();
  const response = await posted;
  const { data: order } = (await response.json()) as { data: { chargeAmount: number } };
  expect(order.chargeAmount).toBe(Number(sum));
  return { body: response.request().postDataJSON() as object, order };
}

async function orderCard(page: Page) {
  await landedOrder(page);
  return page.locator('app-order-card');
}

test('a code applies once; a wrong one, a failed one and a failed request each say so', async ({
  page,
  problems,
}) => {
  problems.expect('coupon/validity.json');
  await checkOut(page, menuOf(610));
  const input = page.locator('app-promo-code-input');

  await page.route('**/validity.json*', (route) => route.fulfill({ status: 500, body: 'Not now' }), {
    times: 1,
  });
  await applyCode(page, 'WELCOME10 ');
  await button(page, 'Cancel').click();
  await expect(codeField(page)).toHaveValue('WELCOME10');

  let asked = 0;
  page.on('request', (request) => (asked += Number(request.url().includes('validity'))));
  await input.getByRole('button', { name: 'Apply' }).dblclick();
  await expect(appliedCodes(page)).toHaveText(['WELCOME10']);
  await expect(placeOrderButton(page)).toContainText('23.76');
  await expect(codeField(page)).toHaveValue('');

  await applyCode(page, ' welcome10 ');
  await expect(page.getByText('You have already applied the promo code')).toBeVisible();
  expect(asked).toBe(1);

  await applyCode(page, 'FROM100');
  await expect(input).toContainText('Invalid promo code (For orders of $100 or more)');
  await expect(codeField(page)).toHaveValue('FROM100');
  await codeField(page).press('N');
  await expect(input).not.toContainText('Invalid promo code');
  await applyCode(page, 'NOPE');
  await expect(input).toContainText('Invalid promo code');
  await expect(codeField(page)).toHaveValue('NOPE');
  await expect(appliedCodes(page)).toHaveText(['WELCOME10']);
  await expect(placeOrderButton(page)).toContainText('23.76');
});

test('a guest can order without a code that nobody can check', async ({ page, problems }) => {
  problems.expect('coupon/validity.json');
  await page.route('**/validity.json*', (route) => route.fulfill({ status: 503 }));
  await checkOut(page, menuOf(610));
  await fillContact(page);
  await applyPayment(page, 'Cash');
  await codeField(page).fill('WELCOME10');
  await placeOrderButton(page).click();
  await expect(page.getByText("Your promo code can't be checked right now.")).toBeVisible();
  await button(page, 'Remove').click();
  await expect(codeField(page)).toHaveValue('');
  await placeOrderButton(page).click();
  await landedOrder(page);
});

test('a code of an earlier visit stays when another comes and goes with its item', async ({ page }) => {
  await checkOut(page, menuOf(610));
  await applyCode(page, 'MINUS2');
  await expect(appliedCodes(page)).toHaveText(['MINUS2']);
  await page.goBack();
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await openCheckout(page);

  await applyCode(page, 'TEA');
  await expect(page.locator('app-benefits-unlock-item-card')).toContainText('1x Jasmine Tea');
  await expect(appliedCodes(page)).toHaveText(['MINUS2', 'TEA']);
  await checkAccessibility(page, 'app-discount-area');
  await button(page, 'Remove TEA').click();
  await expect(appliedCodes(page)).toHaveText(['MINUS2']);

  await fillContact(page);
  const { body } = await payCash(page, '24.40');
  expect(body).toMatchObject({ promoCodes: ['MINUS2'], orderitems: [{}, {}] });
});

test('points are confirmed again when the order takes fewer, and pay their part', async ({ page }) => {
  await checkOut(page, signedIn(menuOf(610), ownMember()), ['Nasi Lemak', 'Nasi Lemak']);
  const points = page.locator('app-pay-with-point');
  await points.getByRole('button', { name: /Balance: 480/ }).click();
  await placeOrderButton(page).click();
  await expect(points).toContainText('Please confirm your points first');
  await points.getByRole('button', { name: 'Confirm' }).click();
  await expect(points).toContainText(/You are redeeming\s*\$ 4\.80/);
  await expect(points.getByRole('button', { name: /Balance/ })).toBeFocused();

  const cart = page.locator('app-checkout-cart-items');
  await cart.getByRole('button', { name: /^Edit/i }).click();
  await cart.getByRole('button', { name: 'One fewer' }).click();
  await page
    .getByRole('button', { name: /^Confirm Cart/i })
    .first()
    .click();
  await expect(points).toContainText('The maximum point you can redeem has changed');
  await applyPayment(page, 'Cash');
  await placeOrderButton(page).click();
  await expect(points.getByRole('button', { name: 'Confirm' })).toBeInViewport();
  await checkAccessibility(page, 'app-pay-with-point');

  await points.getByRole('button', { name: 'One fewer' }).click();
  await points.getByRole('button', { name: 'Confirm' }).click();
  await expect(points).toContainText('Balance: 50');
  const { order } = await payCash(page, '4.60');
  expect(order).toMatchObject({ usedPoints: 430, grandTotal: 8.9 });
  await expect(await orderCard(page)).toContainText(/430.*4\.30/);
});

test('points go on paying their part when a voucher is declined that would have left them over', async ({
  page,
}) => {
  await checkOut(page, signedIn(menuOf(610), ownMember()));
  const points = page.locator('app-pay-with-point');
  await points.getByRole('button', { name: /Balance: 480/ }).click();
  await points.getByRole('button', { name: 'Confirm' }).click();
  await expect(placeOrderButton(page)).toContainText('21.60');
  await applyCode(page, 'BIG50');
  await page
    .getByRole('dialog')
    .filter({ hasText: 'No reimbursement will apply' })
    .getByRole('button', { name: 'Cancel' })
    .click();
  const { order } = await payCash(page, '21.60');
  expect(order).toMatchObject({ usedPoints: 480 });
});

test('after a failed calculation, removed points are not spent and the next tap that orders tries a code again', async ({
  page,
  problems,
}) => {
  problems.expect('calculate.json');
  await checkOut(page, signedIn(menuOf(610), ownMember()));
  const withoutLine = async (change: () => Promise<void>, answer: string) => {
    await page.route('**/calculate.json*', (route) => route.abort(), { times: 1 });
    await change();
    await button(page, answer).click();
  };
  const points = page.locator('app-pay-with-point');
  await points.getByRole('button', { name: /Balance/ }).click();
  await withoutLine(() => points.getByRole('button', { name: 'Confirm' }).click(), 'OK');
  await points.getByRole('button', { name: /remove|delete/i }).click();
  const calculated = page.waitForResponse('**/calculate.json*');
  await page.getByRole('dialog').getByRole('button', { name: 'Remove' }).click();
  await calculated;

  await codeField(page).fill('WELCOME10');
  await withoutLine(() => codeField(page).press('Enter'), 'Cancel');
  await expect(codeField(page)).toHaveValue('WELCOME10');
  await placeOrderButton(page).click();
  await expect(appliedCodes(page)).toHaveText(['WELCOME10']);
  await payCash(page, '23.76');
});

test('the kerb asks before cash is given up, and the order names the car', async ({ page }) => {
  await checkOut(page, menuOf(600));
  const open = () => page.getByRole('button', { name: /Pickup Method/i }).click();
  const dialog = page.locator('app-pickup-method-dialog');
  const choose = (name: string) => dialog.getByRole('button', { name }).click({ delay: 320 });
  const dismissNotice = () => page.getByRole('alertdialog').getByRole('button').click();
  await open();
  await choose('In Store');
  await dismissNotice();
  await applyPayment(page, 'Cash');

  await open();
  await choose('Curbside');
  await choose('Stay');
  await expect(dialog.getByRole('button', { pressed: true })).toHaveText('In Store');
  await choose('Curbside');
  await choose('Change');
  await dialog.getByLabel('Vehicle Model').fill('Van');
  await page.goBack();
  await expect(page.locator('app-mode-card')).toContainText('In Store');

  await open();
  await choose('Curbside');
  await choose('Change');
  await dialog.getByLabel('Vehicle Model').fill('Hatchback');
  await dialog.getByLabel('License Plate').fill('SGX 1234 A');
  await expect(dialog.getByRole('button', { name: 'Confirm' })).toBeDisabled();
  await checkAccessibility(page, 'app-pickup-method-dialog');
  await dialog.getByLabel('Vehicle Color').fill('Blue');
  await dialog.getByLabel('Vehicle Color').press('Enter');
  await dismissNotice();

  await fillContact(page);
  await applyPayment(page, 'Credit card', () => enterCard(page));
  const posted = page.waitForRequest(/menu\/order\.json/);
  await placeOrderButton(page).click();
  expect((await posted).postDataJSON()).toMatchObject({
    pickupMethod: 'curbside',
    pickupInfo: { vehicle: 'Hatchback', plate: 'SGX 1234 A', vehicleColor: 'Blue' },
  });
  await expect(await orderCard(page)).toContainText('SGX 1234 A');
});

test('a wrong carrier locks the button, also after a calculation; a right one is posted', async ({
  page,
}) => {
  await checkOut(page, menuOf(612));
  await fillContact(page);
  await applyPayment(page, 'Cash');
  await page.getByRole('radio', { name: 'Mobile carrier' }).check();
  await page.getByLabel('Carrier number').fill('/ab1234');
  await applyCode(page, 'WELCOME10');
  await expect(placeOrderButton(page)).toContainText('23.76');
  await expect(page.getByText('carrier format is invalid')).toBeVisible();
  await expect(placeOrderButton(page)).toHaveClass(/ui-btn-muted/);
  await checkAccessibility(page, 'app-tw-special-receipt');

  await page.getByLabel('Carrier number').fill('/ab12345 ');
  const { order } = await payCash(page, '23.76');
  expect(order).toMatchObject({ receiptOption: { type: 'carrier', value: '/AB12345' } });
  await expect(await orderCard(page)).toContainText('/AB12345');
});

test('the wait for a payment ends when it is paid, or with a way out when the line is down', async ({
  page,
  request,
  problems,
}) => {
  problems.expect('/api/demo/verify/');
  const copy = await request.post('/api/demo/orders.json', { data: { like: 6016 } });
  const { id } = ((await copy.json()) as { data: { id: number } }).data;
  await page.clock.install();
  await fillCart(page, menuOf(414));
  const dialog = page.locator('app-payment-manual-verification-dialog');
  const verify = async () => {
    await page.evaluate((address) => {
      const modal = '(modal:order/dialog/payment-manual-verification)';
      history.pushState(null, '', `${location.pathname}${modal}?alipayVerifyUrl=${address}`);
      dispatchEvent(new PopStateEvent('popstate'));
    }, `/api/demo/verify/${id}.json`);
    await expect(dialog).toBeVisible();
    await page.clock.runFor(5000);
    await button(page, 'Yes, continue').click();
  };

  await page.route('**/api/demo/verify/**', (route) => route.abort(), { times: 1 });
  await verify();
  await button(page, 'Back to the menu').click();
  await expect(dialog).toBeHidden();

  await verify();
  await expect(dialog).toContainText(/Last checked: \d\d:\d\d:\d\d/);
  await request.post(`/api/demo/orders/${id}.json`, { data: { status: 'paid' } });
  await page.clock.runFor(5000);
  await expect(dialog).toBeHidden();
});

test('a guest who takes no cutlery joins the green points with the order', async ({ page }) => {
  await checkOut(page, menuOf(610));
  const shortcut = button(page, /^View Price Details$/i);
  await shortcut.click();
  await expect(placeOrderButton(page)).toBeInViewport();
  await expect(shortcut).toBeHidden();

  await page.locator('app-sylvo-member').getByRole('checkbox', { name: 'No Cutlery' }).check();
  const details = page.locator('app-sylvo-details-page');
  await expect(details.getByRole('checkbox', { name: 'Join Sylvo Points' })).toBeChecked();
  await details.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Thank you for joining the Sylvo Points program')).toBeVisible();
  await fillContact(page);
  const { body } = await payCash(page, '26.40', async () => {
    const country = paymentStep(page).locator('app-calling-code');
    await country.getByRole('button').click();
    const picker = page.locator('app-country-phone-number');
    await picker.getByRole('searchbox').fill('852');
    await expect(picker.locator('.ui-row')).toHaveText([/Hong Kong/]);
    await picker.locator('.ui-row').click();
    await expect(country).toContainText('+852');
    await paymentStep(page).getByLabel('Mobile Number').fill('9123 4567');
  });
  expect(body).toMatchObject({ programs: ['sylvo'], cutlery: false, countryCode: '+852', phone: '91234567' });
});
