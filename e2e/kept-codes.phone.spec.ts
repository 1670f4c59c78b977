/*
 * Checks what a started order keeps through reloads, steps back, a cancelled payment and changes
 * of store: promo codes, coupons, tips, remarks and the cart itself. The usual course is to fill a
 * cart, change something in the checkout, leave, and come back through `returnToCheckout`, which
 * compares the sum. Sums serve as proof that a code really counts, so they are tied to the dishes
 * and prices of the stores used. `readStores` looks into the browser's storage where the screen
 * alone cannot tell.
 */
import type { Page } from '@playwright/test';
import {
  appliedCodes,
  applyCode,
  applyPayment,
  fillCart,
  fillContact,
  openCheckout,
  placeOrderButton,
} from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { bag, button, changeToDelivery, goWithin, menuOf, savedAddress } from './steps';

/** From the menu to which a reload has led. */
async function returnToCheckout(page: Page, sum: string): Promise<void> {
  // A reload of the checkout ends at the menu, so this waits for that address and for the two
  // dishes before it opens the checkout again. An empty `sum` matches any text and so leaves the
  // amount unchecked.
  await expect(page).toHaveURL(/\/mode\/takeaway$/);
  await expect(bag(page)).toContainText('2');
  await openCheckout(page);
  await expect(placeOrderButton(page)).toContainText(sum);
}

const remark = (page: Page) => page.getByLabel('Additional Details');

/**
 * Copies both storages into plain objects and returns them as one string, so a test can search it
 * without knowing the keys.
 */
const readStores = (page: Page) =>
  page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));

test('a promo code and a remark outlive reloads and a payment cancelled at the bank, and end with their store', async ({
  page,
}) => {
  await fillCart(page, menuOf(510));
  await openCheckout(page);
  await applyCode(page, 'WELCOME10');
  await expect(appliedCodes(page)).toHaveText(['WELCOME10']);
  // With service and tips.
  const sum = '29.43';
  await expect(placeOrderButton(page)).toContainText(sum);
  await remark(page).fill('No peanuts');
  await page.reload();
  await returnToCheckout(page, sum);

  await fillContact(page);
  await applyPayment(page, 'Credit card (C2P)');
  await placeOrderButton(page).click();
  // Cancelling at the bank ends at the menu just as a reload does, so the same helper leads back.
  await button(page, 'Cancel').click();
  await button(page, 'OK').click();
  await returnToCheckout(page, sum);
  await expect(appliedCodes(page)).toHaveText(['WELCOME10']);
  await expect(remark(page)).toHaveValue('No peanuts');

  // Another store starts without the remark and without the code: 26.40 is the full sum, where ten
  // per cent off would make 23.76.
  await fillCart(page, menuOf(414));
  await openCheckout(page);
  await expect(remark(page)).toBeEmpty();
  await expect(placeOrderButton(page)).toContainText('26.40');
});

test('"No tip" and the last word of a remark come back with the cart', async ({ page }) => {
  await fillCart(page, menuOf(510));
  await openCheckout(page);
  const noTip = button(page, 'No tip').first();
  // Shows that "No tip" is not chosen at first, so the pressed state after the reload can only
  // come from the tap.
  await expect(noTip).toHaveAttribute('aria-pressed', 'false');
  await noTip.click();
  await expect(placeOrderButton(page)).toContainText('29.48');
  await remark(page).fill('ピーナッツ');
  // The keyboard hands a composed word over only when it ends.
  await remark(page).evaluate((field: HTMLTextAreaElement) => {
    field.dispatchEvent(new CompositionEvent('compositionstart', { bubbles: true }));
    field.value += 'なし';
    field.dispatchEvent(new InputEvent('input', { bubbles: true }));
    field.dispatchEvent(new CompositionEvent('compositionend', { bubbles: true }));
  });
  // The reload follows the end of the word directly, with no tap elsewhere, so the remark cannot
  // rely on the field losing focus.
  await page.reload();
  await returnToCheckout(page, '29.48');
  await expect(noTip).toHaveAttribute('aria-pressed', 'true');
  await expect(remark(page)).toHaveValue('ピーナッツなし');
});

