/*
 * Takes orders through the gateways, with declined cards, questions from the bank, cancelled
 * wallets and scripts that fail, and compares what the guest sees with the ledger. The usual path
 * is checkOut for cart and contact, placeOrder for the method and its card, then the answer to
 * bank or wallet, and expectOutcome for the tries to pay. The store in the address decides what is
 * on offer, and methods are mostly picked by their place in the list. expectOutcome leaves the
 * order for the menu, so anything that needs the order's page must come before it.
 */
import type { Page } from '@playwright/test';
import { CHALLENGED, CHALLENGED_LATER, DECLINED, PAYS, enterCard, landedOrder, ledgerOf } from './card-steps';
import {
  applyPayment,
  fillCart,
  fillContact,
  openCheckout,
  paymentStep,
  placeOrderButton,
} from './checkout-steps';
import { checkAccessibility, expect, ownMember, signedIn, test } from './shop';
import { alert, button, dismiss } from './steps';
import { offerOnly } from './wallet-steps';

const menuOf = (store: number, query = '') => `/order/store/${store}/mode/takeaway${query}`;
const overlay = (page: Page) => page.locator('app-progress-layer');

/** The methods of store 504, by their place in its list; the cards all go by one name. */
const [OMISE, MAYA, XENDIT, GLOBAL_BLUE, QRIS, TRANSFER] = [0, 1, 2, 3, 4, 5];

/**
 * Fills in the contact each time, as a guest has to. The member's test goes through cart and
 * checkout on its own, without that step.
 */
async function checkOut(page: Page, menu: string): Promise<void> {
  await fillCart(page, menu);
  await openCheckout(page);
  await fillContact(page);
}

/** Without `at` the method stays as it is. */
async function placeOrder(page: Page, at?: number, enter?: () => Promise<void>): Promise<void> {
  await page.locator('#section-payment').getByRole('button').first().click();
  if (at !== undefined) {
    // at may be negative, as nth counts from the end then: -1 is the last method. A method can
    // hold several radios, and the first one stands for the method itself.
    const method = paymentStep(page).locator('.payment-method').nth(at).getByRole('radio').first();
    await method.click();
    await expect(method).toBeChecked();
    // The choice may open fields and move the list, and the chosen method must still be in sight
    // afterwards.
    await expect(method).toBeInViewport();
  }
  // Card details belong to the open payment step, so they are entered after the choice and before
  // Apply.
  await enter?.();
  await button(page, 'Apply').click();
  await placeOrderButton(page).click();
}

async function typeCard(page: Page, number: string): Promise<void> {
  const card = page.locator('app-kolvex-credit-card');
  // Types the digits without blanks, key by key, and then expects them in groups: 4111111111111111
  // has to read "4111 1111 1111 1111". The keys are added to what the field holds, so it must be
  // empty beforehand.
  await card.getByLabel('Card number').pressSequentially(number.replaceAll(' ', ''));
  await expect(card.getByLabel('Card number')).toHaveValue(number);
  await card.getByLabel('Name on card').fill("Maya O'Brien");
  await card.getByLabel('Expiry date').fill('12/2034');
  await card.getByLabel('Security code').fill('123');
}

async function typeHostedCard(page: Page, number: string): Promise<void> {
  const form = page.locator('app-global-blue');
  const values = { 'First name': 'Maya', 'Last name': 'Tan', Month: '12', YYYY: '2034' };
  for (const [label, value] of Object.entries(values)) await form.getByLabel(label).fill(value);
  // Number and security code sit in a frame each, which the locators of the page itself don't
  // reach.
  await page.frameLocator('#number_div iframe').getByRole('textbox').fill(number);
  await page.frameLocator('#cvv_div iframe').getByRole('textbox').fill('123');
}

