/*
 * Pays a membership fee by card, wallet and hosted page, and checks that it is taken once,
 * whatever fails on the way. A test signs in an unpaid member at a payment address, then lets the
 * order reach the server or puts another answer in its place. What the page tells is held against
 * the orders it posted and, where the outcome matters, against the status the server gives for the
 * member's token. In the phone app the payment is reached from within, and the calls to the shell
 * are read back as well.
 */
import type { Page } from '@playwright/test';
import { CHALLENGED, PAYS, enterCard, enterHostedCard } from './card-steps';
import { hideOrders } from './checkout-steps';
import { enterShell } from './shell';
import { checkAccessibility, expect, ownMember, signedIn, test } from './shop';
import { button, dismiss, goWithin } from './steps';
import { answerOnce, loseAnswer, postedOrders } from './wallet-steps';

const ORDER = /menu\/order\.json/;
/**
 * The semicolons carry parameters inside the path, so this can be put after any payment address as
 * it stands.
 */
const EFT = 'eft-alipay;payment=alipay;gateway=eft';
const ACTIVATE = 'Activate membership';

/** Gives the member's token. */
async function open(page: Page, path: string): Promise<string> {
  const token = ownMember('demo-unpaid');
  await page.goto(signedIn(`/crm/brand/24/payment/${path}`, token));
  return token;
}

/**
 * Asks the server itself, with the token as the session, so the result does not depend on what the
 * page believes.
 */
async function statusOf(page: Page, sid: string): Promise<string> {
  const answer = await page.request.get('/api/v1/crm/member.json', { headers: { sid } });
  return (await answer.json()).data.membership.status;
}

/**
 * Makes the paying step for a wallet: the named button opens a sheet, and Pay on that sheet
 * confirms it.
 */
const bySheet = (name: string) => async (page: Page) => {
  await button(page, name).click();
  await button(page, 'Pay').click();
};

/**
 * Wallets have no fields to fill, so enter is optional. The cards pay by a double click, which
 * lets the count of orders prove that two quick clicks make one payment.
 */
const ways: Record<string, { enter?(page: Page): Promise<void>; pay(page: Page): Promise<void> }> = {
  'stripe-creditcard': { enter: enterCard, pay: (page) => button(page, 'Pay').dblclick() },
  'mpgs-creditcard': {
    enter: (page) => enterHostedCard(page, PAYS, '34'),
    pay: (page) => button(page, ACTIVATE).dblclick(),
  },
  'mpgs-apple': { pay: bySheet('Apple Pay') },
  'mpgs-google': { pay: bySheet('Pay with Google Pay') },
};

for (const [path, { enter, pay }] of Object.entries(ways))
  test(`${path} tells of a failed post, then takes the fee once`, async ({ page, problems }) => {
    problems.expect('/menu/order.json');
    const orders = postedOrders(page);
    const token = await open(page, path);
    await enter?.(page);
    // Spent on the first post. The second try meets the real answer of the server.
    await answerOnce(page, ORDER, 500);
    await pay(page);
    await dismiss(page, 'Payment failed (500)');
    await checkAccessibility(page, 'app-payment-frame');
    // The card is not entered again: after a failed post its fields must still hold what was
    // typed.
    await pay(page);
    await expect(page).toHaveURL('/crm/brand/24/membership');
    // The two entries are the failed post and the one that took the fee. The length has to match,
    // so an extra post from a double click would be noticed.
    expect(orders).toMatchObject(Array(2).fill({ brandId: 24, type: 'membership', grandTotal: 20 }));
    expect(await statusOf(page, token)).toBe('active');
  });

