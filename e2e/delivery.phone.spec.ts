/*
 * Walks through delivery on a phone-sized flow: finding or typing an address, choosing a store
 * that delivers there, and keeping mode, address and cart in step afterwards. Most tests begin on
 * a menu, switch to delivery, supply an address, and then read the result from the URL and the
 * mode bar. Others cover what must vanish at log-out, what browser history must restore, and what
 * happens when the map or the network fails. Listeners and routes are set up before the action
 * that triggers them, since they see only later requests.
 */
import type { Page } from '@playwright/test';
import { applyPayment, fillCart, openCheckout, passCart, payCash, placeOrderButton } from './checkout-steps';
import { logIn, loginInBar, PASSWORD, submitByEnter } from './login-steps';
import { checkAccessibility, emailOf, expect, ownMember, signedIn, test } from './shop';
import { alert, bag, changeToDelivery, field, goWithin, menuOf, modeBar, savedAddress } from './steps';
import { landedId } from './tracking-steps';

// The browser gets a fixed position and the permission to read it, so no permission prompt can
// interrupt a test.
test.use({ permissions: ['geolocation'], geolocation: { latitude: 1.3026, longitude: 103.8345 } });

/**
 * Drags the map by the given pixels, with the path centred on the map so that both ends stay as
 * far from its edges as possible. For -300, -200 the press starts 150 right of and 100 below the
 * centre and ends 150 left of and 100 above it, which brings the south-east into view.
 */
async function dragMap(page: Page, right: number, down: number): Promise<void> {
  // The confirm button doubles as the sign that the map is ready; a drag begun earlier could be
  // lost.
  await expect(page.getByRole('button', { name: 'Confirm location' })).toBeEnabled();
  const { x, y, width, height } = (await page.locator('#map').boundingBox())!;
  const from = { x: x + width / 2 - right / 2, y: y + height / 2 - down / 2 };
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  // Intermediate moves make this a drag the map can follow, not a single jump.
  await page.mouse.move(from.x + right, from.y + down, { steps: 5 });
  await page.mouse.up();
  await expect(page.locator('.isMarkerDrag')).toBeVisible();
}

/**
 * Fills the one field a found address still lacks, then presses save twice, as an impatient guest
 * would. The first test counts the requests and so proves that the second press saves nothing
 * more.
 */
async function saveAddress(page: Page, floor: string): Promise<void> {
  await page.getByLabel('Floor and unit').fill(floor);
  await page.getByRole('button', { name: 'Save address' }).dblclick({ delay: 60 });
}

test('a guest finds an address by typing and on the map, and orders from the closest store', async ({
  page,
  baseURL,
}) => {
  // Collects method and URL of each request from before the first page load, so the checks below
  // cover the whole visit.
  const asked: string[] = [];
  page.on('request', (request) => asked.push(`${request.method()} ${request.url()}`));
  await page.goto('/order/store/700/mode/takeaway?brandId=70');
  await changeToDelivery(page);
  await page.getByRole('combobox', { name: 'Search delivery address' }).fill('Bayfront');
  await page.getByRole('option', { name: /Bayfront Towers/ }).click();
  await expect(page.getByLabel('Street')).toHaveValue('10 Bayfront Avenue');
  // Saving without a floor must fail and move the focus to the missing field.
  await page.getByRole('button', { name: 'Save address' }).click();
  await expect(page.getByLabel('Floor and unit')).toBeFocused();
  // A message that is still fading in lacks contrast.
  await expect(page.locator('mat-error')).toBeVisible();
  // Waits for all animations inside the form to end. A cancelled animation rejects its promise, so
  // allSettled is used to keep that from failing the test.
  await page
    .locator('app-delivery-add-new-address')
    .evaluate((form) =>
      Promise.allSettled(form.getAnimations({ subtree: true }).map(({ finished }) => finished)),
    );
  await checkAccessibility(page, 'app-delivery-add-new-address');
  await saveAddress(page, '21-03');
  await page.locator('app-store-card').getByText('Forkly City Bayfront').click();
  await expect(page).toHaveURL(/\/order\/store\/700\/mode\/delivery\?/);
  await expect(modeBar(page)).toContainText('10 Bayfront Avenue');
  // The address has to survive a reload, not just live in the page's memory.
  await page.reload();
  await expect(modeBar(page)).toContainText('10 Bayfront Avenue');
  // The attempt without a floor sends nothing and the double press sends one request, hence
  // exactly one.
  expect(asked.filter((request) => /^POST .*store\/address\.json/.test(request))).toHaveLength(1);
  // Up to here the guest has only typed, so nothing belonging to the map may have been loaded.
  expect(asked.filter((request) => /assets\/map|style-descriptor/.test(request))).toEqual([]);

  await changeToDelivery(page);
  await page.getByRole('button', { name: 'Select from map' }).click();
  // The map starts on the store; the garden lies to its south-east.
  await dragMap(page, -300, -200);
  await page.getByRole('button', { name: 'Confirm location' }).click();
  await expect(page.getByLabel('Street')).toHaveValue(/Marina Gardens|10 Bayfront/);
  // Even with the map open, requests go to the app's own origin. Inline data URLs are exempt; the
  // leading space matches the gap after the method in each entry.
  expect(asked.filter((request) => !request.includes(baseURL!) && !request.includes(' data:'))).toEqual([]);
});

