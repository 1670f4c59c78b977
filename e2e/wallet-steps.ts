import type { Page } from '@playwright/test';
import { expect } from './shop';

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

/** The bodies of the orders that the page posts from now on, without the calculations. */
export function postedOrders(page: Page): { charge: Record<string, unknown>; [field: string]: unknown }[] {
  const orders: ReturnType<typeof postedOrders> = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && /menu\/order\.json(?!\?calculate)/.test(request.url()))
      orders.push(request.postDataJSON());
  });
  return orders;
}

/** Nothing may stay over the page. */
export async function dismissAlert(page: Page, text: string): Promise<void> {
  await expect(page.getByRole('alertdialog')).toContainText(text);
  await button(page, 'OK').click();
  await expect(page.locator('mat-dialog-container')).toHaveCount(0);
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
