import type { Page, Route } from '@playwright/test';
import { card } from '../server/data/brands/forkly/payments';
import { expect } from './shop';
import { LOGIN_PAGE, button } from './steps';

/** The bodies of the orders that the page posts from now on, without the calculations. */
export function postedOrders(page: Page): { charge: Record<string, unknown>; [field: string]: unknown }[] {
  const orders: ReturnType<typeof postedOrders> = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && /menu\/orders?\.json(?!.*\bcalculate=)/.test(request.url()))
      orders.push(request.postDataJSON());
  });
  return orders;
}

/** The next request to such an address gets this answer. */
export async function answerOnce(
  page: Page,
  address: RegExp,
  status: number,
  json: object = {},
): Promise<void> {
  await page.route(address, (route) => route.fulfill({ status, json }), { times: 1 });
}

/** The next such request reaches the backend, but its answer gets lost. The list then holds the id of its order or ticket. */
export async function loseAnswer(page: Page, address: RegExp, loginPage = false): Promise<number[]> {
  const lost: number[] = [];
  const lose = async (route: Route) => {
    lost.push((await (await route.fetch()).json()).data.id);
    await (loginPage ? route.fulfill(LOGIN_PAGE) : route.abort());
  };
  await page.route(address, lose, { times: 1 });
  return lost;
}

/** In place of the brand's ways to pay; the backend takes it for the one whose id and key it has. */
export async function offerOnly(page: Page, payment: object): Promise<void> {
  await page.route('**/asset/init.json*', async (route) => {
    const json = await (await route.fetch()).json();
    json.data.context.payments = [{ ...payment, id: card.id, key: card.key }];
    await route.fulfill({ json });
  });
}

/** The wallet that is offered says whether it can pay only when the answer is called, and from then on the truth. */
export async function holdWallet(page: Page): Promise<(canPay: boolean) => Promise<void>> {
  const hold = () => {
    type Ask = (options: { total: { label: string } }) => { canMakePayment: () => Promise<unknown> };
    const shop = window as unknown as {
      Stripe: () => { paymentRequest: Ask };
      answer: (canPay: boolean) => void;
    };
    let answer: Promise<boolean> | undefined = new Promise((resolve) => (shop.answer = resolve));
    const stripe = shop.Stripe();
    const paymentRequest: Ask = (options) => {
      const request = stripe.paymentRequest(options);
      // The app has first asked with a made-up sum whether there is a wallet.
      if (options.total.label === 'Kolvex') return request;
      const canMakePayment = async () => {
        const canPay = (await answer) ?? true;
        answer = undefined;
        return canPay ? request.canMakePayment() : null;
      };
      return { ...request, canMakePayment };
    };
    shop.Stripe = () => ({ ...stripe, paymentRequest });
  };
  await page.route('**/stripe.js', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: `${await response.text()}\n;(${hold})();` });
  });
  return (canPay) =>
    page.evaluate((can) => (window as unknown as { answer: (canPay: boolean) => void }).answer(can), canPay);
}

/** Pays the order of a QR code in the demo's banking app. */
export async function payByCode(page: Page, orderId: number): Promise<void> {
  const bank = await page.context().newPage();
  const order = bank.getByRole('link', { name: `Order ${orderId}` });
  await bank.goto('/api/demo/pay/bank');
  await order.click();
  await button(bank, 'Pay').click();
  await expect(order).toBeHidden();
}
