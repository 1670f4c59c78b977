import type { Page } from '@playwright/test';
import { enterCard, landedOrder, ledgerOf } from './card-steps';
import {
  applyPayment,
  fillCart,
  fillContact,
  openCheckout,
  paymentStep,
  placeOrderButton,
} from './checkout-steps';
import { endSession, logIn, newPhone } from './login-steps';
import { emailOf, expect, ownMember, signedIn, test } from './shop';
import { button, dismiss } from './steps';
import { turnAway } from './time-steps';
import { loseAnswer, postedOrders } from './wallet-steps';

const MENU = '/order/store/512/mode/takeaway';

const field = (page: Page, name: string | RegExp) => paymentStep(page).getByLabel(name, { exact: true });

const applySavedCard = (page: Page) =>
  applyPayment(page, 'Credit card', () => paymentStep(page).getByText('**** 4242').click());

/** Who has placed the order on whose page the guest has landed. */
async function buyer(page: Page, posted: Promise<{ json(): Promise<{ data: { member?: object } }> }>) {
  const { member } = (await (await posted).json()).data;
  expect(await ledgerOf(page, await landedOrder(page))).toMatchObject([{ status: 'paid' }]);
  return member;
}

for (const isAnswerLost of [false, true])
  test(`a new phone number becomes a member with the order${isAnswerLost ? ', also when the first answer is lost' : ''}`, async ({
    page,
    problems,
  }) => {
    if (isAnswerLost) problems.expect('menu/member.json');
    const phone = newPhone();
    await fillCart(page, MENU);
    await openCheckout(page);
    await fillContact(page);
    await applyPayment(page, 'Credit card', async () => {
      await enterCard(page);
      for (const name of [/^Email \*/, /^Confirm email/])
        await field(page, name).fill(`${phone}@example.com`);
      await field(page, 'Mobile number').fill(phone);
      await field(page, 'Mobile number').blur();
      for (const name of ['Create a password', 'Repeat the password'])
        await field(page, name).fill('Secret123!');
    });
    if (isAnswerLost) await loseAnswer(page, /menu\/member\.json/);
    const registered = page.waitForResponse(
      (response) => !!response.request().postData()?.includes('Secret123'),
    );
    const posted = page.waitForResponse('**/menu/order.json*');
    await placeOrderButton(page).click();
    const member = await buyer(page, posted);
    expect(member).toMatchObject({ id: (await (await registered).json()).data.id });
  });

/** The account of the phone number on the checkout. */
async function enterAccount(page: Page, password: string): Promise<void> {
  await enterCard(page);
  await field(page, /^Confirm email/).fill('maya@example.com');
  await field(page, 'Password').fill(password);
}

test('a known phone number signs in after one wrong password, and the card stays', async ({
  page,
  problems,
}) => {
  problems.expect('login.json');
  await fillCart(page, MENU);
  await openCheckout(page);
  await fillContact(page);
  await applyPayment(page, 'Credit card', () => enterAccount(page, 'Wrong1234!'));
  await placeOrderButton(page).click();
  await page.getByRole('alertdialog').getByRole('button').click();

  await applyPayment(page, 'Credit card', () => field(page, 'Password').fill('Demo1234!'));
  const posted = page.waitForResponse('**/menu/order.json*');
  await placeOrderButton(page).click();
  expect(await buyer(page, posted)).toMatchObject({ name: 'Mei Lin Tan' });
});

test('member prices that come with the sign-in are shown before they are charged', async ({ page }) => {
  await fillCart(page, MENU, ['Charcoal Beef Gyudon']);
  await openCheckout(page);
  await fillContact(page);
  await applyPayment(page, 'Credit card', () => enterAccount(page, 'Demo1234!'));
  await expect(placeOrderButton(page)).toContainText('15.50');
  await placeOrderButton(page).click();
  await expect(page.getByRole('alertdialog')).toContainText('your total has changed');
  await page.getByRole('alertdialog').getByRole('button').click();
  await expect(placeOrderButton(page)).toContainText('13.90');
  await placeOrderButton(page).click();
  expect(await ledgerOf(page, await landedOrder(page))).toMatchObject([{ amount: 13.9, status: 'paid' }]);
});

