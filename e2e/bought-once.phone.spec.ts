/*
 * Buys a tier, a fee, a top-up and a dish in a real browser, and checks what the buyer is told and
 * how often an order is taken. The table of sales feeds one scenario with two tabs of the same
 * context, two tests step back through the history after a payment at the bank, and the last loop
 * charges a card while the answers get lost. Where orders are counted, takenOrders has to start
 * before the first payment, since it sees only the responses that come after its call; the size of
 * its set is the verdict at the end.
 */
import type { Page } from '@playwright/test';
import { enterCard, landedOrder } from './card-steps';
import {
  applyPayment,
  fillCart,
  hideOrders,
  openCheckout,
  paymentStep,
  placeOrderButton,
} from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { alert, button, menuOf } from './steps';

const FEE = '/crm/brand/24/payment';
const BY_BANK = `${FEE}/eft-alipay;payment=alipay;gateway=eft`;
const TIERS = '/crm/brand/10/membership/purchase';

const buyTier = (page: Page) => button(page, 'Purchase ($48.00)');
const topUp = (page: Page) => page.getByTestId('pay-button');
const toppedUp = (page: Page) => page.locator('app-ewallet-top-up-status-page');
const receipt = (page: Page) => page.getByText('You have successfully purchased the membership.');

/** The orders that the backend has taken from now on, in all tabs. */
function takenOrders(page: Page): Set<number> {
  // An id that comes back in two answers counts once, so the size is the number of distinct
  // orders.
  const ids = new Set<number>();
  page.context().on('response', async (response) => {
    // A POST with "calculate" anywhere after order.json in its address is left out by the
    // lookahead and adds no id.
    if (response.request().method() === 'POST' && /menu\/order\.json(?!.*calculate)/.test(response.url()))
      ids.add((await response.json()).data.id);
  });
  return ids;
}

/**
 * Ends only when the card's digits are visible, so that the caller's tap on the pay button comes
 * after the card is there.
 */
async function chooseTopUp(page: Page): Promise<void> {
  await button(page, 'Top up').click();
  await button(page, 'Continue').click();
  await expect(page.getByText('**** 4242')).toBeVisible();
}

/**
 * One row of the two-tab test. enter brings a tab up to the payment without paying, pay merely
 * finds the button and leaves the click to the test, and told holds the assertion about the
 * outcome.
 */
interface Sale {
  page: string;
  member?: string;
  enter(page: Page): Promise<void>;
  pay(page: Page): ReturnType<typeof button>;
  told(page: Page): Promise<void>;
}

const sales: Record<string, Sale> = {
  'a tier': {
    page: `${TIERS}/checkout/6004`,
    enter: (page) => expect(page.getByText('**** 4242')).toBeVisible(),
    pay: buyTier,
    told: (page) => expect(receipt(page)).toBeVisible(),
  },
  'a fee': {
    page: `${FEE}/stripe-creditcard`,
    member: 'demo-unpaid',
    enter: enterCard,
    pay: (page) => button(page, 'Pay'),
    told: (page) => expect(page).toHaveURL('/crm/brand/24/membership'),
  },
  'a top-up': {
    page: '/crm/brand/10/ewallet/details',
    enter: chooseTopUp,
    pay: topUp,
    // Both amounts have to appear, the $10 before the $35.
    told: (page) => expect(toppedUp(page)).toContainText(/\$10.*\$35/),
  },
};

for (const [name, { page: path, member, enter, pay, told }] of Object.entries(sales))
  test(`${name} that one tab has bought is told by another, and not charged again`, async ({
    page,
    context,
  }) => {
    const orders = takenOrders(page);
    // A page of the same context shares cookies and storage with the first, which is why the
    // second tab opens the bare path below without signedIn.
    const other = await context.newPage();
    await page.goto(signedIn(path, ownMember(member)));
    await enter(page);
    await other.goto(path);
    await enter(other);
    // Both tabs already stand at the payment here. The second one therefore pays from a view that
    // is older than the purchase in the first.
    for (const tab of [page, other]) {
      await pay(tab).click();
      await told(tab);
    }
    expect(orders.size).toBe(1);
  });