test('a voucher of which some would be lost is only used by whoever agrees, and takes no code away before', async ({
  page,
}) => {
  const question = page.getByRole('dialog').filter({ hasText: 'No reimbursement will apply' });
  await fillCart(page, menuOf(414));
  await openCheckout(page);
  await applyCode(page, 'WELCOME10');
  // Ten per cent off 26.40 leaves 23.76. This sum stands for the first code in the steps below.
  await expect(placeOrderButton(page)).toContainText('23.76');
  await applyCode(page, 'BIG50');
  await expect(question).toBeVisible();
  // Reloading while the question is open counts as no answer, so the first code must still apply.
  await page.reload();
  await returnToCheckout(page, '23.76');
  await applyCode(page, 'BIG50');
  await expect(question).toBeVisible();
  // A step back declines the question, and the first code must survive that too.
  await page.goBack();
  await expect(placeOrderButton(page)).toContainText('23.76');
  await applyCode(page, 'BIG50');
  await question.getByRole('button', { name: 'Continue' }).click();
  await expect(appliedCodes(page)).toHaveText(['BIG50']);
  await expect(placeOrderButton(page)).not.toContainText('23.76');
  await page.reload();
  // The sum is left open here; the code in the next line is what matters.
  await returnToCheckout(page, '');
  await expect(appliedCodes(page)).toHaveText(['BIG50']);
});

test('a removed code stays away when the guest goes back before the new sum has come', async ({ page }) => {
  await fillCart(page, menuOf(610));
  await openCheckout(page);
  await applyCode(page, 'MINUS2');
  await expect(placeOrderButton(page)).toContainText('24.40');
  // Resolves at the first calculation that no longer names MINUS2, and leaves that request without
  // an answer. Calculations that still name the code go through.
  const held = new Promise<void>(
    (hold) =>
      void page.route('**/calculate.json*', (route) =>
        route.request().postData()?.includes('MINUS2') ? route.continue() : hold(),
      ),
  );
  await button(page, 'Remove MINUS2').click();
  // The guest may leave only once the request for the new sum is out, since that is the moment
  // under test.
  await held;
  await page.unroute('**/calculate.json*');
  await page.goBack();
  // Without the code the sum is 2.00 higher than 24.40.
  await returnToCheckout(page, '26.40');
});

test("a link's code goes along to another menu that a link opens, and back", async ({ page }) => {
  await fillCart(page, `${menuOf(414)}?addDiscountCode=WELCOME10`);
  await expect(bag(page)).toContainText('2');
  await fillCart(page, menuOf(510), ['Nasi Lemak']);
  await openCheckout(page);
  await expect(appliedCodes(page)).toHaveText(['WELCOME10']);
  // Back at the first menu, its two dishes are still in the cart, and the code takes ten per cent
  // off 26.40 again.
  await page.goto(menuOf(414));
  await returnToCheckout(page, '23.76');
});

test("a link's code that no longer counts is told of, and one that was only typed is taken before the order", async ({
  page,
}) => {
  await fillCart(page, `${menuOf(414)}?addDiscountCode=NOPE`, ['Nasi Lemak']);
  // The code has to be stored before the checkout opens, so the test waits for it there.
  await expect.poll(() => readStores(page)).toContain('NOPE');
  await openCheckout(page);
  await expect(page.getByText('Invalid promo code')).toBeVisible();
  await fillContact(page);
  await applyPayment(page, 'Cash');
  await expect(placeOrderButton(page)).toContainText('8.90');
  // Typed but not applied. The first tap on the order button therefore takes the code in and shows
  // the new sum, 8.90 less ten per cent, which is 8.01.
  await page.getByLabel('Promo Code').fill('WELCOME10');
  await placeOrderButton(page).click();
  await expect(placeOrderButton(page)).toContainText('8.01');
  // Waits only from after the first tap, and before the second, which is the one that must send
  // the order.
  const posted = page.waitForRequest(/menu\/order\.json/);
  // Sooner, the tap would count as the second half of a double one.
  await page.waitForTimeout(800);
  await placeOrderButton(page).click();
  expect((await posted).postDataJSON()).toMatchObject({ promoCode: 'WELCOME10', grandTotal: 8.01 });
});