test('a guest corrects the address that was found, logs in, and has the order brought there with a note', async ({
  page,
}) => {
  // Kept in a variable because the login further down needs the email of this same member.
  const member = ownMember();
  await page.goto('/order/store/700/mode/takeaway?brandId=70');
  await changeToDelivery(page);
  await page.getByRole('combobox', { name: 'Search delivery address' }).fill('Bayfront');
  await page.getByRole('option', { name: /Bayfront Towers/ }).click();
  const form = page.locator('app-address-form');
  await expect(form).toContainText('Bayfront Towers');
  await field(page, 'Street *').fill('1 Pulau Ubin');
  // Once the street is edited, the building name found for the old street no longer applies and
  // must go.
  await expect(form).not.toContainText('Bayfront Towers');
  await saveAddress(page, '2');
  // Nobody delivers to the island, whatever was found before.
  await alert(page).getByRole('button').click();

  // Repeats the search, this time correcting it to a street that can be served. The store, the
  // mode bar and the final order must all follow the correction, not the search result.
  await page.getByRole('combobox', { name: 'Search delivery address' }).fill('Bayfront');
  await page.getByRole('option', { name: /Bayfront Towers/ }).click();
  await field(page, 'Street *').fill('48 Pagoda Street');
  await saveAddress(page, '3');
  await page.locator('app-store-card').getByText('Forkly City Bayfront').click();
  await expect(page).toHaveURL(/700\/mode\/delivery\?/);
  await expect(modeBar(page)).toContainText('48 Pagoda Street');
  for (const dish of ['Nasi Lemak', 'Paella for One'])
    await page.locator('app-item-card').filter({ hasText: dish }).first().locator('.add-btn').click();
  await expect(page.locator('.bag-count')).toHaveText('2');

  // The login comes after address and cart are in place, so both must carry over from guest to
  // member.
  await loginInBar(page).click();
  await field(page, 'Email').fill(emailOf(member));
  await field(page, 'Password').fill(PASSWORD);
  await submitByEnter(page);
  await expect(page.getByRole('button', { name: 'My account' })).toBeVisible();
  await passCart(page);
  await field(page, 'Notes to Rider').fill('Ring twice');
  await applyPayment(page, 'Cash');
  // The wait is armed before the click, as a quick answer could otherwise slip past. It takes the
  // first PUT response, whose body must already hold the note.
  const noted = page.waitForResponse((answer) => answer.request().method() === 'PUT');
  await placeOrderButton(page).click();
  expect(await (await noted).json()).toMatchObject({ data: { note: 'Ring twice' } });
  await expect(page).toHaveURL(/\/order\/store\/700\/order\/\d+/);
  await expect(page.locator('app-order-card')).toContainText('48 Pagoda Street');
  await expect(alert(page)).toHaveCount(0);
});

test("whoever comes after a log-out is offered no address of the guest before it, and their order is nobody's", async ({
  page,
}) => {
  const menu = `${menuOf(700)}?brandId=70`;
  // Each saved address has a Delete button, so counting these counts the addresses on offer.
  const saved = page.locator('app-delivery').getByRole('button', { name: /^Delete/ });
  // Takes a visitor from the menu to a delivery address. It expects no saved address on arrival,
  // so the second call below also proves that the log-out left none behind.
  const deliverTo = async (floor: string) => {
    await page.goto(menu);
    await changeToDelivery(page);
    await page.getByRole('combobox', { name: 'Search delivery address' }).fill('Bayfront');
    await page.getByRole('option', { name: /Bayfront Towers/ }).click();
    await expect(saved).toHaveCount(0);
    await saveAddress(page, floor);
    await page.locator('app-store-card').getByText('Forkly City Bayfront').click();
    await expect(modeBar(page)).toContainText('10 Bayfront Avenue');
  };
  await deliverTo('21-03');
  await page
    .locator('app-item-card')
    .filter({ hasText: 'Paella for One' })
    .first()
    .locator('.add-btn')
    .click();
  await openCheckout(page);
  await payCash(page);
  // The order id is kept so that the same receipt can be opened again after the log-out.
  const id = await landedId(page);
  const receipt = page.locator('app-order-card');
  // The s flag lets the dot cross line breaks between the floor and the name.
  await expect(receipt).toContainText(/21-03.*Maya/s);

  await page.goto(menu);
  await loginInBar(page).click();
  // Logging in and out again is what separates the first guest from whoever uses the browser next.
  await logIn(page, emailOf(ownMember()));
  await page.getByRole('button', { name: 'My account' }).click();
  await page.getByText('Log out').click();
  // The log-out must be complete before the next page load, or the receipt might still be fetched
  // as the member.
  await expect(loginInBar(page)).toBeVisible();
  await page.goto(`/order/store/700/order/${id}`);
  await expect(receipt).toContainText('Paella for One');
  // The receipt still opens and lists its dish, but floor, name and phone number are withheld.
  await expect(receipt).not.toContainText(/21-03|Maya|8123/);

  await deliverTo('4');
  await changeToDelivery(page);
  // Only the address just entered is offered, not the one with floor 21-03.
  await expect(saved).toHaveCount(1);
});

