import type { Page } from '@playwright/test';
import { hostedPagePayments, walletAppPayments } from '../server/data/showcase/redirect-payments';
import {
  applyCode,
  applyPayment,
  fillCart,
  fillContact,
  hideOrders,
  openCheckout,
  passCart,
  placeOrderButton,
} from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { button, changeToDelivery, menuOf, savedAddress } from './steps';

const ORDER_PAGE = /\/order\/store\/\d+\/order\/(\d+)/;

const sumOf = (text: string) => Number(/\d+\.\d+/.exec(text)?.[0]);

async function reachCheckout(page: Page, storeId: number): Promise<void> {
  await fillCart(page, menuOf(storeId));
  await openCheckout(page);
  await fillContact(page);
}

/** The order on whose page the guest has landed, and what became of each try to pay it. */
async function outcome(page: Page) {
  await expect(page).toHaveURL(ORDER_PAGE);
  const id = ORDER_PAGE.exec(page.url())?.[1];
  const read = async (address: string) => (await (await page.request.get(address)).json()).data;
  return {
    order: await read(`/api/v1/menu/order/${id}.json`),
    ledger: await read(`/api/demo/pay/ledger?order=${id}`),
  };
}

test.describe('a payment outside the app', () => {
  for (const [storeId, payments] of [
    [505, hostedPagePayments],
    [506, walletAppPayments],
  ] as const)
    for (const [at, { id, gateway }] of payments.entries()) {
      // On a phone, only the app can open it.
      const onComputer = id === 'mpay/wechat-app';
      test(`by ${id} is charged once`, { tag: onComputer ? '@desktop' : '@phone' }, async ({ page }) => {
        await reachCheckout(page, storeId);
        await page
          .locator('#section-payment')
          .getByRole('button', { name: /payment method/i })
          .click();
        // Many of them go by the same name.
        const methods = page.locator('.payment-method').getByRole('radio');
        await (onComputer ? methods.filter({ hasText: 'WeChat' }) : methods.nth(at)).click();
        await button(page, 'Apply').click();
        const amount = sumOf(await placeOrderButton(page).innerText());
        const posted = page.waitForRequest('**/menu/order.json?*');
        await placeOrderButton(page).click();
        expect((await posted).postDataJSON().charge.id).toBe(id);

        await button(page, 'Pay').click();
        expect(await outcome(page)).toMatchObject({
          order: { paid: true },
          ledger: [{ gateway, amount, status: 'paid' }],
        });
      });
    }

  for (const method of ['Credit card (AsiaPay)', 'Ksher'])
    test(
      `leaves the page around a shop in a frame: ${method}`,
      { tag: '@phone' },
      async ({ page, baseURL }) => {
        const menu = `${baseURL}${menuOf(505)}`;
        const body = `<iframe name="shop" src="${menu}" style="width: 380px; height: 700px"></iframe>`;
        await page.route('http://blog.example/', (route) =>
          route.fulfill({ contentType: 'text/html', body }),
        );
        // As in an edition whose policy names that site.
        await page.route(menu, async (route) => {
          const response = await route.fetch();
          await route.fulfill({ response, headers: { 'content-type': 'text/html' } });
        });
        await page.goto('http://blog.example/');
        const shop = page.frame('shop') as unknown as Page;
        for (const name of ['Nasi Lemak', 'Paella for One'])
          await shop.locator('app-item-card').filter({ hasText: name }).first().locator('.add-btn').click();
        await passCart(shop);
        await fillContact(shop);
        await applyPayment(shop, method);
        await placeOrderButton(shop).click();
        await button(page, 'Pay').click();
        // The browser keeps what the shop has stored there apart from this window.
        await expect(page).toHaveURL(ORDER_PAGE);
        await expect(page.locator('app-order-card')).toBeVisible();
      },
    );

  test(
    'can be cancelled at the bank or left by the back button, and the cart stays',
    { tag: '@phone' },
    async ({ page }) => {
      const goToBank = async () => {
        await fillContact(page);
        await applyPayment(page, 'Credit card (AsiaPay)');
        await placeOrderButton(page).click();
        await expect(page.getByLabel('Fields received')).toContainText('Confirm');
      };
      await reachCheckout(page, 505);
      await goToBank();
      const amount = sumOf(await page.locator('strong').innerText());
      await button(page, 'Cancel').click();
      await expect(page.getByRole('alertdialog')).toContainText('canceled or failed');
      await button(page, 'OK').click();
      await expect(page).toHaveURL(/505\/mode\/takeaway$/);
      await expect(page.locator('.bag-count')).toHaveText('2');

      await openCheckout(page);
      await goToBank();
      await page.goBack();
      await expect(page.locator('.bag-count')).toHaveText('2');
      // The notice of the first try is not told again.
      expect(page.url()).not.toContain('cancel');
      await expect(page.locator('app-progress-layer')).toBeHidden();
      await openCheckout(page);

      await goToBank();
      await button(page, 'Pay').click();
      const { order, ledger } = await outcome(page);
      expect(order).toMatchObject({ paid: true, grandTotal: amount });
      expect(ledger.filter(({ status }: { status: string }) => status === 'paid')).toHaveLength(1);
    },
  );

  test(
    'is not paid again by a guest who never came back from the bank',
    { tag: '@phone' },
    async ({ page, problems }) => {
      problems.allow('/menu/history.json');
      const placeOrder = async () => {
        await applyPayment(page, 'Credit card (AsiaPay)');
        await placeOrderButton(page).click();
      };
      await reachCheckout(page, 505);
      await placeOrder();
      await expect(button(page, 'Pay')).toBeVisible();
      const id = Number(/Order (\d+)/.exec(await page.locator('main').innerText())?.[1]);
      const decision = (await page.locator('form').getAttribute('action'))!;
      await page.request.post(decision, { form: { decision: 'pay' }, maxRedirects: 0 });

      // Else the app leads to the paid order by itself.
      await hideOrders(page);
      await page.goto('/order/store/505/mode/takeaway');
      await expect(page.locator('.bag-count')).toHaveText('2');
      await openCheckout(page);
      await fillContact(page);
      await placeOrder();
      expect(await outcome(page)).toMatchObject({ order: { id, paid: true }, ledger: [{ status: 'paid' }] });
    },
  );
});

