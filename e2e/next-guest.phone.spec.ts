import type { Page } from '@playwright/test';
import { openCheckout, payCash, placeOrderButton } from './checkout-steps';
import { endSession, logIn } from './login-steps';
import { emailOf, expect, ownMember, signedIn, test } from './shop';
import { bag, button, goWithin, menuOf, modal } from './steps';

async function enterSeniorCard(page: Page): Promise<void> {
  await openCheckout(page);
  await button(page, 'Senior Citizen / PWD').click();
  const dialog = page.locator('app-ph-discount-dialog');
  await dialog.getByRole('combobox', { name: 'Please select role' }).click();
  await page.getByRole('option', { name: 'Senior Citizen (SC)' }).click();
  await dialog.getByRole('textbox').first().fill('Lola Cruz');
  await dialog.getByRole('textbox').last().fill('SC-1');
  await button(page, 'Confirm').click();
  await expect(placeOrderButton(page)).toContainText('8.84');
  await page.goBack();
}

async function takeReward(page: Page): Promise<void> {
  // This store opens a dialog for every dish.
  await modal(page).locator('app-quantity-footer .ui-btn-primary').click({ delay: 320 });
  await expect(modal(page)).toBeHidden();
  await openCheckout(page);
  await payCash(page);
  await modal(page).getByRole('button', { name: 'Roof terrace' }).click({ delay: 320 });
  await placeOrderButton(page).click({ delay: 320 });
  await button(page, 'Use Now').click();
  await modal(page).getByText('$3 birthday treat').click();
  await button(page, 'Confirm').click();
  await expect(placeOrderButton(page)).toContainText('5.90');
  await page.goBack();
}

async function linkLoyaltyId(page: Page): Promise<void> {
  await page.locator('.bag-btn').click();
  await button(page, 'Link zeppa ID').click();
  const field = page.getByLabel('Enter your zeppa ID');
  await field.fill('912340000012345');
  await field.press('Enter');
  await expect(page.getByText('ID: 912340000012345')).toBeVisible();
  await page.goBack();
}

async function addGift(page: Page): Promise<void> {
  const field = (name: RegExp) => modal(page).getByRole('textbox', { name });
  await page.locator('app-item-card').filter({ hasText: '$50 Gift Voucher' }).click();
  await field(/Sender Name/).fill('Mei Lin');
  await button(page, 'Happy Birthday').click();
  await field(/Email Address/).fill('ann@mail.example');
  await field(/Message/).fill('Enjoy!');
  await button(page, 'ADD TO MY CART $ 50.00').click({ delay: 320 });
  await expect(bag(page)).toContainText('1');
}

const kept = (page: Page) => page.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }));

test('a gift goes with the member who gives it, wherever it waits, and the dishes stay', async ({
  page,
  context,
}) => {
  const member = ownMember();
  const checkout = await context.newPage();
  for (const tab of [page, checkout]) {
    await tab.goto(signedIn(menuOf(338, 'web'), member));
    await addGift(tab);
  }
  await openCheckout(checkout);
  await goWithin(page, menuOf(414));
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
  await expect(bag(page)).toContainText('1');

  await button(page, 'My account').click();
  await page.getByText('Log out').click();
  await expect(button(page, 'My account')).toHaveCount(0);
  await expect(checkout).toHaveURL(menuOf(338, 'web'));
  for (const tab of [page, checkout]) expect(await kept(tab)).not.toMatch(/ann@mail|Enjoy!/);
  await goWithin(page, menuOf(338, 'web'));
  await expect(page.getByText(/gifts .* have been removed/)).toBeVisible();
  await expect(bag(page)).toBeHidden();
  await goWithin(page, menuOf(414));
  await expect(bag(page)).toContainText('1');
});

test("a gift stays in its member's cart when another member leaves the device", async ({ page, context }) => {
  await page.goto(signedIn(menuOf(414), ownMember()));
  await expect(button(page, 'My account')).toBeVisible();
  const other = await context.newPage();
  await other.goto(signedIn(menuOf(338, 'web'), ownMember()));
  await addGift(other);
  await button(page, 'My account').click();
  await page.getByText('Log out').click();
  await expect(button(page, 'My account')).toHaveCount(0);
  await other.reload();
  await expect(bag(other)).toContainText('1');
});

test("the membership page of a brand's app leads to the login, and shows the details of whoever uses it", async ({
  page,
  problems,
}) => {
  problems.expect('401');
  problems.allow('The guest is told');
  const [first, second] = [ownMember(), ownMember()];
  const details = page.locator('.member-details');
  await page.goto(signedIn('/app/membership/brand/60', first));
  await expect(details).toContainText(emailOf(first));
  await endSession(page, first);
  await page.reload();
  await button(page, 'OK').press('Enter');
  await expect(details).toHaveCount(0);
  await logIn(page, emailOf(second));
  await expect(details).toContainText(emailOf(second));
  await expect(details).not.toContainText(emailOf(first));
});

async function openGiftWithoutLogin(page: Page, member: string): Promise<void> {
  await page.goto(signedIn(menuOf(338, 'web'), member));
  await addGift(page);
  await endSession(page, member);
  await openCheckout(page);
  await button(page, 'Go to login').click();
}

test('a gift waits for its member whose login has ended at the checkout', async ({ page, problems }) => {
  problems.expect('401');
  const member = ownMember();
  await openGiftWithoutLogin(page, member);
  await logIn(page, emailOf(member));
  await expect(modal(page)).toBeHidden();
  await expect(placeOrderButton(page)).toContainText('50.00');
  expect(await kept(page)).toMatch(/ann@mail.*Enjoy!/);
});

test('a gift goes when another member logs in at the checkout, which has nothing else and closes', async ({
  page,
  problems,
}) => {
  problems.expect('401');
  await openGiftWithoutLogin(page, ownMember());
  await logIn(page, emailOf(ownMember()));
  await expect(page).toHaveURL(menuOf(338, 'web'));
  await expect(page.getByText(/gifts .* have been removed/)).toBeVisible();
  await expect(page.locator('.bag-count')).toBeHidden();
  expect(await kept(page)).not.toMatch(/ann@mail|Enjoy!/);
});

/** What a member adds to the order. */
const additions: [what: string, menu: string, add: (page: Page) => Promise<void>][] = [
  ['senior card', `${menuOf(720)}?brandId=73`, enterSeniorCard],
  ['reward', menuOf(712), takeReward],
  ['loyalty id', menuOf(400), linkLoyaltyId],
];

for (const [what, menu, add] of additions)
  test(`a member's ${what} stays out of the next guest's order, and the dishes are still there`, async ({
    page,
  }) => {
    await page.goto(signedIn(menu, ownMember()));
    await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
    await add(page);
    await button(page, 'My account').click();
    await page.getByText('Log out').click();
    await expect(button(page, 'My account')).toHaveCount(0);

    await goWithin(page, menu);
    await expect(bag(page)).toContainText('1');
    const calculated = page.waitForRequest('**/menu/calculate.json*');
    await openCheckout(page);
    const { identifications = [], offers = [], memberCode, orderitems } = (await calculated).postDataJSON();
    expect([identifications, offers, memberCode]).toEqual([[], [], undefined]);
    expect(orderitems).toHaveLength(1);
    await expect(placeOrderButton(page)).toContainText('8.90');
  });