test('a member keeps the cart on the way to delivery, and takes the addresses along when signing out', async ({
  page,
}) => {
  await fillCart(page, signedIn('/order/store/101/mode/takeaway', ownMember()));
  await expect(page.locator('.bag-count')).toHaveText('2');
  await changeToDelivery(page);

  // An address out of reach stays in the list after the refusal, so it can then be deleted by
  // hand.
  await savedAddress(page, 'Island').click();
  await expect(page.getByRole('alertdialog')).toContainText('Delivery not available');
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('button', { name: 'Delete: Island' }).click();
  // The exact name is needed: a loose match would also hit buttons such as "Delete: Home".
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(savedAddress(page, 'Island')).toHaveCount(0);
  await checkAccessibility(page, 'app-delivery');

  await savedAddress(page, 'Home').click();
  await expect(page).toHaveURL(/\/order\/store\/101\/mode\/delivery\?/);
  await expect(modeBar(page)).toContainText(/Home|Marina Boulevard/);
  await expect(page.locator('.bag-count')).toHaveText('2');
  // Back and forward change mode and address together, while the two dishes stay in the cart
  // throughout.
  await page.goBack();
  await expect(modeBar(page)).toContainText('Takeaway');
  await expect(page.locator('.bag-count')).toHaveText('2');
  await page.goForward();
  await expect(modeBar(page)).toContainText('Marina Boulevard');
  await expect(page.locator('.bag-count')).toHaveText('2');
  // Whoever only looks at the other menu, by a link, hasn't changed their mind.
  await goWithin(page, menuOf(101));
  await expect(modeBar(page)).toContainText('Takeaway');
  await goWithin(page, '/home/brand/10');
  await bag(page).click();
  await page.getByRole('button', { name: 'Checkout' }).click();
  // Checkout still uses the delivery address, although the takeaway menu was opened in between.
  await expect(page.locator('app-checkout-page')).toContainText('Marina Boulevard');
  await page.goBack();
  await page.goBack();

  await page.locator('app-user-button').getByRole('button').first().click();
  await page.getByText('Log out').click();
  await page.getByRole('button', { name: 'Order Now' }).click();
  await modeBar(page).getByRole('button').first().click();
  await page.getByRole('dialog').getByText('Delivery', { exact: true }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByRole('button', { name: 'Add a new address' })).toBeVisible();
  // With the member signed out, neither of their addresses may be offered to the next person.
  await expect(page.getByText(/Marina Boulevard|Raffles Place/)).toHaveCount(0);
});

test('beside its stores, an address that is deleted takes them along', async ({ page }) => {
  // The wide window shows the address list and the stores side by side, so a deletion has visible
  // leftovers to clear.
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.goto(signedIn('/order/store/700/mode/takeaway?brandId=70', ownMember()));
  await changeToDelivery(page);
  await savedAddress(page, 'Home').click();
  const stores = page.locator('app-store-card');
  await expect(stores.first()).toBeVisible();
  const typed = page.getByRole('combobox', { name: 'Search delivery address' });
  await expect(typed).toHaveValue(/Marina Boulevard/);
  await page.getByRole('button', { name: 'Delete: Home' }).click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(stores).toHaveCount(0);
  // The search box held the deleted address and has to be emptied together with the stores.
  await expect(typed).toHaveValue('');
});