test.describe('without a gateway', { tag: '@phone' }, () => {
  test('a room that takes no charge says so, and another is charged after a confirmation', async ({
    page,
    problems,
  }) => {
    problems.expect('checkroomdetails.json');
    const payWithRoom = async (room: string) => {
      await applyPayment(page, 'Charge to room', async () => {
        await page.getByLabel('Room number').fill(room);
        await page.getByLabel('Last name').fill('Rahman');
      });
      await placeOrderButton(page).click();
    };
    await reachCheckout(page, 500);
    await payWithRoom('1209');
    await expect(page.getByRole('dialog', { name: 'Not charged to the room' })).toContainText(
      "This room can't be charged",
    );
    await button(page, 'Close').click();

    await payWithRoom('1208');
    await expect(page.getByRole('dialog', { name: 'Room details' })).toContainText('1208');
    await button(page, 'Confirm').dblclick({ delay: 60 });
    expect(await outcome(page)).toMatchObject({
      order: { paid: true },
      ledger: [{ gateway: 'pms', status: 'paid' }],
    });
  });

  test('the rider is told of the cash, which must cover the order', async ({ page, context }) => {
    await context.grantPermissions(['geolocation']);
    // The directory doesn't list this store.
    await page.route('**/shipping/availability.json*', (route) => {
      const address = new URL(route.request().url());
      address.searchParams.set('storeId', '500');
      return route.continue({ url: address.href });
    });
    await page.goto(signedIn(menuOf(500, 'takeaway?brandId=10'), ownMember()));
    await changeToDelivery(page);
    await savedAddress(page, 'Home').click();
    await page.locator('app-store-card').click();
    await expect(page).toHaveURL(/500\/mode\/delivery/);
    await fillCart(page, page.url());
    await openCheckout(page);
    await applyPayment(page, 'Cash on delivery', async () => {
      const cash = page.getByLabel('Cash you will hand over');
      await cash.fill('20');
      await cash.blur();
      await expect(page.getByText('This is less than the total')).toBeVisible();
      await expect(button(page, 'Apply')).toBeDisabled();
      await cash.fill('100');
    });
    await placeOrderButton(page).click();
    expect((await outcome(page)).order).toMatchObject({
      paid: false,
      payment: 'cod',
      codIntendedPayAmount: 100,
    });
  });

  test("PayNow's code is paid in the bank's list", async ({ page, context }) => {
    await reachCheckout(page, 500);
    await applyPayment(page, 'PayNow');
    const answer = page.waitForResponse('**/menu/order.json?*');
    await placeOrderButton(page).click();
    const { id } = (await (await answer).json()).data;
    await expect(page).toHaveURL(/500\/pendingOrder/);

    const bank = await context.newPage();
    await bank.goto('/api/demo/pay/bank');
    await bank.getByRole('link', { name: `Order ${id}` }).click();
    await button(bank, 'Pay').click();
    await expect(bank.getByRole('link', { name: `Order ${id}` })).toBeHidden();
    const ledger = await (await bank.request.get(`/api/demo/pay/ledger?order=${id}`)).json();
    expect(ledger.data).toMatchObject([{ gateway: 'dbsmax', status: 'paid' }]);
  });
});

test(
  "a tip changes the server's total, and goes when the guest pays cash",
  { tag: '@phone' },
  async ({ page }) => {
    // Dishes of $ 26.40, with service charge and added taxes.
    const total = (tip: number) => expect(placeOrderButton(page)).toContainText((29.48 + tip).toFixed(2));
    await reachCheckout(page, 510);
    const prices = page.locator('app-order-price-details').first();
    await expect(prices.getByRole('button', { pressed: true })).toContainText('10%');
    await total(2.64);

    await prices.getByRole('button', { name: 'Enter another amount' }).click();
    await page.getByLabel('Tip amount').fill('1.234');
    await expect(button(page, 'Confirm')).toBeDisabled();
    await page.getByLabel('Tip amount').fill('7.5');
    await button(page, 'Confirm').click();
    await total(7.5);

    await applyPayment(page, 'Cash');
    await expect(prices.getByRole('group', { name: 'Tip' })).toBeHidden();
    await total(0);
    await placeOrderButton(page).click();
    expect((await outcome(page)).order).toMatchObject({ tips: 0, grandTotal: 29.48 });
  },
);

test('an order on the house takes no charge, and no tip unseen', { tag: '@phone' }, async ({ page }) => {
  await reachCheckout(page, 510);
  await expect(placeOrderButton(page)).toContainText('32.12');
  await button(page, /^5%/).first().click();
  await expect(placeOrderButton(page)).toContainText('30.80');
  await applyPayment(page, 'Cash');
  await expect(placeOrderButton(page)).toContainText('29.48');
  await applyCode(page, 'ONTHEHOUSE');
  await expect(page.getByRole('button', { name: /payment method/i })).toBeHidden();
  await placeOrderButton(page).click();
  expect(await outcome(page)).toMatchObject({ order: { paid: true, tips: 0, grandTotal: 0 }, ledger: [] });
});
