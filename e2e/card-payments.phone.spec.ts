/*
 * Pays for orders by card and by wallet against demo gateways, and checks the result in their
 * ledger rather than on the page alone. The usual path is checkOut, choose, enter a card, apply,
 * then pay; the order matters, as each step works on what the one before has opened. The table of
 * ways sends many payment methods down this same path. The other tests take up declined and saved
 * cards, prices that depend on the card, missing contact details and scripts that fail to load.
 */
import type { Page } from '@playwright/test';
import { CHALLENGED, DECLINED, PAYS, enterCard, enterHostedCard, landedOrder, ledgerOf } from './card-steps';
import {
  applyCode,
  applyPayment,
  fillCart,
  fillContact,
  openCheckout,
  paymentStep,
  placeOrderButton,
} from './checkout-steps';
import { enterShell } from './shell';
import { expect, ownMember, signedIn, test } from './shop';
import { alert, goWithin } from './steps';

/**
 * The query is added just for a given device: menuOf(502, 'android') ends in
 * "takeaway?playDevice=android", menuOf(414) in "takeaway".
 */
const menuOf = (store: number, device?: string) =>
  `/order/store/${store}/mode/takeaway${device ? `?playDevice=${device}` : ''}`;

/** The phone app starts at its own home, whatever the address. */
async function moveToMenu(page: Page, menu: string): Promise<void> {
  await expect(page.locator('app-item-card').first()).toBeVisible();
  // Listening starts before the move, and the dish is added after the answer, so that the tap
  // doesn't land on the menu being left. The pattern matches the start of the number: it fits
  // stores 501, 502 and 504, but not 414.
  const loaded = page.waitForResponse(/menu\/inventory\.json\?storeId=50/);
  await goWithin(page, menu);
  await loaded;
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
}

async function checkOut(page: Page, menu: string, inShell = false): Promise<void> {
  // Inside the shell the cart is first given no dishes, because moveToMenu adds one after reaching
  // the right menu; otherwise undefined leaves the choice to fillCart.
  await fillCart(page, menu, inShell ? [] : undefined);
  if (inShell) await moveToMenu(page, menu);
  await openCheckout(page);
  await fillContact(page);
}

async function openMethods(page: Page): Promise<void> {
  await page.locator('#section-payment').getByRole('button').first().click();
}

/** Several methods of a store may have one name. */
async function choose(page: Page, name: string, nth = 0): Promise<void> {
  // nth counts from 0 among methods of exactly the same name, so choose(page, 'Credit card', 1)
  // takes the second one. An empty name opens the step and picks nothing.
  await openMethods(page);
  // A lone method is chosen already, and has no list.
  if (name) await paymentStep(page).getByRole('radio', { name, exact: true }).nth(nth).click();
}

const apply = (page: Page) => paymentStep(page).getByRole('button', { name: 'Apply' }).click();

/**
 * Waits for the order's page and reads the order's id from its address. The ledger must match a
 * list of one, so a second attempt on the same order fails the test even if it was declined.
 */
async function expectOneCharge(page: Page, fields: object = {}): Promise<void> {
  expect(await ledgerOf(page, await landedOrder(page))).toMatchObject([{ status: 'paid', ...fields }]);
}

async function expectEmptyCart(page: Page, store: number): Promise<void> {
  await page.goto(menuOf(store));
  // A hidden bag would also be found on a page that has drawn nothing yet, so a dish must show
  // first.
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(page.locator('.bag-btn')).toBeHidden();
}

/** All that the page keeps on the device, as one text. */
function stored(page: Page): Promise<string> {
  return page.evaluate(async () => {
    const result = <T>(request: IDBRequest<T>) =>
      new Promise<T>((done) => (request.onsuccess = () => done(request.result)));
    const kept: unknown[] = [{ ...localStorage }, { ...sessionStorage }, document.cookie, location.href];
    for (const { name = '' } of await indexedDB.databases()) {
      const base = await result(indexedDB.open(name));
      for (const table of base.objectStoreNames)
        kept.push(await result(base.transaction(table).objectStore(table).getAll()));
    }
    // A single text lets the caller search storages, cookies, address and database tables with one
    // pattern.
    return JSON.stringify(kept);
  });
}

