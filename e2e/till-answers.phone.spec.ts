/*
 * Bends answers of the server on their way to the app and checks that a dish can still be ordered
 * and brought to payment. The routes add null entries to the ads and to the menu of store 414, put
 * a number where a list belongs and turn figures of an order into texts. All of them are set
 * before the first page opens, as the app reads its start data and menu then.
 */
import { applyPayment, fillCart, fillContact, openCheckout, placeOrderButton } from './checkout-steps';
import { expect, test } from './shop';
import { menuOf } from './steps';

interface Answer {
  data: Record<string, unknown> & {
    menu: { categories: object[]; groups: { items: Record<string, unknown>[] }[] };
  };
}

const isDish = (name: string) => (item: Record<string, unknown>) => item['name'] === name;

test('odd records of a till take no other dish away, and an order with texts for figures is paid', async ({
  page,
}) => {
  await page.route('**/asset/init.json*', async (route) => {
    const response = await route.fetch();
    const json = (await response.json()) as { data: { context: { ads: unknown[] } } };
    json.data.context.ads.unshift(null);
    await route.fulfill({ response, json });
  });
  await page.route('**/menu/store/414.json*', async (route) => {
    const response = await route.fetch();
    const json = (await response.json()) as Answer;
    const { categories, groups } = json.data.menu;
    // Fields that the app works out itself
    Object.assign(json.data, { sign: '$' });
    // A day off that only its place tells
    const today = new Date(Date.now() + 8 * 60 * 60 * 1000).getUTCDay();
    // Open today and tomorrow, by the weekday at UTC+8. With today = 6, day 0 gives (0 - 6 + 7) %
    // 7 = 1 and is open, day 5 gives 6 and becomes null. The added 7 keeps the remainder from
    // being negative.
    const isOpen = (day: number) => [0, 1].includes((day - today + 7) % 7);
    const hours = { startTime: '00:00', endTime: '23:59' };
    json.data['openings'] = { weekdays: [0, 1, 2, 3, 4, 5, 6].map((day) => (isOpen(day) ? hours : null)) };
    Object.assign(categories[0], { displayName: 'Bowls' });
    // Gathered before the nulls go in, because taking items out of a null group would throw.
    const dishes = groups.flatMap(({ items }) => items);
    Object.assign(dishes.find(isDish('Paella for One'))!, { groupIds: 1010005 });
    groups[0].items.unshift(null as never);
    groups.push(null as never);
    categories.push(null as never);
    await route.fulfill({ response, json });
  });
  await page.route(/\/menu\/order(\/\d+)?\.json/, async (route) => {
    const response = await route.fetch();
    const json = (await response.json()) as Answer;
    const { data } = json;
    // An answer that carries no order passes unchanged.
    if (data?.['id']) {
      // The text '0' counts as true in JavaScript, so code that tests it unconverted would take an
      // open order for a paid one.
      data['paid'] = data['paid'] ? '1' : '0';
      Object.assign(data, { discount: '0.00', service: '0.00', total: `${data['total'] as number}` });
    }
    await route.fulfill({ response, json });
  });
  const noted: string[] = [];
  page.on('console', (message) => noted.push(message.text()));

  await fillCart(page, menuOf(414), ['Nasi Lemak']);
  // Only the dish with the bent field is missing, and the log says why.
  await expect(page.locator('app-item-card').filter({ hasText: 'Paella for One' })).toHaveCount(0);
  expect(noted).toContainEqual(expect.stringMatching(/^Item \d+: "groupIds" has to be a list/));
  await openCheckout(page);
  await fillContact(page);
  await applyPayment(page, 'PayNow');
  await placeOrderButton(page).click();
  await expect(page.locator('#paynowQrcode')).toBeVisible();
});
