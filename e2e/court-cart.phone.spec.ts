import type { Page } from '@playwright/test';
import { openCheckout, payCash, placeOrderButton } from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { changeStore, ownCourt } from './staff-steps';
import { bag, button, goWithin, menuOf, modal, modeBar, savedAddress } from './steps';
import { pickTomorrowAt } from './time-steps';
import { landedId } from './tracking-steps';
import { postedOrders } from './wallet-steps';

const STALLS = ['Uncle Lim’s Satay', 'Dough & Steam', 'Sweet Corner'];

const line = (page: Page, name: string) => page.locator('.cart-line').filter({ hasText: name });

/** With a pause after each, or the next would count as half of a double tap. */
async function tap(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) {
    await button(modal(page), name).click();
    await page.clock.runFor(500);
  }
}

test('after a reload at one stall, the lines of another are edited and removed', async ({ page }) => {
  const stall = (id: number) => `/order/store/${id}/mode/takeaway?courtId=58`;
  const total = page.locator('.cart-summary');
  await page.clock.install();
  await page.goto(stall(330));
  await button(page.locator('app-item-card'), 'Family Feast').click();
  await tap(page, 'Pepper steak', 'Soy eggs', 'Jasmine rice', 'Lime juice', /^Modifier/);
  await tap(page, 'Well done', 'Confirm', 'ADD TO MY CART');
  await expect(modal(page)).toBeHidden();
  await button(page.locator('app-item-card'), 'Your Way Burger').click();
  await tap(page, 'ADD TO MY CART', /^Lettuce wrap/, 'Confirm', 'ADD TO MY CART');
  await expect(page.locator('.bag-count')).toHaveText('2');

  await page.goto(stall(201));
  await page.locator('app-item-card').filter({ hasText: 'Chicken Satay' }).locator('.add-btn').click();
  await page.locator('.bag-btn').click();
  await expect(total).toContainText('69.50');

  await button(line(page, 'Family Feast'), /^edit$/i).click();
  await tap(page, 'Mango pudding', 'UPDATE');
  await expect(line(page, 'Family Feast')).toHaveText(/Well done.*Mango pudding/s);
  await button(line(page, 'Your Way Burger'), /^special request$/i).click();
  await tap(page, /^Truffle mayo/, 'Confirm');
  await expect(line(page, 'Your Way Burger')).toHaveText([/Lettuce wrap.*Truffle mayo/s]);
  await expect(total).toContainText('73.90');

  await page.goto(stall(201));
  await page.locator('.bag-btn').click();
  await button(line(page, 'Family Feast'), 'One fewer').click();
  await button(page, 'OK').click();
  await expect(line(page, 'Family Feast')).toBeHidden();
  await expect(total).toContainText('21.40');
});

test("a member's points buy dishes at a stall, and a reload at another keeps them", async ({
  page,
  problems,
}) => {
  problems.expect('points-not-enough');
  const cake = page.locator('section.category app-item-card').filter({ hasText: 'Cake of the Day' });
  await page.goto(signedIn('/order/store/310/mode/takeaway?courtId=58'));
  await button(page.getByRole('dialog'), /^(ok|close)$/i)
    .first()
    .click();
  // 480 points are enough for two.
  for (const count of ['1', '2', '2']) {
    await cake.locator('.add-btn').click({ delay: 400 });
    await expect(page.locator('.bag-count')).toHaveText(count);
  }
  await expect(page.locator('app-toast')).toContainText(/points/i);

  await page.goto('/order/store/201/mode/takeaway?courtId=58');
  await page.locator('.bag-btn').click();
  await expect(line(page, 'Cake of the Day')).toContainText('2 x');
  await expect(page.locator('.cart-summary')).toContainText('400 points');
});

