import { randomUUID } from 'node:crypto';
import type { Page } from '@playwright/test';
import { passCart } from './checkout-steps';
import { openLogin } from './login-steps';
import { changeContext } from './member-steps';
import { checkAccessibility, emailOf, expect, ownMember, signedIn, test } from './shop';
import { button, dismiss, field } from './steps';

const HOME = '/crm/brand/10/home';
const ORDERING = '/app/ordering/brand/10';

const tab = (page: Page, name: string) => page.locator('app-tab-bar').getByRole('button', { name });
const card = (page: Page) => page.locator('app-member-card');

test('a guest signs in from the welcome page and finds points and balance', async ({ page }) => {
  await page.goto('/crm/brand/10/welcome');
  await expect(page.getByText('Join us and enjoy member benefits')).toBeVisible();
  await checkAccessibility(page);
  await button(page, 'Log in / Sign up').click();
  await page.getByLabel('Email', { exact: true }).fill(emailOf(ownMember()));
  await page.getByLabel('Password', { exact: true }).fill('Demo1234!');
  await expect(page.getByText('Email', { exact: true })).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(card(page)).toContainText(/480.*\$25.*Hello, Mei Lin Tan/);
  await expect(button(page, 'E-wallet $25')).toBeVisible();
  await expect(page).toHaveTitle(/^Member home · /);
  // What invites guests doesn't lie beneath it.
  await expect(page).toHaveURL(/\/crm\/brand\/10\/home(\?|$)/);

  await button(page, 'Member card').click();
  await expect(button(page, 'Top up')).toBeHidden();
  await button(page, 'Noodle week').scrollIntoViewIfNeeded();
  await expect(card(page)).toBeInViewport();
});

test('a new member, too, comes from the welcome page to points and balance; the code goes to the only contact of the form', async ({
  page,
}) => {
  await changeContext(page, ({ crm, form }) => {
    delete crm.verificationType;
    form.regFields = form.regFields.filter(({ name }: { name: string }) => /firstName|email/.test(name));
  });
  await openLogin(page, '/crm/brand/10/welcome');
  await button(page, 'Sign up').click();
  await field(page, 'First name').fill('Nora');
  await field(page, 'Email').fill(`${randomUUID()}@mail.example`);
  await button(page, 'Send me a code').click();
  await field(page, 'Verification code').fill('123456');
  for (const name of ['Password', 'Password again']) await field(page, name).fill('first1234');
  await button(page, 'Create account').click();
  await expect(card(page)).toContainText('Hello, Nora');
});

test('a member is not invited again, and finds the way back from the settings', async ({ page }) => {
  await page.goto(signedIn(HOME));
  await expect(card(page)).toBeVisible();
  await page.goto('/crm/brand/10/welcome');
  await expect(page).toHaveURL(/modal:crm\/brand\/10\/home/);
  await expect(card(page)).toContainText('480');
  await button(page, 'Menu').last().click();
  await button(page, 'Settings').click();
  await expect(page).toHaveURL(/modal:crm\/brand\/10\/settings/);
  await button(page, 'Back').last().click();
  await expect(card(page)).toContainText('480');
});

test('the pop-up shows once, and every tile leads on and back', async ({ page }) => {
  await page.goto(signedIn('/crm/brand/25/home'));
  await expect(page).toHaveURL(/directory\/popup/);
  await page.goBack();
  await expect(card(page)).toContainText('480 = ');
  await checkAccessibility(page);
  for (const [name, address] of [
    ['Order now', /directory\/brand\/25/],
    ['News', /25\/news/],
    ['Rewards', /25\/reward/],
    ['Stamps', /25\/stamp/],
    ['Queue', /directory\/queue/],
    ['My orders', /order\/brand\/25\/order-history/],
  ] as const) {
    await page.locator('app-home-tiles').getByRole('button', { name }).click();
    await expect(page).toHaveURL(address);
    await page.goBack();
    await expect(page).toHaveURL('/crm/brand/25/home');
  }
});

test('a failed refresh keeps the member, a refused one signs out and says so', async ({ page, problems }) => {
  problems.expect('/crm/member.json');
  await page.goto(signedIn(HOME, ownMember()));
  await expect(card(page)).toBeVisible();
  let status = 500;
  await page.route('**/crm/member.json*', (route) => route.fulfill({ status, json: {} }));
  await Promise.all([page.waitForResponse('**/crm/member.json*'), page.goto(HOME)]);
  await expect(card(page)).toContainText('480');

  status = 401;
  await page.reload();
  await dismiss(page, 'Your login has expired.');
  await expect(page.locator('.public-header')).toContainText('Log in / Sign up');
  await expect(card(page)).toBeHidden();
  await expect(button(page, 'Stamps')).toBeHidden();
});

test('a member with half a profile is led to its form', async ({ page }) => {
  await page.goto(signedIn(HOME, 'demo-limited'));
  await button(page, 'Complete Profile').click();
  await expect(page).toHaveURL(/\/fill/);
});

test("the app's tabs show the member's code, news and stores, and a mode starts ordering", async ({
  page,
}) => {
  await page.goto(signedIn(ORDERING));
  await expect(tab(page, 'Order')).toHaveAttribute('aria-current', 'page');
  await expect(page.getByText('How would you like your order?')).toBeVisible();
  await checkAccessibility(page);
  await tab(page, 'Membership').click();
  await expect(page.locator('app-qr-sheet').getByRole('img', { name: 'FK007001' })).toBeVisible();
  await button(page, 'Done').click();

  await tab(page, 'News').click();
  await page.getByRole('button', { name: 'New in Katong' }).click();
  await expect(page).toHaveURL(/directory\/ad/);
  await page.goBack();
  await tab(page, 'Stores').click();
  await expect(page.locator('app-store-card').first()).toBeVisible();

  await tab(page, 'Order').click();
  await page.locator('app-ordering-page').getByRole('button', { name: 'Dine-in' }).click();
  await expect(page).toHaveURL(/order\/store\/101\/mode\/dinein/);
  await page.locator('app-item-card', { hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
  await passCart(page);
  await expect(page.getByRole('dialog').getByRole('button', { pressed: true })).toHaveText(/Dine-in/);

  await page.goto(`${ORDERING}?back=true`);
  await expect(button(page, 'Takeaway')).toBeVisible();
  await expect(page.locator('app-tab-bar')).toBeHidden();
});

test('a brand reminds a guest to sign in until the guest declines', async ({ page }) => {
  await page.goto('/app/ordering/brand/25');
  await page.getByRole('button', { name: 'Continue as guest' }).click();
  await expect(page).toHaveURL('/app/ordering/brand/25');
  await button(page, 'Takeaway').click();
  await expect(page).toHaveURL(/directory\/brand\/25/);
});
