import type { Page } from '@playwright/test';
import { landedOrder } from './card-steps';
import { expect } from './shop';

/** The id of the order on whose page the guest has landed. */
export async function landedId(page: Page): Promise<number> {
  const id = await landedOrder(page);
  await expect(page.locator('app-order-card')).toBeVisible();
  return Number(id);
}

/** An order of the test's own, like one of the demo's past orders. */
export async function copyOf(page: Page, like: number, fields: object = {}): Promise<number> {
  const answer = await page.request.post('/api/demo/orders.json', { data: { like, ...fields } });
  return (await answer.json()).data.id;
}

/** Needs `page.clock.install()`. */
export function nextPoll(page: Page): Promise<void> {
  return page.clock.fastForward(10_000);
}

/** Changes an order at the backend and lets the page ask for it. */
export async function drive(page: Page, id: number, fields: object): Promise<void> {
  await page.request.post(`/api/demo/orders/${id}.json`, { data: fields });
  await nextPoll(page);
}

/** Store 600 greets the first order of a session with an ad. */
export async function closePopup(page: Page): Promise<void> {
  await page.locator('app-popup-page').getByRole('button', { name: 'Close' }).click();
  await expect(page.locator('app-popup-page')).toHaveCount(0);
}