/** The guest is on the order's page, these were the tries to pay it, and the next visit finds an empty cart and no trace of the card. */
async function expectOutcome(page: Page, gateway: string, ...statuses: string[]): Promise<void> {
  const id = await landedOrder(page);
  await expect(page.locator('app-order-card')).toBeVisible();
  await expect(overlay(page)).toBeHidden();
  await expect(page.locator('.bag-count')).toBeHidden();
  // The list must match in length and order, so an additional try fails the test as much as a
  // missing one. For 'declined', 'paid' exactly two entries of this gateway are expected.
  expect(await ledgerOf(page, id)).toMatchObject(statuses.map((status) => ({ gateway, status })));
  // Takes the store from the address of the order's page: /store/504/ leads back to the menu of
  // 504. The address must therefore still name a store at this point.
  await page.goto(menuOf(Number(/store\/(\d+)/.exec(page.url())![1])));
  // The dishes are awaited first, because a hidden count proves nothing on a page that is still
  // empty.
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(page.locator('.bag-count')).toBeHidden();
  // Looks through cookies, local storage and IndexedDB for tokens and for the beginnings of two
  // card numbers, with or without a blank in them.
  expect(JSON.stringify(await page.context().storageState({ indexedDB: true }))).not.toMatch(
    /tok_|4000 ?0000|4242 ?4242/,
  );
}

test.describe('a card by token', () => {
  // The third entry is the function that types the card, since globalblue has its fields in frames
  // and the other two have them in the page.
  for (const [gateway, at, type] of [
    ['omise', OMISE, typeCard],
    ['paymaya', MAYA, typeCard],
    ['globalblue', GLOBAL_BLUE, typeHostedCard],
  ] as const)
    test(`${gateway} declines one card, and takes another through the bank, also after a step back`, async ({
      page,
      problems,
    }) => {
      problems.expect('menu/order.json');
      await checkOut(page, menuOf(504));
      // The check runs with the fields open and filled, before Apply closes the step.
      await placeOrder(page, at, async () => {
        await type(page, DECLINED);
        await checkAccessibility(page, 'app-payment-step');
      });
      await expect(alert(page)).toContainText('Your card was declined');
      await button(page, 'OK').click();

      // The method stays as it was, and the declined number may still be in its field. typeCard
      // would add its keys to it, so the field is cleared; the hosted fields are overwritten by
      // fill.
      await placeOrder(page, undefined, async () => {
        if (type === typeCard) await paymentStep(page).getByLabel('Card number').clear();
        await type(page, CHALLENGED);
      });
      await expect(button(page, 'Pay')).toBeVisible();
      // The guest leaves at the bank's question. The cart must still hold both dishes, and this
      // try appears as 'replaced' in the ledger once the next one is made.
      await page.goBack();
      await expect(page.locator('.bag-count')).toHaveText('2');

      await openCheckout(page);
      await placeOrder(page, at, () => type(page, CHALLENGED));
      await button(page, 'Pay').click();
      // One status for each card entered: the declined one, the one left at the bank, and the one
      // confirmed.
      await expectOutcome(page, gateway, 'declined', 'replaced', 'paid');
    });

  test("Xendit's 3-D Secure ignores the page's own word, and ends in one order", async ({ page }) => {
    await checkOut(page, menuOf(504));
    await placeOrder(page, XENDIT, () => typeCard(page, CHALLENGED));
    const bank = page.frameLocator('.exidit-verify iframe');
    await expect(bank.getByText('Is this your payment?')).toBeVisible();
    // The page sends itself the word 'success', and 300 ms after it is heard the test goes on. The
    // app has had time to react by then, and the bank's question must still be open to be
    // confirmed.
    await page.evaluate(
      () =>
        new Promise((heard) => {
          addEventListener('message', () => setTimeout(heard, 300));
          postMessage('success', '*');
        }),
    );
    await bank.getByRole('button', { name: 'Confirm' }).click();
    await expectOutcome(page, 'xendit', 'paid');
  });

  test("a member reads Maya's terms, and pays with the card once it is saved", async ({ page }) => {
    // One address for both rounds keeps the same member, whose card from the first round is needed
    // in the second.
    const menu = signedIn(menuOf(504), ownMember());
    const checkOutAsMember = async () => {
      await fillCart(page, menu);
      await openCheckout(page);
    };
    await checkOutAsMember();
    // The e-wallet stands first.
    await placeOrder(page, MAYA + 1, async () => {
      await button(page, 'Use a new card').click();
      await expect(button(page, 'Terms for saved cards')).toBeVisible();
      await typeCard(page, '4111 1111 1111 1111');
    });
    await expectOutcome(page, 'paymaya', 'paid');

    await checkOutAsMember();
    // The saved card is picked by its last four digits, and no card field is filled in this time.
    await placeOrder(page, MAYA + 1, () => paymentStep(page).getByRole('radio', { name: /1111/ }).check());
    await expectOutcome(page, 'paymaya', 'paid');
  });

  test("Omise's Google Pay can be closed, then pays", async ({ page }) => {
    await checkOut(page, menuOf(504, '?playDevice=android'));
    await applyPayment(page, 'Google Pay');
    const sheet = page.getByRole('dialog', { name: 'Google Pay' });
    await button(page, 'Pay with Google Pay').click();
    await sheet.getByRole('button', { name: 'Cancel' }).click();
    await button(page, 'Pay with Google Pay').click();
    await expect(sheet).toContainText('SGD 26.40');
    await sheet.getByRole('button', { name: 'Pay' }).click();
    // Closing the sheet leaves no entry in the ledger: the second tap's payment is the only one.
    await expectOutcome(page, 'omise', 'paid');
  });

  for (const [name, at] of [
    ['code', QRIS],
    ['transfer', TRANSFER],
  ] as const)
    test(`Xendit's ${name} leaves one open payment`, async ({ page }) => {
      await checkOut(page, menuOf(504));
      // Listens before the order is sent, so that the answer can't be missed. The id is taken from
      // it because the guest stays on the page of the pending order.
      const answer = page.waitForResponse('**/menu/order.json?*');
      await placeOrder(page, at);
      await expect(page).toHaveURL(/504\/pendingOrder/);
      const { id } = (await (await answer).json()).data;
      expect(await ledgerOf(page, id)).toMatchObject([{ gateway: 'xendit', status: 'open' }]);
    });
});