for (const path of ['stripe-creditcard', 'mpgs-creditcard'])
  test(`${path} waits with its button for the card's fields`, async ({ page }) => {
    let load = () => {};
    // The executor runs at once and puts the real resolve into load, so calling load later lets
    // the held scripts go on.
    const mayLoad = new Promise<void>((resolve) => (load = resolve));
    await page.route(/(stripe|session)\.js/, (route) => mayLoad.then(() => route.continue()));
    const address = signedIn(`/crm/brand/24/payment/${path}`, ownMember('demo-unpaid'));
    // Waiting for the load event, as goto does by default, could hang on the scripts held back
    // here, so it returns as soon as the address is taken.
    await page.goto(address, { waitUntil: 'commit' });
    const pay = page.locator('[data-pays]');
    await expect(pay).toHaveAttribute('aria-busy', 'true');
    load();
    await expect(pay).toHaveAttribute('aria-busy', 'false');
  });

test('a fee whose answer was lost is not charged again, nor by a step back', async ({ page, problems }) => {
  for (const lost of ['/menu/order.json', '/menu/history.json']) problems.expect(lost);
  await hideOrders(page);
  // Gives the history a page before the payment, where the step back at the end has to arrive.
  await page.goto('/home/brand/24');
  const lost = await loseAnswer(page, ORDER);
  await open(page, 'stripe-creditcard');
  await enterCard(page);
  await button(page, 'Pay').click();
  await dismiss(page, "We don't know yet whether your payment");
  // Must be waiting before the click, or a quick answer could pass unseen.
  const answer = page.waitForResponse(ORDER);
  await button(page, 'Pay').click();
  // The same id as the order whose answer was lost: paying again finds the first order, already
  // paid, and makes no second one.
  expect((await (await answer).json()).data).toMatchObject({ id: lost[0], paid: true });
  await expect(page).toHaveURL('/crm/brand/24/membership');
  await page.goBack();
  await expect(page).toHaveURL('/home/brand/24');
});

test('who has paid when the line drops is told so, and does not pay again', async ({ page, problems }) => {
  problems.expect('ERR_INTERNET_DISCONNECTED');
  problems.allow('dynamically imported module');
  const orders = postedOrders(page);
  await open(page, 'stripe-creditcard');
  await enterCard(page);
  // Set after the payment page has loaded, so the order still goes out but the code for later
  // pages can't be fetched. The success has to be told with what is already there.
  await page.route('**/chunk-*', (route) => route.abort('internetdisconnected'));
  await button(page, 'Pay').click();
  await expect(page.getByText('Payment successful')).toBeVisible();
  await expect(page).toHaveURL('/crm/brand/24/membership');
  await page.unroute('**/chunk-*');
  // The test neither clicks nor reloads after the line is back, so the page has to show the
  // membership on its own.
  await expect(page.locator('.member-tier')).toBeVisible();
  expect(orders).toHaveLength(1);
});

test('a failed 3-D Secure can be tried again, and the sample can be closed', async ({ page }) => {
  // A frame locator looks the frame up at each use, so this one can be made before the frame
  // exists and serves the sample and both challenges.
  const bank = page.frameLocator('app-secure-frame iframe');
  // The slashes of the address are encoded to stay within one parameter. Decoded it is
  // /crm/brand/24/settings, where the payment must end instead of at the membership.
  await open(page, 'mpgs-creditcard;successUrl=%2Fcrm%2Fbrand%2F24%2Fsettings');
  await button(page, 'Debug').click();
  await expect(bank.getByText('A sample of 3-D Secure')).toBeVisible();
  // A click beside it counts once it can have been seen.
  await page.waitForTimeout(800);
  await page.mouse.click(4, 4);
  await enterHostedCard(page, CHALLENGED, '34');
  await button(page, ACTIVATE).click();
  await bank.getByRole('button', { name: 'Decline' }).click();
  await dismiss(page, 'use another card');
  // Another try opens a new challenge without the card being entered again.
  await button(page, ACTIVATE).click();
  await bank.getByRole('button', { name: 'Pay' }).click();
  await expect(page).toHaveURL('/crm/brand/24/settings');
});