test('two steps back after a tier was paid at the bank lead to its receipt, and the next to the tiers', async ({
  page,
}) => {
  await page.goto(signedIn(TIERS, ownMember()));
  await button(page, 'Purchase').click();
  await page.getByRole('radio', { name: /C2P/ }).click();
  await buyTier(page).click();
  // The wait is created before the click, because an answer that arrives earlier than its waiter
  // would be missed.
  const renewed = page.waitForResponse(/crm\/member\.json/);
  await button(page, 'Pay').click();
  const id = /\/order\/(\d+)/;
  await expect(receipt(page)).toBeVisible();
  const [, bought] = id.exec(page.url())!;
  // Waits for the whole body of the member's answer, so that stepping back doesn't cut it off.
  await (await renewed).finished();
  await page.goBack();
  await expect(button(page, 'Continue')).toBeVisible();
  await page.goBack();
  await expect(receipt(page)).toBeVisible();
  // The receipt after two steps back must be that of the same order: /order/123 before and
  // /order/124 now would fail.
  expect(id.exec(page.url())![1]).toBe(bought);
  await page.goBack();
  await expect(page.getByText('no membership for you to buy')).toBeVisible();
});

test('two steps back after a fee was paid at the bank say so; opened afresh, the page renews', async ({
  page,
}) => {
  await page.goto('/home/brand/24');
  await page.goto(signedIn(BY_BANK, ownMember('demo-unpaid')));
  await button(page, 'Activate membership').click();
  await button(page, 'Pay').click();
  // The waits run one after the other, so a member answer counts only if it follows the one of the
  // history.
  await page.waitForResponse(/menu\/history\.json/);
  // The app knows what was paid, and reads the member anew.
  await page.waitForResponse(/crm\/member\.json/);
  await page.goBack();
  await expect(button(page, 'Continue')).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'Payment successful' })).toBeVisible();
  // A full load drops what the running app held in memory, so the page now offers a renewal in
  // place of the success heading.
  await page.goto(BY_BANK);
  await button(page, 'Renew membership').click();
  await expect(button(page, 'Pay')).toBeVisible();
});

// With "as const" each row stays a tuple, and its functions keep their own types when the loop
// takes them apart.
for (const [name, prepare, pay, told] of [
  [
    'a top-up',
    async (page: Page) => {
      await page.goto(signedIn('/crm/brand/10/ewallet/details', ownMember()));
      await chooseTopUp(page);
    },
    topUp,
    (page: Page) => expect(toppedUp(page)).toContainText(/\$10.*\$35/),
  ],
  [
    'a dish',
    async (page: Page) => {
      await fillCart(page, signedIn(menuOf(414), ownMember()), ['Nasi Lemak']);
      await openCheckout(page);
      await applyPayment(page, 'Credit card', () => paymentStep(page).getByText('**** 4242').click());
    },
    placeOrderButton,
    landedOrder,
  ],
] as const)
  test(`${name} whose card was charged without an answer is looked for until it is told`, async ({
    page,
    problems,
  }) => {
    for (const lost of ['stripe/confirm', 'pay/verify.json', '/menu/history.json']) problems.expect(lost);
    const orders = takenOrders(page);
    await prepare(page);
    // The request does reach the backend through fetch, and only its answer is replaced by a 500.
    // The charge is thus made while the page sees a failure.
    await page.route('**/stripe/confirm*', async (route) => {
      await route.fetch();
      await route.fulfill({ status: 500 });
    });
    await page.route('**/pay/verify.json*', (route) => route.abort());
    const showOrders = await hideOrders(page);
    await pay(page).click();
    await expect(alert(page)).toContainText("We don't know yet");
    // From here on nothing is tapped: the app has to find the order by itself, and the alert has
    // to go away.
    await showOrders();
    await told(page);
    await expect(alert(page)).toHaveCount(0);
    expect(orders.size).toBe(1);
  });
