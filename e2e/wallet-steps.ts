import type { Page } from '@playwright/test';

/** The bodies of the orders that the page posts from now on, without the calculations. */
export function postedOrders(page: Page): { charge: Record<string, unknown>; [field: string]: unknown }[] {
  const orders: ReturnType<typeof postedOrders> = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && /menu\/order\.json(?!\?calculate)/.test(request.url()))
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