for (const [decision, text, status] of [
  ['Pay', 'Payment successful', 'active'],
  ['Cancel', 'Payment failed', 'pending'],
] as const)
  test(`"${decision}" at the bank ends on "${text}"`, async ({ page }) => {
    const token = await open(page, EFT);
    await button(page, ACTIVATE).click();
    await button(page, decision).click();
    await expect(page.getByRole('heading', { name: text })).toBeVisible();
    // Cancelling has to leave the membership pending, not merely show the failure.
    expect(await statusOf(page, token)).toBe(status);
    await button(page, 'Go to my membership').click();
    await expect(page).toHaveURL(/modal:crm\/brand\/24\/membership/);
  });

test('the hosted page is opened only at a sound address, and not for a paid order', async ({ page }) => {
  await open(page, EFT);
  // Both answers come with status 200 and an unpaid order. The first has no address, the second a
  // script in its place, and each must end in a failure instead of leaving the page.
  for (const charge of [{}, { paymentUrl: 'javascript:alert(1)' }]) {
    await answerOnce(page, ORDER, 200, { data: { paid: false, charge } });
    await button(page, ACTIVATE).click();
    await dismiss(page, 'Payment failed');
  }
  // A paid order needs no hosted page, so success is shown although the answer has no address.
  // Going back must not offer the button again.
  await answerOnce(page, ORDER, 200, { data: { paid: true } });
  await button(page, ACTIVATE).click();
  await expect(page.getByRole('heading', { name: 'Payment successful' })).toBeVisible();
  await page.goBack();
  await expect(button(page, ACTIVATE)).toHaveCount(0);
});

test.describe('in the phone app', () => {
  /** The demo knows one installed app, which starts on its first page: this makes it that of brand 24. */
  async function openInShell(page: Page, path: string, platform?: 'android' | 'ios'): Promise<string> {
    const token = ownMember('demo-unpaid');
    await page.route('**/asset/init.json*', async (route) => {
      // Asks for the data of brand 24 and keeps the rest of the app's settings. The ampersand
      // counts on the address having a query already.
      const json = await (await route.fetch({ url: `${route.request().url()}&brandId=24` })).json();
      json.data.context.config.data.app = {
        ...json.data.context.config.data.app,
        enabledUniversalLinkFeature: true,
      };
      await route.fulfill({ json });
    });
    await enterShell(page, { member: { sessionId: token, name: 'Mei', language: 'en' } }, platform);
    await page.goto('/home/brand/24');
    await expect(button(page, 'My account')).toBeVisible();
    await goWithin(page, `/crm/brand/24/payment/${path}`);
    return token;
  }

  // Each call is kept as a name and its argument, and this gives the arguments for one name in
  // order. The name is handed over because code run in the page can't see the variables of the
  // test.
  const called = (page: Page, name: string) =>
    page.evaluate(
      (wanted) => window.shell.calls.filter(([each]) => each === wanted).map(([, given]) => given),
      name,
    );

  for (const [path, platform, name, operation, request] of [
    [
      'mpgs-apple',
      'ios',
      'Apple Pay',
      'Applepay',
      { options: { items: [{ amount: 20 }], currencyCode: 'SGD' } },
    ],
    ['mpgs-google', 'android', 'Pay with Google Pay', 'GooglePay', { total: 20, currency: 'SGD' }],
  ] as const)
    test(`${path} takes the fee with the phone's wallet`, async ({ page }) => {
      const token = await openInShell(page, path, platform);
      await button(page, name).click();
      await expect(page).toHaveURL('/crm/brand/24/membership');
      // One entry means that the wallet was asked once. Each platform has its own form for the
      // same 20 dollars.
      expect(await called(page, `${operation}.makePaymentRequest`)).toMatchObject([request]);
      // Apple Pay has to be told the outcome, exactly once. On Android the list must stay empty.
      expect(await called(page, 'Applepay.completeLastTransaction')).toEqual(
        platform === 'ios' ? [{ options: { paymentAuthorizationStatus: 'success' } }] : [],
      );
      expect(await statusOf(page, token)).toBe('active');
    });

  for (const [address, text] of [
    ['returnUrl', 'Payment successful'],
    ['cancelUrl', 'Payment failed'],
  ])
    test(`the link back from a wallet app ends on "${text}"`, async ({ page }) => {
      const orders = postedOrders(page);
      await page.clock.install();
      await openInShell(page, EFT);
      // Like a wallet's own scheme, this leaves the page where it is.
      await page.route('**/wallet-app', (route) => route.fulfill({ status: 204 }));
      const paymentUrl = new URL('/wallet-app', page.url()).href;
      await answerOnce(page, ORDER, 200, { data: { paid: false, charge: { paymentUrl } } });
      // Waiting starts before the click. Once this request has left, the order has been posted and
      // its return addresses can be read from it.
      const left = page.waitForRequest(paymentUrl);
      await button(page, ACTIVATE).click();
      await left;
      // Plays the wallet app opening the phone app by the link that the page itself had put into
      // the order.
      await page.evaluate((url) => window.shell.fire('appUrlOpen', { url }), orders[0].charge[address]);
      await expect(page.getByRole('heading', { name: text })).toBeVisible();
      // Other links that name a brand start an order a moment later.
      await page.clock.runFor(5000);
      await button(page, 'Go to my membership').click();
      await expect(page).toHaveURL(/payment\/status.*modal:crm\/brand\/24\/membership/);
    });
});