test('going back to a menu brings its mode and address back', async ({ page }) => {
  await page.goto(signedIn('/order/store/700/mode/takeaway?brandId=70'));
  await changeToDelivery(page);
  await savedAddress(page, 'Home').click();
  await page.locator('app-store-card').getByText('Bayfront').click();
  await expect(page).toHaveURL(/mode\/delivery\?/);
  await expect(modeBar(page)).toContainText('Marina Boulevard');

  await modeBar(page).getByRole('button').first().click();
  await page.locator('app-mode-store-selector-page').getByText('Takeaway', { exact: true }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await page.locator('app-store-card').getByText('Jurong').click();
  await expect(page).toHaveURL(/705\/mode\/takeaway\?/);
  await expect(modeBar(page)).toContainText(/Takeaway:\sNow.*Jurong/);
  // Only this store has a banner for takeaway.
  await expect(page.locator('app-banner')).toBeVisible();

  // One step back leads from Jurong straight to the delivery menu, another to the first takeaway
  // menu. Each entry has to bring back its own mode, address and store.
  await page.goBack();
  await expect(modeBar(page)).toContainText(/Delivery:\sNow.*Marina Boulevard.*Bayfront/);
  await page.goBack();
  await expect(modeBar(page)).toContainText(/Takeaway:\sNow.*Bayfront/);
  await expect(page.locator('app-item-card').first()).toBeVisible();
  // The banner belongs to the Jurong menu and must not linger on this one.
  await expect(page.locator('app-banner')).toHaveCount(0);
  await page.goForward();
  await expect(modeBar(page)).toContainText(/Delivery:\sNow.*Marina Boulevard/);
  await page.reload();
  await expect(modeBar(page)).toContainText(/Delivery:\sNow.*Marina Boulevard/);
});

test('without a map, and with a line that drops, an address can still be typed in', async ({
  page,
  problems,
}) => {
  // Announces the problems this test provokes on purpose: the blocked map style, the dropped save
  // and the message about it.
  problems.expect('style-descriptor');
  problems.expect('address.json');
  problems.expect('The guest is told');
  await page.route(/style-descriptor/, (route) => route.abort());
  await page.goto('/order/store/710/mode/pickup?brandId=72');
  await page.getByRole('button', { name: 'Delivery' }).click();
  await expect(page.getByText('The map is not available.')).toBeVisible();
  await page.getByRole('button', { name: 'Enter it yourself' }).click();
  await page.getByLabel('Street').fill('48 Pagoda Street');

  // Drops only the first save. The second press succeeds without retyping, so the form must keep
  // its entries after the failure.
  await page.route(/store\/address\.json/, (route) => route.abort(), { times: 1 });
  await page.getByLabel('Floor and unit').fill('2');
  await page.keyboard.press('Enter');
  await page.getByRole('alertdialog').getByRole('button').click();
  await page.getByRole('button', { name: 'Save address' }).click();
  await page.locator('app-store-card').click();
  await expect(page).toHaveURL(/\/order\/store\/710\/mode\/delivery\?/);
  await expect(modeBar(page)).toContainText('48 Pagoda Street');
});

test("a food court's stalls deliver as tiles, and each keeps its part of the cart", async ({ page }) => {
  const tile = (name: string) => page.locator('app-store-grid-card').filter({ hasText: name });
  const add = (dish: string) =>
    page.locator('app-item-card').filter({ hasText: dish }).first().locator('.add-btn').click();
  await page.goto(signedIn('/crm/brand/10/directory?courtId=53'));
  await page.getByRole('button', { name: 'Delivery' }).click();
  await savedAddress(page, 'Home').click();
  await expect(tile('Rice & Curry')).toContainText(/\d+ min/);
  await expect(tile('Sweet Stop')).toContainText(/closed/i);
  // Pressing the closed stall must lead nowhere, so the double press on the open one next to it
  // decides the URL.
  await tile('Sweet Stop').click();
  await tile('Rice & Curry').dblclick({ delay: 60 });
  await expect(page).toHaveURL(/\/order\/store\/706\/mode\/delivery\?/);
  await add('Nasi Lemak');

  await page.setViewportSize({ width: 1280, height: 800 });
  await page.reload();
  // Waits for the menu to be drawn first, then opens the list of stalls through the side menu.
  const openStalls = async () => {
    await page.locator('app-item-card').first().waitFor();
    await page.locator('.menu-btn:visible').click();
    await page.locator('app-side-menu').getByRole('button', { name: 'Stores' }).click();
  };
  await openStalls();
  await page.locator('app-store-selector-page').getByText('Noodle Corner').click();
  await expect(page).toHaveURL(/\/order\/store\/707\/mode\/delivery\?/);
  await add('Paella for One');
  await openStalls();
  // Nasi Lemak at 8.90 stays with the first stall and Paella at 17.50 with the second; they are
  // listed apart, not summed to 26.40.
  await expect(page.locator('app-store-selector-page')).toContainText(/8\.90.*17\.50/);
});
