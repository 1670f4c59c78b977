/*
 * Opens a second brand by its query, then checks by id, colour and price that it outlasts an
 * address without the query, and that a store of the first brand brings the first one back.
 */
import { expect, test } from './shop';

test('another brand is kept over a reload, and does not follow the guest to the first one', async ({
  page,
}) => {
  const colour = () => page.evaluate(() => getComputedStyle(document.body).getPropertyValue('--P').trim());
  const brandId = () => page.evaluate(() => Reflect.get(window, 'kolvex').context.brandId);
  const menu = page.locator('app-item-grid');

  await page.goto('/?brandId=20');
  // The root address must lose its query first, because the brand id below is read just once,
  // without retries.
  await expect(page).not.toHaveURL(/:\d+\/\?/);
  expect(await brandId()).toBe(20);

  // Without the query; and both times with the answer of the backend, which takes the place of the page's context.
  for (const open of [() => page.goto('/order/store/2020/mode/takeaway'), () => page.reload()]) {
    // Listening starts before the navigation, so a quick answer isn't missed; the request must
    // name brand 20 although the opened address doesn't.
    await Promise.all([page.waitForResponse(/init\.json.*brandId=20/), open()]);
    await expect(menu).toContainText('$ 13.90');
    expect([await brandId(), await colour()]).toEqual([20, '#0f766e']);
  }

  await page.goto('/order/store/101/mode/takeaway');
  await expect(menu).toContainText('$ 13.90');
  expect([await brandId(), await colour()]).toEqual([10, '#c0392b']);
});
