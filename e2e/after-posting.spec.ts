/*
 * Follows an order from the moment it is posted until its payment is settled, given up or out of
 * time. The helpers at the top fill a cart, open the checkout, pay and give the order's id. The
 * tests then change the order's state through the demo's own route or press buttons on the bank's
 * page, and look at where the guest lands, what is left in the cart and which charges the ledger
 * holds. The browser's clock is installed before the first page opens, so polls and deadlines can
 * be reached without waiting for them.
 */
import type { Page } from '@playwright/test';
import { CHALLENGED, PAYS, enterHostedCard, ledgerOf, payWithoutWayBack } from './card-steps';
import { applyPayment, fillCart, fillContact, openCheckout, placeOrderButton } from './checkout-steps';
import { checkAccessibility, expect, signedIn, test } from './shop';
import { alert, button } from './steps';
import { copyOf, drive, landedId, nextPoll } from './tracking-steps';

const MENU = '/order/store/603/mode/takeaway';
/**
 * The bank's buttons sit in an iframe, so a locator on the page itself wouldn't find them.
 */
const bank = (page: Page, name: string) =>
  page.frameLocator('app-secure-frame iframe').getByRole('button', { name });

/** The id of the posted order. */
async function pay(page: Page, method: string, enter?: () => Promise<void>): Promise<number> {
  await fillContact(page);
  await applyPayment(page, method, enter);
  // The wait is set up before the click and awaited after it. Set up later, it could miss a quick
  // answer and hang until the timeout.
  const answer = page.waitForResponse('**/menu/order.json?*');
  await placeOrderButton(page).click();
  return (await (await answer).json()).data.id;
}

async function order(page: Page, method: string, enter?: () => Promise<void>, menu = MENU): Promise<number> {
  // Has to come before the first page load, so that the app's timers and dates run on the clock
  // that the tests move. Time passes normally until a test fast-forwards it.
  await page.clock.install();
  await fillCart(page, menu);
  await openCheckout(page);
  return pay(page, method, enter);
}

async function expectEmptyCart(page: Page): Promise<void> {
  await page.goto(MENU);
  // The dishes must be in view first. On a page that is still loading the count is hidden as well,
  // and the next check would pass too early.
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(page.locator('.bag-count')).toBeHidden();
}