test.describe('a food court', () => {
  // Or the lists of stores would ask for it.
  test.use({ permissions: ['geolocation'], geolocation: { latitude: 1.28, longitude: 103.85 } });

  const stores = (page: Page) => page.locator('.store-name');
  const addFirst = (page: Page) => page.locator('app-item-card .add-btn').first().click();

  async function chooseTakeaway(page: Page): Promise<void> {
    const modes = page.locator('app-mode-store-selector-page');
    await modes.getByText('Takeaway', { exact: true }).click();
    await button(modes, 'Confirm').click();
  }

  test('offers only its own stalls, from the first dish to the next order', async ({ page }) => {
    await page.goto('/home/court/50');
    await button(page, 'Order Now').first().click();
    await chooseTakeaway(page);
    await expect(stores(page)).toHaveText(STALLS);
    for (const [words, found] of [
      ['dough', STALLS.slice(1, 2)],
      ['', STALLS],
    ] as const) {
      await page.locator('app-search-bar input').first().fill(words);
      await page.keyboard.press('Enter');
      await expect(stores(page)).toHaveText(found);
    }
    await stores(page).nth(1).click();
    await addFirst(page);
    await expect(bag(page)).toContainText('1');

    await modeBar(page).getByRole('button').last().click();
    await expect(stores(page)).toHaveText(STALLS);
    await stores(page).first().click();
    await expect(page).toHaveURL(/store\/201\/mode\/takeaway.*courtId=50/);
    await addFirst(page);
    await expect(bag(page)).toContainText('2');
    await page.reload();
    await expect(bag(page)).toContainText('2');

    await openCheckout(page);
    await expect(page.getByRole('main')).toContainText('Store: Uncle Lim’s Satay, Dough & Steam');
    await payCash(page);
    await button(page, 'Order Again').click();
    await expect(page).toHaveURL(/store\/20[12]\/mode\/takeaway.*courtId=50/);
    await expect(page.locator('app-item-card').first()).toBeVisible();
  });

  const order = async (page: Page) => {
    await openCheckout(page);
    await payCash(page);
    await landedId(page);
  };

  test('serves the table whose code was read, and has its home behind all stalls', async ({ page }) => {
    const posts = postedOrders(page);
    await page.goto('/home/court/50?mode=dinein&spot=A3');
    await button(page, 'Order Now').first().click();
    // Takeaway is what the brand would choose.
    await button(page.locator('app-mode-store-selector-page'), 'Confirm').click();
    await stores(page).first().click();
    await addFirst(page);
    await modeBar(page).getByRole('button').last().click();
    await stores(page).nth(1).click();
    await expect(page).toHaveURL(/store\/202\/mode\/dinein/);
    await expect(page.locator('app-item-card').first()).toBeVisible();
    await page.goBack();
    await expect(page).toHaveURL(/home\/court\/50/);

    await page.goForward();
    await expect(bag(page)).toContainText('1');
    await order(page);
    // The brand's home knows of the table, too.
    await button(page.locator('app-footer-directory'), 'Home').first().click();
    await expect(page).toHaveURL(/home\/brand\/10/);
    await button(page, 'Order Now').first().click();
    await addFirst(page);
    await expect(bag(page)).toContainText('1');
    await order(page);
    expect(posts).toMatchObject(Array(2).fill({ courtId: 50, type: 'dinein', spot: 'A3' }));
  });

  for (const menu of ['takeaway?courtId=50', 'dinein?courtId=50', 'dinein?courtId=50&spot=A3'])
    test(`has the bag of ${menu} on its home and its order history, also after a fresh load`, async ({
      page,
    }) => {
      await page.goto(menuOf(201, menu));
      await addFirst(page);
      await expect(bag(page)).toContainText('1');
      for (const path of ['/home/court/50', '/order/court/50/order-history']) {
        await page.goto(path);
        await bag(page).click();
        await expect(line(page, 'Satay')).toBeVisible();
        await page.reload();
        await expect(line(page, 'Satay')).toBeVisible();
      }
    });

  test('serves for another mode what is in the bag already', async ({ page }) => {
    await page.goto(menuOf(201, 'takeaway?courtId=50'));
    await addFirst(page);
    await expect(bag(page)).toContainText('1');
    await goWithin(page, '/home/court/50');
    await button(page, 'Order Now').first().click();
    const modes = page.locator('app-mode-store-selector-page');
    await modes.getByText('Dine-in', { exact: true }).click();
    await button(modes, 'Confirm').click();
    await stores(page).nth(1).click();
    await expect(page).toHaveURL(/store\/202\/mode\/dinein.*courtId=50/);
    await addFirst(page);
    await expect(bag(page)).toContainText('2');
  });

  test("lists for a delivery who delivers, also after a dish at a stall that doesn't", async ({ page }) => {
    await page.goto(signedIn(menuOf(201, 'takeaway?courtId=58'), ownMember()));
    await addFirst(page);
    await expect(bag(page)).toContainText('1');
    await page.goto('/home/court/58');
    await button(page, 'Order Now').first().click();
    const modes = page.locator('app-mode-store-selector-page');
    await modes.getByText('Delivery', { exact: true }).click();
    await button(modes, 'Confirm').click();
    await savedAddress(page, 'Home').click();
    await stores(page).filter({ hasText: 'Marina' }).click();
    await expect(page).toHaveURL(/store\/101\/mode\/delivery.*courtId=58/);
    // The next stall is for the same address.
    await modeBar(page).getByRole('button', { name: 'Marina' }).last().click();
    await stores(page).filter({ hasText: 'your way' }).click();
    await expect(page).toHaveURL(/store\/330\/mode\/delivery.*courtId=58/);
  });

  test('moves the whole order to another time only for a guest who agrees', async ({ page }) => {
    const question = page.getByRole('dialog').filter({ hasText: 'everything in your cart will be for: Now' });
    await page.goto('/home/court/58');
    await button(page, 'Order Now').first().click();
    const modes = page.locator('app-mode-store-selector-page');
    await modes.getByText('Takeaway', { exact: true }).click();
    await modes.getByText('Schedule for later').click();
    await button(modes, 'Confirm').click();
    await stores(page).filter({ hasText: 'Marina' }).click();
    await pickTomorrowAt(page, '4:00 PM');
    await button(page.locator('app-time-selection-directory'), 'Confirm').click();
    await page.locator('app-item-card', { hasText: 'Nasi Lemak' }).locator('.add-btn').click();
    await expect(bag(page)).toContainText('1');
    for (const [answer, menu, time] of [
      ['Keep time', /store\/101\/mode/, '4:00 PM'],
      ['Change time', /store\/201\/mode/, 'As soon as possible'],
    ] as const) {
      await modeBar(page).getByRole('button').last().click();
      await stores(page).filter({ hasText: 'Satay' }).click();
      await button(question, answer).click();
      await expect(page).toHaveURL(menu);
      await openCheckout(page);
      await expect(page.getByRole('main')).toContainText(time);
      await page.goBack();
    }
  });

  test('knows on its cards what is in the bag, and at the checkout that a change needs a new sum', async ({
    page,
  }) => {
    const { id, stalls } = await ownCourt(page.request, 50);
    const [satay = 0, buns = 0] = stalls;
    const settings = { checkoutFlow: 'checkout' };
    for (const stall of [buns, satay]) {
      await changeStore(page.request, stall, { menu: { settings } });
      await page.goto(menuOf(stall, `takeaway?courtId=${id}`));
      await addFirst(page);
      await expect(bag(page)).toContainText(stall === buns ? '1' : '2');
    }
    await bag(page).click();
    await button(line(page, 'Dumplings'), 'One more').click();
    await expect(line(page, 'Dumplings')).toContainText('2 x');
    await page.goBack();
    const card = page.locator('app-item-card').filter({ hasText: 'Chicken Satay' }).first();
    await expect(button(card, 'One fewer')).toBeVisible();

    await openCheckout(page);
    await expect(placeOrderButton(page)).toContainText('.');
    await button(line(page, 'Chicken Satay'), 'One more').click();
    await expect(placeOrderButton(page)).toBeHidden();
    await button(page, 'Confirm Cart').click();
    await expect(placeOrderButton(page)).toContainText('36.10');
  });

  test("opens its cart by a tap while the next stall's menu is on its way", async ({ page }) => {
    await page.goto(menuOf(201, 'takeaway?courtId=50'));
    await addFirst(page);
    await expect(bag(page)).toContainText('1');
    await page.route('**/menu/store/202.json*', () => undefined, { times: 1 });
    await goWithin(page, menuOf(202, 'takeaway?courtId=50'));
    await expect(page.locator('app-item-card')).toHaveCount(0);
    await bag(page).click();
    await expect(line(page, 'Satay')).toBeVisible();
  });

  test("keeps its cart while the guest orders from the brand's home", async ({ page }) => {
    await page.goto(menuOf(201, 'takeaway?courtId=50'));
    await addFirst(page);
    await expect(bag(page)).toContainText('1');
    await goWithin(page, '/home/brand/10?courtId=50');
    await expect(bag(page)).toContainText('1');
    await modeBar(page).getByRole('button').first().click();
    await chooseTakeaway(page);
    await stores(page).filter({ hasText: 'Marina' }).click();
    await expect(page).toHaveURL(/store\/101\/mode\/takeaway\?(?!.*(courtId|confirmedStore))/);
    await expect(bag(page)).toBeHidden();
    await page.locator('app-item-card', { hasText: 'Nasi Lemak' }).locator('.add-btn').click();
    await expect(bag(page)).toContainText('1');

    await goWithin(page, menuOf(202, 'takeaway?courtId=50'));
    await expect(modeBar(page)).toContainText('Dough & Steam');
    await addFirst(page);
    await expect(bag(page)).toContainText('2');
  });

  test('is awaited while its record fails, unless the guest goes elsewhere', async ({ page, problems }) => {
    problems.expect('court/50.json');
    let state: 'failing' | 'silent' | 'up' = 'failing';
    let asked = 0;
    await page.route('**/menu/court/50.json*', async (route) => {
      asked++;
      if (state === 'failing') await route.fulfill({ status: 500, json: {} });
      else if (state === 'up') await route.fallback();
      else state = 'up';
    });
    await page.goto(menuOf(414));
    await expect(page.locator('app-item-card').first()).toBeVisible();
    const notice = page.getByRole('alert').getByText(/can't reach the server/);
    await page.clock.install();
    await goWithin(page, menuOf(201, 'takeaway?courtId=50'));
    await expect(notice).toBeVisible();
    await goWithin(page, menuOf(510));
    await expect(notice).toBeHidden();
    const before = asked;
    await page.clock.runFor(60_000);
    expect(asked).toBe(before);

    state = 'silent';
    await goWithin(page, menuOf(201, 'takeaway?courtId=50'));
    await expect.poll(() => asked).toBe(before + 1);
    await page.clock.runFor(60_000);
    await expect(modeBar(page)).toContainText('Uncle Lim’s Satay');
    await addFirst(page);
    await expect(bag(page)).toContainText('1');
    await page.reload();
    await expect(bag(page)).toContainText('1');
  });

  test('has no part in the order of another store, whatever the address says', async ({ page }) => {
    await page.goto(menuOf(101, 'takeaway?courtId=50'));
    await expect(modeBar(page)).toContainText('Marina');
    await expect(page).toHaveURL(/takeaway$/);

    await goWithin(page, '/order/brand/10/order/6010');
    await button(page, 'Order Again').click();
    await expect(page).toHaveURL(/store\/20[123]\/mode\/takeaway\?.*courtId=50/);
    await addFirst(page);
    await page.reload();
    await expect(bag(page)).toContainText('1');
  });
});