for (const [gateway, fields, script] of [
  ['mpgs', { merchantId: 'DEMO1' }, 'session.js'],
  ['globalblue', { apikey: 'demo' }, 'global-blue.js'],
] as const)
  test(`a tap waits, for all to see, for the card fields of ${gateway}, also at another try`, async ({
    page,
    problems,
  }) => {
    problems.expect(script);
    // Each request for the script puts in its own function here. The first end therefore settles
    // the first try, and the second one settles the request that 'Try again' causes.
    let end: (how: 'abort' | 'continue') => void = () => {};
    await page.route(`**/${script}`, async (route) => {
      const how = await new Promise<'abort' | 'continue'>((resolve) => (end = resolve));
      // The word is the name of the method to call, so 'abort' drops the request and 'continue'
      // lets it through.
      await route[how]();
    });
    await offerOnly(page, { gateway, method: 'creditcard', ...fields });
    await page.goto(signedIn('/crm/brand/10/membership/purchase/checkout/6004', ownMember()));
    // Only with mpgs does the page need this tap before it asks for the card fields.
    if (gateway === 'mpgs') await page.getByText('Use a new card').click();
    const pay = button(page, 'Purchase ($48.00)');

    await pay.click();
    // The attribute shows that the tap is kept while the fields load. It must go when the script
    // fails, and come back with the tap at the next try.
    await expect(pay).toHaveAttribute('data-awaited');
    end('abort');
    await expect(pay).not.toHaveAttribute('data-awaited');
    await button(page, 'Try again').click();
    await pay.click();
    await expect(pay).toHaveAttribute('data-awaited');
    end('continue');
    // The frame appears only after the script has been let through, and fill waits for it.
    await page.frameLocator('iframe').first().getByRole('textbox').fill(PAYS);
    await expect(pay).not.toHaveAttribute('data-awaited');
  });