test('a declined card is told, and the next one is charged once however often the guest taps', async ({
  page,
}) => {
  const posted: number[] = [];
  page.on('response', async (response) => {
    if (response.url().includes('/menu/order.json')) posted.push((await response.json()).data.id);
  });
  const scripts: string[] = [];
  page.on('request', (request) => request.url().includes('/demo/pay/') && scripts.push(request.url()));
  // Installed before the first page loads, so that the page's timers run on this clock and
  // fastForward can skip ahead later.
  await page.clock.install();
  await fillCart(page, menuOf(414));
  // Nothing of the payment may load while the guest is still at the menu; the listener above was
  // in place before the page opened.
  expect(scripts).toEqual([]);
  await openCheckout(page);
  await fillContact(page);
  await applyCode(page, 'WELCOME10');
  await expect(placeOrderButton(page)).toContainText('23.76');
  await applyPayment(page, 'Credit card', () => enterCard(page, DECLINED));
  await placeOrderButton(page).click();
  await expect(alert(page)).toContainText('Your card was declined.');
  await alert(page).getByRole('button').click();

  await openMethods(page);
  await enterCard(page, PAYS);
  await apply(page);
  await page.clock.fastForward(3000);
  // The delay holds each of the two presses down for 60 ms, more like a finger than an instant
  // click.
  await placeOrderButton(page).dblclick({ delay: 60 });
  await expectOneCharge(page, { gateway: 'stripeV2', amount: 23.76 });
  // One order for the declined card and one for the paid one; a double tap that ordered twice
  // would make it three. The declined attempt therefore stands in the ledger of posted[0], not in
  // that of the paid order.
  expect(posted).toHaveLength(2);
  expect(scripts.filter((address) => !address.includes('/stripe'))).toEqual([]);
  expect(await ledgerOf(page, posted[0])).toMatchObject([{ status: 'declined' }]);
  expect(await stored(page)).not.toMatch(/4242 ?4242|tok_|_secret/);
});

test('a confirmed card leads to the order even when the verification fails', async ({ page, problems }) => {
  problems.expect('/pay/verify.json');
  // Just the page's question about the payment fails here; the charge itself still reaches the
  // ledger, where expectOneCharge finds it.
  await page.route('**/pay/verify.json*', (route) => route.fulfill({ status: 500, json: {} }));
  await checkOut(page, menuOf(414));
  await applyPayment(page, 'Credit card', () => enterCard(page, CHALLENGED));
  await placeOrderButton(page).click();
  // Stripe's own window must not lie under the progress overlay.
  await expect(page.locator('app-progress-layer')).toBeVisible();
  await page.getByRole('button', { name: 'Complete' }).click();
  await expectOneCharge(page);
  await expectEmptyCart(page, 414);
});

const byPlaceOrder = (page: Page) => placeOrderButton(page).click();
/**
 * The exact name keeps this from matching the "Pay with ..." buttons that open the sheet.
 */
const approve = (page: Page) => page.getByRole('button', { name: 'Pay', exact: true }).click();
/**
 * Turns a tap that starts a payment into a whole way to pay: first the tap, then the approval that
 * it calls up.
 */
const thenSheet = (tap: (page: Page) => Promise<void>) => async (page: Page) => {
  await tap(page);
  await approve(page);
};
const byOwnButton = thenSheet((page) => page.getByRole('button', { name: /^Pay with/ }).click());

/**
 * Describes one row of the table below. Without enter no card is typed, without pay the
 * place-order button is tapped, and shell runs the test inside the phone app of that platform.
 */
interface Way {
  store: number;
  name: string;
  nth?: number;
  device?: string;
  shell?: 'android' | 'ios';
  enter?: (page: Page) => Promise<void>;
  pay?: (page: Page) => Promise<void>;
}

