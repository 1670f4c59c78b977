import type { Locator, Page } from '@playwright/test';
import { expect } from './shop';

export const PAYS = '4242 4242 4242 4242';
export const DECLINED = '4000 0000 0000 0002';
export const CHALLENGED = '4000 0000 0000 3220';
/** With Adyen only after a look at the browser. */
export const CHALLENGED_LATER = '4000 0000 0000 3063';

/** Types into Stripe's card field, the one that every demo store has. */
export async function enterCard(place: Page | Locator, number = PAYS): Promise<void> {
  const field = place.frameLocator('iframe[title="Card details"]');
  await field.getByLabel('Card number').fill(number);
  await field.getByLabel('Expiry date').fill('12/34');
  await field.getByLabel('Security code').fill('123');
}

const hosted = (place: Page | Locator, id: string) => place.frameLocator(`iframe#${id}`).getByRole('textbox');

/** Types into Mastercard's fields; its first version takes a year of two digits. */
export async function enterHostedCard(place: Page | Locator, number = PAYS, year = '2034'): Promise<void> {
  await hosted(place, 'card-number').fill(number);
  await hosted(place, 'expiry-month').fill('12');
  await hosted(place, 'expiry-year').fill(year);
  await hosted(place, 'security-code').fill('123');
  await hosted(place, 'security-code').blur();
}

/** Waits for an order's page, and gives the order's id. */
export async function landedOrder(page: Page): Promise<string> {
  const orderPage = /\/order\/store\/\d+\/order\/(\d+)/;
  await expect(page).toHaveURL(orderPage);
  return orderPage.exec(page.url())![1];
}

/** Every attempt to pay the order, oldest first. */
export async function ledgerOf(
  page: Page,
  orderId: string | number,
): Promise<{ id: string; gateway: string; method: string; amount: number; status: string }[]> {
  return (await (await page.request.get(`/api/demo/pay/ledger?order=${orderId}`)).json()).data;
}

/** The bank takes the money, and the guest doesn't follow its way back, which is the answer. */
export async function payWithoutWayBack(page: Page): Promise<string> {
  await expect(page.getByRole('button', { name: 'Pay', exact: true })).toBeVisible();
  const decision = (await page.locator('form').getAttribute('action'))!;
  const paid = await page.request.post(decision, { form: { decision: 'pay' }, maxRedirects: 0 });
  return paid.headers()['location'];
}