test.describe("Adyen's drop-in", () => {
  // The method stays as it is in store 503, and the card is entered only later, in the drop-in.
  const openDropIn = async (page: Page) => {
    await checkOut(page, menuOf(503));
    await placeOrder(page);
  };
  const payWith = async (page: Page, number: string) => {
    await enterCard(page, number);
    await button(page, 'Pay').click();
  };

  test('is ready again after a declined card, and takes another through 3-D Secure', async ({
    page,
    problems,
  }) => {
    problems.expect('menu/order.json');
    await openDropIn(page);
    await payWith(page, DECLINED);
    await expect(alert(page)).toContainText('Your card was declined');
    await button(page, 'OK').click();

    // Nothing opens the drop-in anew after the refusal, so it must have become usable again by
    // itself.
    await payWith(page, CHALLENGED);
    await expect(button(page, 'Confirm')).toBeVisible();
    // While the bank's question is open, the guest can't close the dialog.
    await expect(button(page, 'Close')).toBeHidden();
    await button(page, 'Confirm').click();
    await expectOutcome(page, 'adyen', 'declined', 'paid');
  });

  test('can be closed when the details fail, and the cart is paid anew', async ({ page, problems }) => {
    problems.expect('adyen/details');
    problems.expect('The guest is told about');
    // Installed before the page loads, so that its timers run on a clock which the test can move.
    await page.clock.install();
    await page.route('**/adyen/details?*', (route) => route.fulfill({ status: 500, json: {} }));
    await openDropIn(page);
    await payWith(page, CHALLENGED);
    await button(page, 'Confirm').click();
    await button(page, 'OK').click();
    await button(page, 'Close').click();

    // Moves the page's timers on by three seconds without waiting for them.
    await page.clock.fastForward(3000);
    await placeOrderButton(page).click();
    await expect(button(page, 'Close')).toBeVisible();
    // The route for the details goes on failing, so the second card is one that is paid without a
    // question from the bank.
    await payWith(page, PAYS);
    await expectOutcome(page, 'adyen', 'replaced', 'paid');
  });

  test('closes when the price has changed, so that the guest sees the new sum first', async ({
    page,
    problems,
  }) => {
    problems.expect('menu/order.json');
    await openDropIn(page);
    // Only one order is refused, and the next would reach the backend. Both routes are set up
    // after the drop-in has opened, so it still stands there with the old price.
    await page.route(
      '**/menu/order.json*',
      (route) => route.fulfill({ status: 409, json: { message: 'The price has changed' } }),
      { times: 1 },
    );
    await page.route('**/menu/calculate.json*', async (route) => {
      // Takes the real answer and changes just the two sums to 30, so the rest of the calculation
      // stays as the backend made it.
      const response = await route.fetch();
      const json = await response.json();
      json.data.grandTotal = json.data.chargeAmount = 30;
      await route.fulfill({ response, json });
    });
    await payWith(page, PAYS);
    await dismiss(page, 'The price has changed');
    // The second try must not charge the new sum unseen: the dialog closes, the guest is told, and
    // the order button shows 30.00.
    await payWith(page, PAYS);
    await expect(page.locator('app-adyen-payment-dialog')).toBeHidden();
    await dismiss(page, 'Your total has changed');
    await expect(placeOrderButton(page)).toContainText('30.00');
    await expect(overlay(page)).toBeHidden();
  });

  test("keeps the cart of a guest who steps back when the bank's code doesn't come", async ({ page }) => {
    await openDropIn(page);
    await payWith(page, CHALLENGED_LATER);
    await expect(button(page, 'Confirm')).toBeVisible();
    await page.goBack();
    await expect(page.locator('app-adyen-payment-dialog')).toBeHidden();
    // A fresh load shows that the cart has outlived both the step back and the page itself. The
    // contact is filled in again after it.
    await page.goto(menuOf(503));
    await expect(page.locator('.bag-count')).toHaveText('2');

    await openCheckout(page);
    await fillContact(page);
    await placeOrder(page);
    await payWith(page, CHALLENGED_LATER);
    await button(page, 'Confirm').click();
    // The try that was left at the bank counts as 'replaced', and the new one is paid.
    await expectOutcome(page, 'adyen', 'replaced', 'paid');
  });

  test('tells of a script and of methods that fail, then leads to a wallet', async ({ page, problems }) => {
    for (const part of ['adyen.js', 'pay/config.json', 'The guest is told about']) problems.expect(part);
    await page.route('**/adyen.js', (route) => route.abort());
    // Runs out after one request, while the route for the script stays until it is lifted below.
    await page.route('**/pay/config.json?*', (route) => route.abort(), { times: 1 });
    await openDropIn(page);
    await expect(alert(page)).toContainText('could not be opened');
    await button(page, 'OK').click();

    await page.unroute('**/adyen.js');
    // The script is back, yet this second tap still ends in a message and a closed dialog. Only
    // the third one reaches the methods.
    await placeOrderButton(page).click();
    await button(page, 'OK').click();
    await expect(page.locator('app-adyen-payment-dialog')).toBeHidden();

    await placeOrderButton(page).click();
    await button(page, 'Continue to GrabPay').click();
    await button(page, 'Pay').click();
    // The openings that failed have left no try in the ledger.
    await expectOutcome(page, 'adyen', 'paid');
  });

  test('leaves the checkout free when the line drops before it is there', async ({ page, problems }) => {
    for (const part of ['ERR_INTERNET_DISCONNECTED', 'dynamically imported']) problems.allow(part);
    await checkOut(page, menuOf(503));
    // Set up after the checkout is there, so only code that is fetched from now on fails.
    await page.route('**/chunk-*.js', (route) => route.abort('internetdisconnected'));
    await placeOrder(page);
    await expect(button(page, 'Reload')).toBeVisible();
    // An overlay left standing would cover the checkout and the button to reload.
    await expect(overlay(page)).toBeHidden();
  });

  test("pays in Alipay's own sheet inside its mini-program", async ({ page }) => {
    await checkOut(page, menuOf(503, '?playDevice=alipay-cn'));
    await placeOrder(page);
    // The list with one text demands that this is the only button in the container.
    await expect(page.locator('#dropin-container').getByRole('button')).toHaveText(['Continue to Alipay']);
    await button(page, 'Continue to Alipay').click();
    await button(page, 'Pay').click();
    await expectOutcome(page, 'adyen', 'paid');
  });
});