/** On the page of the member's coupons. */
async function takeFiveOff(page: Page): Promise<void> {
  const coupon = page
    .getByRole('region', { name: 'Available' })
    .locator('app-offer-item', { hasText: '$5 off' });
  // The button is sought within the coupon, as other coupons may carry the same label.
  await coupon.getByRole('button', { name: 'Use coupon' }).click();
  await button(page, 'OK').click();
}

test('a coupon stays with the order whose only dish is swapped, and goes by a tap of its own', async ({
  page,
}) => {
  const add = (name: string) =>
    page.locator('app-item-card').filter({ hasText: name }).first().locator('.add-btn').click();
  await page.goto(signedIn('/crm/brand/61/reward', ownMember()));
  await takeFiveOff(page);
  await add('Nasi Lemak');
  await bag(page).click();
  await button(page, /^Delete/).click();
  await button(page, 'OK').click();
  // The cart must really be empty for a moment, for that is when the coupon could get lost.
  await expect(page.getByText('is empty')).toBeVisible();
  await page.goBack();
  await add('Paella for One');
  await openCheckout(page);
  // The coupon takes 5.00 off the 17.50 of the new dish.
  await expect(placeOrderButton(page)).toContainText('12.50');
  await button(page, 'Remove $5 off').click();
  await expect(placeOrderButton(page)).toContainText('17.50');
  // The coupon was removed by hand, so a reload may not bring it back.
  await page.reload();
  await expect(bag(page)).toContainText('1');
  await openCheckout(page);
  await expect(placeOrderButton(page)).toContainText('17.50');
});

test('a delivery that has begun goes on from the member home, and with a coupon', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  // Used after each detour: the guest must be back at the same store, still in delivery and with
  // both dishes.
  const isKept = async () => {
    await expect(page).toHaveURL(/order\/store\/414\/mode\/delivery/);
    await expect(bag(page)).toContainText('2');
  };
  await fillCart(page, signedIn(menuOf(414), ownMember()));
  await changeToDelivery(page);
  await savedAddress(page, 'Home').click();
  await isKept();
  await goWithin(page, '/crm/brand/10/home');
  await page.locator('app-home-tiles').getByRole('button', { name: 'Order now' }).click();
  await isKept();
  // This time the app is loaded anew, so the delivery has to come from what was stored.
  await page.goto('/crm/brand/10/reward');
  await takeFiveOff(page);
  await isKept();
  await openCheckout(page);
  await expect(button(page, 'Remove $5 off')).toBeVisible();
});

test("a member's coupon outlives reloads, and leaves with the member", async ({ page }) => {
  await page.goto(signedIn('/crm/brand/61/reward', ownMember()));
  await takeFiveOff(page);
  await expect(page).toHaveURL(/order\/store\/661/);
  // Makes sure that the coupon is stored before the reload, which would otherwise race with it.
  await expect.poll(() => readStores(page)).toContain('$5 off');
  await page.reload();
  await goWithin(page, menuOf(661));
  // `entries` counts from 0, so the bag must show 1 after the first dish and 2 after the second. A
  // reload follows each dish, so coupon and cart are restored together more than once.
  for (const [count, name] of ['Nasi Lemak', 'Paella for One'].entries()) {
    await page.locator('app-item-card').filter({ hasText: name }).first().locator('.add-btn').click();
    await expect(bag(page)).toContainText(`${count + 1}`);
    await page.reload();
  }
  await expect(bag(page)).toContainText('2');
  await openCheckout(page);
  // The two dishes come to 26.40, less 5.00 for the coupon.
  await expect(placeOrderButton(page)).toContainText('21.40');
  await page.reload();
  await returnToCheckout(page, '21.40');

  await page.goBack();
  await button(page, 'My account').click();
  await page.getByText('Log out').click();
  // The log-out has to be complete before the storage is read, or the coupon might still be there.
  await expect(button(page, 'My account')).toHaveCount(0);
  expect(await readStores(page)).not.toContain('$5 off');
  await page.goto(menuOf(661));
  // The dishes stay in the cart, but at the full sum, as the coupon belonged to the member.
  await returnToCheckout(page, '26.40');
});
