/*
 * Follows guests and members who choose dishes before they say how and where they want to eat, or
 * who change the place afterwards, and checks that the dishes are still in the cart.
 * chooseDishFirst brings one dish into the bag without mode or store, and the tests go on from
 * there by confirming a store, going back, reloading or opening a link that names the place. Two
 * tests hold back the answer with the menu, so that they can act while it is missing.
 */
import type { Page } from '@playwright/test';
import { landedOrder, ledgerOf } from './card-steps';
import { fillCart, fillContact, settleAtMarina } from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { bag, button, menuOf, modeBar } from './steps';

const HOME = '/home/brand/10';

// Holds for each test here. The permission is granted beforehand, so the page can read the
// position without a prompt.
test.use({ geolocation: { latitude: 1.2834, longitude: 103.8607 }, permissions: ['geolocation'] });

test("a hungry guest gets from the brand's home to an order paid with the phone's wallet", async ({
  page,
}) => {
  await page.goto('/?playDevice=iphone');
  await button(page, 'Order Now').click();
  const dish = page.locator('app-item-card').filter({ hasText: 'Chicken Katsu Curry' });
  await dish.locator('.add-btn').click();
  await button(page, 'Medium').click();
  // The anchors demand the whole label, in upper or lower case.
  await button(page, /^Add to my cart$/i).click();
  await bag(page).click();

  // Only now is it asked how and where, and the cart is there again with the answer.
  await button(page, 'Checkout').click();
  await settleAtMarina(page);
  // A list with one pattern demands exactly one line, and Medium shows that the chosen size has
  // come along.
  await expect(page.locator('.cart-line')).toHaveText([/Chicken Katsu Curry.*Medium/]);

  await button(page, 'Checkout').click();
  await fillContact(page);
  await button(page, 'Pay with Apple Pay').click();
  await button(page, 'Pay').click();
  const id = await landedOrder(page);
  // One entry in the ledger also means that the wallet was charged only once.
  expect(await ledgerOf(page, id)).toMatchObject([{ method: 'apple', amount: 13.9, status: 'paid' }]);
  await expect(page.locator('app-order-card')).toContainText('We have your order');
});

/** Before mode and store. */
async function chooseDishFirst(page: Page, home = HOME): Promise<void> {
  await page.goto(home);
  await button(page, 'Order Now').click();
  await page.locator('app-item-card').filter({ hasText: 'Charcoal Beef Gyudon' }).locator('.add-btn').click();
  // The count is awaited so that the dish is in the bag before a test reloads or leaves the page.
  await expect(bag(page)).toContainText('1');
}

test('dishes that were chosen before the place are still there for dining in, however quickly the guest goes on', async ({
  page,
}) => {
  await chooseDishFirst(page);
  // A reload clears the page's memory, so the dish has to come back from what was kept outside it.
  await page.reload();
  await expect(bag(page)).toContainText('1');
  await bag(page).click();
  await button(page, 'Checkout').click();
  await button(page, 'Dine-in').click();
  await button(page, 'Confirm').click();
  await page.getByTestId('select-store').filter({ hasText: 'Marina' }).first().click();
  // Follows the tap on the store without waiting for its menu, which is the haste that the test is
  // about. The address below may show cart or checkout, but must name store 101 and no longer
  // carry confirmedStore.
  await button(page, 'Checkout').click();

  // Depending on the moment, the tap has opened the checkout already.
  await expect(page).toHaveURL(/\/order\/store\/101\/(cart|checkout)\?(?!.*confirmedStore)/);
  // Cart and checkout list the dishes in different elements, and either may be open by now.
  await expect(page.locator('.cart-line, app-line-items').first()).toContainText('Charcoal Beef Gyudon');
});

test('who goes back while the menu of the chosen store is still on its way finds the cart', async ({
  page,
}) => {
  await chooseDishFirst(page);
  await bag(page).click();
  await button(page, 'Checkout').click();
  await button(page, 'Dine-in').click();
  await button(page, 'Confirm').click();
  const store = page.getByTestId('select-store').filter({ hasText: 'Marina' }).first();
  await expect(store).toBeVisible();
  // A handler that does nothing leaves the request without an answer, so the menu stays on its
  // way. After one request the route is used up, and a later one for the menu gets through.
  await page.route('**/menu/store/101.json*', () => undefined, { times: 1 });
  await store.click();
  // Going back makes sense only once the step to the menu is in the history; otherwise the test
  // would leave from an earlier page.
  await expect(page).toHaveURL(/\/mode\/dinein/);
  await page.goBack();
  await expect(page.locator('.cart-line')).toContainText('Charcoal Beef Gyudon');
});

test('a tap on the bag counts also while the menu is on its way', async ({ page }) => {
  await fillCart(page, menuOf(414), ['Nasi Lemak']);
  await expect(bag(page)).toContainText('1');
  // Does nothing until a request for the menu arrives; then the handler puts in the function that
  // lets this request go on.
  let answer = () => {};
  await page.route('**/menu/store/414.json*', async (route) => {
    await new Promise<void>((done) => (answer = done));
    await route.continue();
  });
  await page.reload();
  // The bag must show its count from what was kept, since the menu is still held.
  await expect(bag(page)).toContainText('1');
  // The tap comes before the answer, and the cart has to open without a second one.
  await bag(page).click();
  answer();
  await expect(page.locator('.cart-line')).toContainText('Nasi Lemak');
});

test('dishes that were chosen before the place come along to the link that names it, also for another member', async ({
  page,
}) => {
  await chooseDishFirst(page, signedIn(HOME, ownMember()));

  // ownMember is called anew here, so the link doesn't reuse the sign-in of the first visit.
  await page.goto(signedIn(menuOf(101, 'dinein'), ownMember()));
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(bag(page)).toContainText('1');
  await bag(page).click();
  await expect(page.locator('.cart-line')).toHaveText([/Charcoal Beef Gyudon/]);
});

test('a cart for takeaway is still there after a look at the menu and at a table', async ({ page }) => {
  await page.goto(menuOf(414));
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
  await expect(bag(page)).toContainText('1');
  // Each detour ends at the takeaway menu again, where the cart must hold exactly one line: the
  // dish is neither lost nor doubled by looking at the menu or sitting at table A3.
  for (const other of [menuOf(414, 'view'), `${menuOf(414, 'byod')}?spot=A3`]) {
    await page.goto(other);
    await expect(page.locator('app-item-card').first()).toBeVisible();
    await page.goto(menuOf(414));
    await bag(page).click();
    await expect(page.locator('.cart-line')).toHaveText([/Nasi Lemak/]);
  }
});

test('a dish that is tapped as soon as another place is chosen is ordered there', async ({ page }) => {
  await page.goto(menuOf(414));
  await modeBar(page).getByRole('button').first().click();
  await button(page, 'Dine-in').click();
  await button(page, 'Confirm').click();
  await page.getByTestId('select-store').filter({ hasText: 'Marina' }).first().click();
  // Tapped without waiting for the address to change. The cart at store 101 must hold the dish all
  // the same.
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
  await expect(page).toHaveURL(/store\/101\/mode\/dinein/);
  await bag(page).click();
  await expect(page.locator('.cart-line')).toHaveText([/Nasi Lemak/]);
});