test.describe('a payment by code or transfer', { tag: '@phone' }, () => {
  test('opens the order once it is paid, and the way back shows no code', async ({ page }) => {
    const id = await order(page, 'PayNow');
    const code = page.locator('#paynowQrcode');
    await expect(code).toBeVisible();
    await expect(button(page, 'Back')).toBeHidden();
    await checkAccessibility(page);
    const polled = page.waitForResponse(`**/menu/order/${id}.json*`);
    await nextPoll(page);
    // One poll has been answered while the order is unpaid, and the code has to survive it.
    await polled;
    await expect(code).toBeVisible();

    await drive(page, id, { paid: true, status: 'paid' });
    expect(await landedId(page)).toBe(id);
    await page.goBack();
    await expect(page.locator('app-item-card').first()).toBeVisible();
    await expect(page.locator('.bag-count')).toBeHidden();
    // The count was hidden on going back. Opening the menu afresh shows that the cart stays empty
    // after a full load too, not just in the page that was still in memory.
    await expectEmptyCart(page);
  });

  test('leads to the order when the code is worth nothing any more, and the cart stays', async ({ page }) => {
    const id = await order(page, 'PayNow');
    await expect(page.locator('#paynowQrcode')).toBeVisible();
    await drive(page, id, { status: 'failed' });
    expect(await landedId(page)).toBe(id);
    await expect(page.locator('.order-status')).toHaveText('Failed');
    // A failed payment leads to the order just as a paid one does, but the two items stay in the
    // cart for another try.
    await expect(page.locator('.bag-count')).toHaveText('2');
  });

  test('shows its code again when the tab was dropped, and the order when that has been paid meanwhile', async ({
    page,
    problems,
  }) => {
    const id = await order(page, 'PayNow');
    const code = page.locator('#paynowQrcode');
    await expect(code).toBeVisible();
    problems.expect(`/menu/order/${id}.json`);
    // Fails one status request only. After the reload the code has to come back although the first
    // question about the order gets no answer.
    await page.route(`**/menu/order/${id}.json*`, (route) => route.abort(), { times: 1 });
    await page.reload();
    await expect(code).toBeVisible();
    // Marks the order as paid directly at the backend, so it is the reload that has to find out.
    await page.request.post(`/api/demo/orders/${id}.json`, { data: { paid: true, status: 'paid' } });
    await page.reload();
    expect(await landedId(page)).toBe(id);
    await page.goBack();
    await expect(page.locator('app-item-card').first()).toBeVisible();
    await expect(page.locator('.bag-count')).toBeHidden();
  });

  test('leads from the menu to the order that was paid after the tab had been dropped', async ({ page }) => {
    const id = await order(page, 'PayNow');
    await expect(page.locator('#paynowQrcode')).toBeVisible();
    await page.goto(MENU);
    await expect(page.locator('.bag-count')).toHaveText('2');
    await page.request.post(`/api/demo/orders/${id}.json`, { data: { paid: true, status: 'paid' } });
    // One poll may not be enough for the page to move on, so poll and check are repeated as a pair
    // until the address fits.
    await expect(async () => {
      await nextPoll(page);
      expect(page.url()).toContain(`/order/${id}`);
    }).toPass();
    await page.goBack();
    await expect(page.locator('app-item-card').first()).toBeVisible();
    await expect(page.locator('.bag-count')).toBeHidden();
  });

  // The second selector is a text pattern: 8808 followed by at least one digit, which is how the
  // account number is recognised on the page.
  for (const [method, code] of [
    ['PayNow', '#paynowQrcode'],
    ['Bank transfer', 'text=/8808\\d+/'],
  ])
    test(`by ${method} is found again in a new tab, before the same cart is paid once more`, async ({
      page,
      context,
    }) => {
      const id = await order(page, method);
      await expect(page.locator(code)).toBeVisible();
      // Keeps the demo from confirming it by itself.
      await page.request.post(`/api/demo/orders/${id}.json`, { data: {} });
      // Closing the tab drops its sessionStorage, while localStorage and cookies are shared within
      // the context. What leads the new tab back to the order can't hang on the old tab.
      await page.close();
      const next = await context.newPage();
      await next.goto(MENU);
      await expect(next.getByRole('dialog')).toContainText('Payment still in progress');
      // The dialog has to outlast this pause. Had it closed by itself, the click below would find
      // no button.
      await next.waitForTimeout(800);
      await button(next, 'Order Details').click();
      await expect(next.locator(code)).toBeVisible();
      await next.request.post(`/api/demo/orders/${id}.json`, { data: { paid: true, status: 'paid' } });
      expect(await landedId(next)).toBe(id);
      await expectEmptyCart(next);
    });

  test("is shown under its own restaurant's name when another one's menu is open", async ({
    page,
    context,
  }) => {
    const id = await order(page, 'PayNow');
    // Reads the value set inline on the root element. It serves as the mark of a restaurant's
    // look: different while the other menu is open, and the same as at first once the order has
    // opened.
    const colour = (tab: Page) => tab.evaluate(() => document.documentElement.style.getPropertyValue('--P'));
    await expect(page.locator('#paynowQrcode')).toBeVisible();
    const own = await colour(page);
    await page.request.post(`/api/demo/orders/${id}.json`, { data: {} });
    await page.close();
    const next = await context.newPage();
    await next.goto('/order/store/2020/mode/takeaway');
    await expect(next.getByRole('dialog')).toContainText('Studio: codes and 3-D Secure');
    expect(await colour(next)).not.toBe(own);
    await next.waitForTimeout(800);
    await button(next, 'Order Details').click();
    await expect(next.locator('#paynowQrcode')).toBeVisible();
    await expect(next.getByRole('heading', { level: 1 })).toHaveText('Studio: codes and 3-D Secure');
    await next.request.post(`/api/demo/orders/${id}.json`, { data: { paid: true, status: 'paid' } });
    expect(await landedId(next)).toBe(id);
    expect(await colour(next)).toBe(own);
  });

  // With false the guest leaves before paying, and the ledger ends as replaced, paid: the first
  // charge is given up for the second. With true the money has gone through but the way back was
  // not taken, and a single paid charge must remain.
  for (const [when, isPaid] of [
    ['before it was paid', false],
    ['once it was paid', true],
  ] as const)
    test(`on PayMe's page is charged once when its tab is closed ${when}`, async ({ page, context }) => {
      await fillCart(page, MENU);
      await openCheckout(page);
      await fillContact(page);
      await applyPayment(page, 'PayMe');
      await placeOrderButton(page).click();
      await expect(button(page, 'Pay')).toBeVisible();
      if (isPaid) await payWithoutWayBack(page);
      await page.close();
      const next = await context.newPage();
      await next.goto(MENU);
      // Only the unpaid case has to go through the checkout again, with the two items still in the
      // cart. In the paid case opening the menu is enough to land on the order.
      if (!isPaid) {
        await expect(next.locator('.bag-count')).toHaveText('2');
        await openCheckout(next);
        await fillContact(next);
        await applyPayment(next, 'PayMe');
        await placeOrderButton(next).click();
        await button(next, 'Pay').click();
      }
      const charges = await ledgerOf(next, await landedId(next));
      expect(charges.map(({ status }) => status)).toEqual(isPaid ? ['paid'] : ['replaced', 'paid']);
      await expectEmptyCart(next);
    });

  test("shows the gateway's code, whatever the link that the guest came by says", async ({ page }) => {
    // The undefined skips the card step so that the menu address can be given. Its query tries to
    // pass off a title and a code of its own, and neither may show up in place of the gateway's.
    await order(page, 'QRIS', undefined, `${MENU}?isXenditDetail=true&qrCodeTitle=Thief&qrData=x`);
    await expect(page.getByRole('img', { name: 'QR code to pay with' })).toBeVisible();
    await expect(page.getByRole('main')).toContainText('Scan this QR');
    await expect(page.getByRole('main')).not.toContainText(/Thief|account/);
  });

  test('gives the account number, and says when the time is up', async ({ page, context }) => {
    // Needed because the test reads back what the copy button has put on the clipboard.
    await context.grantPermissions(['clipboard-read', 'clipboard-write']);
    const id = await order(page, 'Bank transfer');
    await page.request.post(`/api/demo/orders/${id}.json`, { data: {} });
    // The time limit is ten minutes and the check runs in its first ten seconds, so the timer
    // shows between 9 min 50 s and 9 min 59 s.
    await expect(page.getByRole('timer')).toContainText(/9 min 5\d s/);
    await button(page, 'copy').click();
    const copied = await page.evaluate(() => navigator.clipboard.readText());
    expect(copied).toMatch(/^8808\d+$/);
    await expect(page.getByRole('main')).toContainText(copied);
    // Browsers drop the tab while its guest types the number into the bank's app.
    await page.clock.fastForward('02:00');
    await page.reload();
    await expect(page.getByRole('main')).toContainText(copied);
    // Ten minutes less the two skipped and a few seconds spent is 7 min 5x s. The deadline is that
    // of the order: a countdown begun anew by the reload would show 9 min.
    await expect(page.getByRole('timer')).toContainText('7 min');
    await page.clock.fastForward('10:00');
    await expect(alert(page)).toContainText('Time is up');
  });
});