test('a fee paid over a page leaves that page for the step back', async ({ page }) => {
  await page.route('**/asset/init.json*', async (route) => {
    const json = await (await route.fetch()).json();
    // Each replace changes the first match only, so the first semicolon becomes a question mark
    // and the second an ampersand: eft-alipay?payment=alipay&gateway=eft.
    const pay = {
      title: 'Pay',
      route: `modal:crm/brand/24/payment/${EFT.replace(';', '?').replace(';', '&')}`,
    };
    json.data.context.config.data.nav = { 'navbar-menu': [pay] };
    await route.fulfill({ json });
  });
  // Stands before the home page in the history. If paying had used up the entry of the home page,
  // the step back would land here.
  await page.goto('/order/brand/24/order-history');
  await page.goto(signedIn('/home/brand/24', ownMember('demo-unpaid')));
  await expect(button(page, 'My account')).toBeVisible();
  await page.locator('.navbar-menu-btn').dispatchEvent('click');
  await answerOnce(page, ORDER, 200, { data: { paid: true } });
  await button(page, ACTIVATE).click();
  await expect(page.getByRole('heading', { name: 'Payment successful' })).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/home\/brand\/24/);
});

test('a guest must sign in to pay, but sees a result', async ({ page }) => {
  await page.goto('/crm/brand/24/payment/mpgs-creditcard');
  await expect(page.getByLabel('Password', { exact: true })).toBeVisible();
  // The result is read from the address alone, so it shows without a login.
  await page.goto('/brand/24/payment/status/failed?redirect=true');
  await expect(page.getByRole('heading', { name: 'Payment failed' })).toBeVisible();
});

test('a fee whose code was left is found again at the same page, which leads on once it is paid', async ({
  page,
}) => {
  const purchase = signedIn('/crm/brand/10/membership/purchase/checkout/6004', ownMember());
  await page.goto(purchase);
  await page.getByRole('radio', { name: 'PayNow', exact: true }).click();
  const posted = page.waitForResponse(/menu\/order\.json/);
  await button(page, /^Purchase/).click();
  const { id } = (await (await posted).json()).data;
  await expect(page.locator('#paynowQrcode')).toBeVisible();
  // Keeps the demo from confirming it by itself.
  await page.request.post(`/api/demo/orders/${id}.json`, { data: {} });
  await page.goBack();
  // The same address with the same member: the open order has to be found again, not a new one
  // made.
  await page.goto(purchase);
  await expect(page.getByRole('dialog')).toContainText('Payment still in progress');
  await page.waitForTimeout(800);
  await button(page, 'Order Details').click();
  await expect(page.locator('#paynowQrcode')).toBeVisible();
  // Marks the order as paid on the server only. The page showing the code must notice by itself
  // and lead on to the order.
  await page.request.post(`/api/demo/orders/${id}.json`, { data: { paid: true, status: 'paid' } });
  await expect(page).toHaveURL(new RegExp(`/order/${id}`));
});