// Each entry holds the device for the address, the gateway expected in the ledger, and the name of
// the wallet's dialog.
for (const [device, gateway, component] of [
  ['gcash', 'gcash', 'GCash'],
  ['chope', 'chope', 'Chope'],
  ['alipay-hk', 'eft-hk', 'AlipayHK'],
  ['wechat', 'eft', 'WeChat'],
])
  test(`inside ${component} the payment is cancelled once, then paid`, async ({ page }) => {
    await page.clock.install();
    await checkOut(page, menuOf(506, `?playDevice=${device}`));
    // The wallet's own method stands last.
    await placeOrder(page, -1);
    // With alipay-hk the cancellation is told in a dialog of the browser, so the listener has to
    // be there before the tap on Cancel. For the others told is false, and the message in the page
    // is closed with OK.
    const told = device === 'alipay-hk' && page.waitForEvent('dialog').then((own) => own.dismiss());
    await button(page, 'Cancel').click();
    await (told || button(page, 'OK').click());

    await page.clock.fastForward(3000);
    await placeOrderButton(page).click();
    await expect(page.getByRole('dialog', { name: component })).toContainText('SGD 26.40');
    await button(page, 'Pay').click();
    // Both tries belong to the same order: the cancelled one is kept, and the paid one follows it.
    await expectOutcome(page, gateway, 'cancelled', 'paid');
  });

test('an address that would run code leaves no overlay behind', async ({ page }) => {
  // The order really goes to the backend, and of its answer only the payment address is replaced.
  // The spread keeps the other fields of the charge.
  await page.route('**/menu/order.json?*', async (route) => {
    const { data, charge } = await (await route.fetch()).json();
    await route.fulfill({ json: { data, charge: { ...charge, paymentUrl: 'javascript:alert(1)' } } });
  });
  await checkOut(page, menuOf(506));
  await placeOrder(page);
  // The app has to tell the guest that the payment can't be opened, and give the checkout free
  // again.
  await expect(alert(page)).toContainText('could not be opened');
  await expect(overlay(page)).toBeHidden();
});