test("PayMe's code expires, and the checkout is still there", { tag: '@desktop' }, async ({ page }) => {
  const id = await order(page, 'PayMe');
  await page.request.post(`/api/demo/orders/${id}.json`, { data: {} });
  // Less than a minute is left from the start, so skipping 61 seconds is sure to pass the end.
  await expect(page.getByRole('timer')).toContainText('0m: 5');
  await expect(page.getByRole('main')).toContainText('SGD26.4');
  await page.clock.fastForward('01:01');
  await expect(page.getByRole('alert')).toContainText('expired');
  await button(page, 'Back').click();
  // The price on the button shows that the cart and the checkout have outlived the expired code.
  await expect(placeOrderButton(page)).toContainText('26.40');
});

test.describe('the 3-D Secure check', { tag: '@phone' }, () => {
  // Gives a function and not a promise, because the card can be entered only when applyPayment
  // calls for it.
  const challenged = (page: Page) => () => enterHostedCard(page, CHALLENGED, '34');

  test('asks before it is left, returns to the cart when declined, and opens the paid order', async ({
    page,
  }) => {
    await order(page, 'Credit card', challenged(page));
    await expect(bank(page, 'Pay')).toBeVisible();
    // The page sends this message to itself; it doesn't come from the bank. It must not end the
    // check, and the address still has to be that of the check after the question is cancelled.
    await page.evaluate(() => postMessage('success', '*'));
    await page.evaluate(() => history.back());
    await expect(alert(page)).toContainText('in progress');
    await button(page, 'Cancel').click();
    await expect(page).toHaveURL(/secure-verify/);

    await bank(page, 'Decline').click();
    await expect(alert(page)).toContainText('cancelled');
    await button(page, 'OK').click();
    await expect(placeOrderButton(page)).toContainText('26.40');

    // Uses pay and not order, as the cart and the checkout are still there after the decline.
    const id = await pay(page, 'Credit card', challenged(page));
    await bank(page, 'Pay').click();
    expect(await landedId(page)).toBe(id);
    // Both tries stand in the ledger of one order, so the second payment has gone on with the
    // order of the first instead of posting another.
    expect((await ledgerOf(page, id)).map(({ status }) => status)).toEqual(['declined', 'paid']);
    await expectEmptyCart(page);
  });

  test("of the gateway's second version ends in one charge", async ({ page }) => {
    const id = await order(
      page,
      'American Express',
      () => enterHostedCard(page, CHALLENGED),
      '/order/store/502/mode/takeaway',
    );
    await bank(page, 'Pay').click();
    expect(await landedId(page)).toBe(id);
    // An array in toMatchObject has to match in length too, so this also says that there is
    // exactly one charge.
    expect(await ledgerOf(page, id)).toMatchObject([{ gateway: 'mpgsV2', status: 'paid' }]);
  });

  test('can be left, and the cart stays', async ({ page }) => {
    await order(page, 'Credit card', challenged(page));
    await expect(bank(page, 'Pay')).toBeVisible();
    await page.evaluate(() => history.back());
    await button(page, 'OK').click();
    await expect(placeOrderButton(page)).toContainText('26.40');
  });

  test('can be left when its answer is lost, and the next try is not charged again', async ({ page }) => {
    const id = await order(page, 'Credit card', challenged(page));
    await page.route('**/bank-decision*', async (route) => {
      // Lets the decision reach the backend but doesn't follow its redirect. Together with the
      // abort below, the money is taken while the browser learns nothing of it.
      await route.fetch({ maxRedirects: 0 });
      await route.abort();
    });
    await bank(page, 'Pay').click();
    await expect(bank(page, 'Pay')).toHaveCount(0);
    await button(page, 'Back').click();
    await button(page, 'OK').click();
    await expect(placeOrderButton(page)).toContainText('26.40');
    // This card is entered without a bank check to follow. The guest lands on the same id with one
    // paid charge, so the backend has recognised the earlier payment instead of charging the new
    // card.
    await pay(page, 'Credit card', () => enterHostedCard(page, PAYS, '34'));
    expect(await landedId(page)).toBe(id);
    expect(await ledgerOf(page, id)).toMatchObject([{ status: 'paid' }]);
  });

  test("of an earlier order's second payment returns to that order's sum", async ({ page }) => {
    const id = await copyOf(page, 6012, { storeId: 603 });
    await page.goto(signedIn(`/order/store/603/order/${id}`));
    await button(page, /Check Payment Status/i).click();
    await button(page, /Retry Payment/i).click();
    // A locator is looked up again at each use, so it still finds the button after the page has
    // been drawn anew on the way back from the bank.
    const pays = page.locator('app-action-bar .ui-btn-primary');
    const enterNewCard = async () => {
      await page.getByText('Use a new card').click();
      await challenged(page)();
    };
    await enterNewCard();
    const label = await pays.innerText();
    // Asks for an amount of at least 1.00: 12.50 fits and 0.00 doesn't. Without this, comparing
    // the label with itself later could pass on a button with no sum.
    expect(label).toMatch(/[1-9]\d*\.\d\d/);
    await pays.click();
    await bank(page, 'Decline').click();
    await button(page, 'OK').click();
    // The label was read as inner text, which follows the styles, so the comparison has to read it
    // in the same way.
    await expect(pays).toHaveText(label, { useInnerText: true });

    // The new card is asked for once more, as the declined one isn't carried over.
    await enterNewCard();
    await pays.click();
    await bank(page, 'Pay').click();
    expect(await landedId(page)).toBe(id);
  });
});