test('the e-wallet pays one order, and offers a top-up for a dearer one', async ({ page }) => {
  const menu = signedIn(MENU, ownMember());
  await fillCart(page, menu, ['Paella for One']);
  await openCheckout(page);
  await applyPayment(page, /^E-wallet/);
  await placeOrderButton(page).click();
  await page.getByRole('button', { name: 'Pay', exact: true }).click();
  expect(await ledgerOf(page, await landedOrder(page))).toMatchObject([
    { gateway: 'ewallet', status: 'paid' },
  ]);
  await page.goto('/crm/brand/10/ewallet/details');
  await expect(page.locator('app-ewallet-detail-page')).toContainText('SGD $ 7.5');

  await fillCart(page, menu);
  await openCheckout(page);
  await applyPayment(page, /^E-wallet/);
  await placeOrderButton(page).click();
  await expect(page.getByRole('button', { name: 'Top up now' })).toBeVisible();
  await expect(page).toHaveURL(/checkout/);
});

for (const [way, choose, pay] of [
  [
    'the e-wallet',
    (page: Page) => applyPayment(page, /^E-wallet/),
    (page: Page) => button(page, 'Pay').click(),
  ],
  ['a saved card', applySavedCard, () => Promise.resolve()],
] as const)
  test(`a session that ends before ${way} pays leads to the login, and the order is paid once`, async ({
    page,
    problems,
  }) => {
    problems.expect('/api/v1/');
    const member = ownMember();
    await fillCart(page, signedIn('/order/store/414/mode/takeaway', member), ['Nasi Lemak']);
    await openCheckout(page);
    await choose(page);
    await endSession(page, member);
    await placeOrderButton(page).click();
    await pay(page);
    await expect(page.getByText('Your session has expired')).toBeVisible();
    await expect(page.locator('mat-dialog-container, dialog')).toHaveCount(1);
    await button(page, 'Go to login').click();
    await expect(page.locator('mat-dialog-container, dialog')).toHaveCount(0);
    await logIn(page, emailOf(member));

    await choose(page);
    await placeOrderButton(page).click();
    await pay(page);
    const ledger = await ledgerOf(page, await landedOrder(page));
    expect(ledger.filter(({ status }) => status === 'paid')).toMatchObject([{ amount: 8.9 }]);
  });

test('nothing is posted for a member who logs out in another tab while the e-wallet asks', async ({
  page,
  context,
}) => {
  const menu = '/order/store/414/mode/takeaway';
  const posts = postedOrders(page);
  await fillCart(page, signedIn(menu, ownMember()), ['Nasi Lemak']);
  await openCheckout(page);
  await applyPayment(page, /^E-wallet/);
  await placeOrderButton(page).click();
  await expect(button(page, 'Pay')).toBeVisible();

  const other = await context.newPage();
  await other.goto(menu);
  await button(other, 'My account').click();
  await other.getByText('Log out').click();
  await expect(button(other, 'My account')).toHaveCount(0);
  // Guests have prices of their own. While they are asked for, the busy sign takes the tap on "OK".
  const calculated = page.waitForResponse(/calculate\.json/);
  await button(page, 'Pay').click();
  await calculated;
  await dismiss(page, 'Your login has expired.');
  expect(posts).toEqual([]);
});

test('a cart that is ordered in another tab goes, also after an e-wallet without enough in it', async ({
  page,
  context,
}) => {
  const menu = '/order/store/407/mode/takeaway';
  await fillCart(page, signedIn(menu, ownMember()), ['Paella for One', 'Paella for One']);
  await openCheckout(page);
  await applyPayment(page, /E-wallet/);
  await page.waitForTimeout(1300);
  await placeOrderButton(page).click();
  await expect(page.getByRole('dialog')).toContainText('Not enough balance');
  await page.waitForTimeout(800);
  await button(page, 'Back').last().click();
  await turnAway(page, true);

  const tab = await context.newPage();
  await tab.goto(menu);
  await expect(tab.locator('.bag-count')).toHaveText('2');
  await openCheckout(tab);
  await applyPayment(tab, 'Cash');
  await tab.waitForTimeout(1300);
  await placeOrderButton(tab).click();
  await landedOrder(tab);
  await turnAway(page, false);
  await page.locator('#section-payment').click();
  await expect(page).toHaveURL(/mode\/takeaway/);
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(page.locator('.bag-count')).toBeHidden();
});