/**
 * The keys do more than name the tests. Their first word is the class expected in the payment
 * step, so "mpgs-apple in the phone app" looks for .app-mpgs-apple, and "native" anywhere in a key
 * changes how the shell is entered.
 */
const ways: Record<string, Way> = {
  'stripe-creditcard': { store: 501, name: 'Credit card', enter: enterCard },
  'stripe-v2-methods-payment': { store: 501, name: 'Online payment', enter: enterCard },
  'stripe-v2-methods-payment at the bank': {
    store: 501,
    name: 'Online payment',
    pay: thenSheet(byPlaceOrder),
    // Rows that pass enterCard itself get its default number, PAYS; another card needs a function
    // of its own.
    enter: (page) => enterCard(page, CHALLENGED),
  },
  'stripe-applepay': { store: 501, name: 'Apple Pay', device: 'iphone', pay: byOwnButton },
  'stripe-googlepay': { store: 501, name: 'Google Pay', device: 'android', pay: byOwnButton },
  'stripe-gpaymini': { store: 501, name: '', device: 'gpay', pay: thenSheet(byPlaceOrder) },
  'stripe-native-applepay': { store: 501, name: 'Apple Pay', nth: 1, shell: 'ios' },
  'stripe-native-googlepay': { store: 501, name: 'Google Pay', shell: 'android' },
  'mpgs-creditcard': { store: 502, name: 'Credit card', enter: (page) => enterHostedCard(page, PAYS, '34') },
  'mpgs-creditcard-v2': { store: 502, name: 'American Express', enter: enterHostedCard },
  'mpgs-apple': { store: 502, name: 'Apple Pay', device: 'iphone', pay: thenSheet(byPlaceOrder) },
  'mpgs-apple in the phone app': { store: 502, name: 'Apple Pay', device: 'iphone', shell: 'ios' },
  'mpgs-google in the phone app': { store: 502, name: 'Google Pay', shell: 'android' },
};

for (const [title, { store, name, nth, device, shell, enter, pay = byPlaceOrder }] of Object.entries(ways))
  test(`${title} ends in a paid order with one charge`, async ({ page }) => {
    // Decides two things for rows with a shell. "stripe-native-applepay" enters it with {} and
    // fills its cart by address as in a browser; "mpgs-google in the phone app" enters with
    // undefined and goes by moveToMenu. Rows without a shell use the browser path either way.
    const isHosted = title.includes('native');
    if (shell) await enterShell(page, isHosted ? {} : undefined, shell);
    await checkOut(page, menuOf(store, device), !!shell && !isHosted);
    await choose(page, name, nth);
    // Names such as "Apple Pay" occur more than once, so this makes sure that the intended method
    // was chosen before anything is paid.
    await expect(paymentStep(page).locator(`.app-${title.split(' ')[0]}`)).toBeAttached();
    await enter?.(page);
    await apply(page);
    await pay(page);
    await expectOneCharge(page);
  });

test('a member pays with a saved card, and can delete it', async ({ page }) => {
  const menu = signedIn(menuOf(502), ownMember());
  await checkOut(page, menu);
  await choose(page, 'Credit card');
  await expect(paymentStep(page).getByRole('radio', { name: /4242/ })).toBeChecked();
  await apply(page);
  await placeOrderButton(page).click();
  await expectOneCharge(page, { gateway: 'mpgs' });

  await checkOut(page, menu);
  await choose(page, 'Credit card');
  await paymentStep(page).getByRole('button', { name: 'Remove 4242' }).click();
  await alert(page).getByRole('button', { name: 'OK' }).click();
  // With 4242 gone, the choice must pass to the other saved card instead of leaving none chosen.
  await expect(paymentStep(page).getByRole('radio', { name: /4444/ })).toBeChecked();
  await expect(paymentStep(page).getByRole('radio', { name: /4242/ })).toHaveCount(0);
});

