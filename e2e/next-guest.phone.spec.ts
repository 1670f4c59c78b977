import type { Page } from '@playwright/test';
import { applyPayment, fillContact, openCheckout, placeOrderButton } from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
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
  await fillContact(page);
  await applyPayment(page, 'Cash');
  await placeOrderButton(page).click();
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