test('the final price follows the card', async ({ page }) => {
  const calculate = page.getByRole('button', { name: /Calculate/i });
  await page.clock.install();
  await checkOut(page, menuOf(502));
  await choose(page, 'Credit card', 1);
  await enterHostedCard(page);
  await apply(page);
  await calculate.click();
  // 23.76 is 26.40 less ten per cent. The first card gets this price, and the change of card below
  // must bring back the full 26.40.
  await expect(placeOrderButton(page)).toContainText('23.76');

  await openMethods(page);
  await expect(paymentStep(page)).toContainText('•••• 4242');
  await paymentStep(page).getByRole('button', { name: 'Change the card' }).click();
  await enterHostedCard(page, '5555 5555 5555 4444');
  await apply(page);
  await calculate.click();
  await expect(placeOrderButton(page)).toContainText('26.40');
  // Sooner, the tap would count as the second half of a double one.
  await page.clock.fastForward(500);
  await placeOrderButton(page).click();
  await expectOneCharge(page, { gateway: 'mpgsV2', amount: 26.4 });
});

test("Google's sheet asks for the total in the store's currency", async ({ page }) => {
  await checkOut(page, menuOf(502, 'android'));
  await applyPayment(page, 'Google Pay');
  await page.getByRole('button', { name: 'Pay with Google Pay' }).click();
  const sheet = page.getByRole('dialog', { name: 'Google Pay' });
  await sheet.getByRole('button', { name: 'Cancel' }).click();
  // Opening the sheet again after a cancel may take several tries. Each round taps just when no
  // sheet is showing, and the short timeouts end a vain round early so that the next can begin.
  await expect(async () => {
    if (!(await sheet.isVisible()))
      await page.getByRole('button', { name: 'Pay with Google Pay' }).click({ timeout: 1000 });
    await expect(sheet).toContainText('SGD 26.40', { timeout: 2000 });
  }).toPass();
  await approve(page);
  await expectOneCharge(page, { method: 'google', amount: 26.4 });
});

for (const [gateway, store] of [
  ['Stripe', 501],
  ['Mastercard', 502],
  ['Omise', 504],
] as const)
  test(`Google's button through ${gateway} takes no payment before the contact is complete`, async ({
    page,
  }) => {
    const tap = () => page.getByRole('button', { name: 'Pay with Google Pay' }).click();
    const name = page.locator('app-contact-fields').getByLabel('Name');
    // The steps are taken singly because checkOut would fill in the contact, which must still be
    // empty at the first tap.
    await fillCart(page, menuOf(store, 'android'));
    await openCheckout(page);
    await applyPayment(page, 'Google Pay');
    await tap();
    // The focus shows that the tap has been dealt with; without it, the absence of the sheet on
    // the next line would prove little.
    await expect(name).toBeFocused();
    await expect(page.getByRole('dialog', { name: 'Google Pay' })).toBeHidden();

    await fillContact(page);
    await tap();
    await approve(page);
    await expectOneCharge(page);
  });

test('a script that is cut off costs only its own method', async ({ page, problems }) => {
  for (const part of ['session.js', 'pay/pay.js', 'The guest is told']) problems.expect(part);
  await page.route(/\/(session|pay)\.js$/, (route) => route.abort());
  await checkOut(page, menuOf(502, 'android'));
  await choose(page, 'American Express');
  await alert(page).getByRole('button').click();
  await expect(paymentStep(page).getByRole('radio')).toHaveCount(3);
  await paymentStep(page).getByRole('radio', { name: 'Credit card' }).first().click();
  const retry = paymentStep(page).locator('.app-mpgs-creditcard').getByRole('button', { name: 'Try again' });
  await expect(retry).toBeVisible();
  // Lets the scripts through again, so that "Try again" can load what was cut off, without a
  // reload of the page.
  await page.unrouteAll();
  await retry.click();
  await enterHostedCard(page, PAYS, '34');
  await apply(page);
  await placeOrderButton(page).click();
  await expectOneCharge(page);
});
