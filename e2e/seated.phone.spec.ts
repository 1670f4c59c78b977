import type { Page } from '@playwright/test';
import { applyPayment, fillContact, openCheckout, passCart, placeOrderButton } from './checkout-steps';
import { enterShell } from './shell';
import { expect, signedIn, test } from './shop';
import { button, goWithin, menuOf, modal, modeBar } from './steps';
import { sleep } from './time-steps';
import { landedId } from './tracking-steps';
import { postedOrders } from './wallet-steps';

// Or the lists of stores would ask for it.
test.use({ permissions: ['geolocation'], geolocation: { latitude: 1.28, longitude: 103.85 } });

const inFooter = (page: Page, name: string) => button(page.locator('app-footer-directory'), name).first();
const orderNow = (page: Page) => button(page, 'Order Now').first();

async function addDish(page: Page, name = 'Nasi Lemak', count = 1): Promise<void> {
  await page.locator('app-item-card').filter({ hasText: name }).first().locator('.add-btn').click();
  await expect(page.locator('.bag-count')).toHaveText(`${count}`);
}

/** At a table there may be nothing to pay yet. */
async function pay(page: Page): Promise<void> {
  await expect(page.getByRole('heading', { name: 'Checkout', exact: true })).toBeVisible();
  if (await page.locator('app-contact-fields').first().isVisible()) await fillContact(page);
  if (await page.locator('#section-payment').isVisible()) await applyPayment(page, 'Cash');
  await placeOrderButton(page).click();
  await landedId(page);
}

async function order(page: Page, dish?: string): Promise<void> {
  await addDish(page, dish);
  await openCheckout(page);
  await pay(page);
}

async function pickInSideMenu(page: Page, entry: string): Promise<void> {
  await button(page, 'Menu').first().click();
  await button(modal(page), entry).click();
}

interface Way {
  way: string;
  code: string;
  seat: { storeId: number; type: string; spot: string };
  go: (page: Page) => Promise<void>;
}

/** From a table's code to one more order. The guest sits there all the time. */
const WAYS: Way[] = [
  {
    way: '"Menu" in the footer',
    code: '/home/store/101?mode=byod&spot=A3',
    seat: { storeId: 101, type: 'byod', spot: 'A3' },
    go: async (page) => {
      await orderNow(page).click();
      await order(page);
      await inFooter(page, 'Menu').click();
    },
  },
  {
    way: '"Order now" in the side menu',
    code: '/home/store/711?mode=byod&spot=A3',
    seat: { storeId: 711, type: 'byod', spot: 'A3' },
    go: async (page) => {
      await orderNow(page).click();
      await order(page);
      await inFooter(page, 'Home').click();
      await pickInSideMenu(page, 'Order now');
    },
  },
  {
    way: "the brand's home",
    code: '/home/store/414?mode=dinein&spot=A3',
    seat: { storeId: 414, type: 'dinein', spot: 'A3' },
    go: async (page) => {
      await inFooter(page, 'Home').click();
      await orderNow(page).click();
    },
  },
  {
    way: '"Order Again" on the receipt',
    code: '/home/store/414?mode=dinein&spot=A3',
    seat: { storeId: 414, type: 'dinein', spot: 'A3' },
    go: async (page) => {
      await orderNow(page).click();
      await addDish(page);
      await page.goBack();
      await passCart(page);
      await pay(page);
      await button(page, 'Order Again').click();
    },
  },
];

for (const { way, code, seat, go } of WAYS)
  test(`${way} leads a guest to their table`, async ({ page }) => {
    const posts = postedOrders(page);
    await page.goto(code);
    await go(page);
    await order(page);
    expect(posts.at(-1)).toMatchObject(seat);
  });

for (const home of ['/home/brand/10', '/crm/brand/10/home'])
  test(`a table's code that leads to ${home} seats its guest there, whatever waits elsewhere`, async ({
    page,
  }) => {
    const posts = postedOrders(page);
    await page.goto(menuOf(414));
    await addDish(page);
    await page.goto(`${home}?storeId=101&mode=byod&spot=A6&key=K6`);
    await page
      .getByRole('button', { name: /^Order now/i })
      .first()
      .click();
    await expect(page).toHaveURL(/store\/101\/mode\/byod\?.*key=K6/);
    await order(page);
    expect(posts.at(-1)).toMatchObject({ storeId: 101, type: 'byod', spot: 'A6' });
  });

test("the code of the next table takes a member's dishes along there, by way of their home", async ({
  page,
}) => {
  const posts = postedOrders(page);
  const codeOf = (spot: string) => `/crm/brand/10/home?storeId=101&mode=byod&spot=${spot}&key=K6`;
  await page.goto(signedIn(codeOf('A6')));
  await button(page, /^Order now/i)
    .first()
    .click();
  await addDish(page);
  await page.goto(codeOf('A7'));
  await passCart(page);
  await pay(page);
  expect(posts).toMatchObject([{ storeId: 101, type: 'byod', spot: 'A7' }]);
});

test('whoever picks dine-in at their table stays there', async ({ page }) => {
  await page.goto('/home/brand/10?storeId=101&mode=byod&spot=A9');
  await modeBar(page).getByRole('button').first().click();
  const modes = page.locator('app-mode-store-selector-page');
  await modes.getByText('Dine-in', { exact: true }).click();
  await button(modes, 'Confirm').click();
  await page.getByTestId('select-store').filter({ hasText: 'Marina' }).first().click();
  await expect(page).toHaveURL(/store\/101\/mode\/byod\?.*spot=A9/);
});

test("after a reload of a table's home nobody is asked how to order", async ({ page }) => {
  const posts = postedOrders(page);
  await page.goto('/home/store/101?mode=byod&spot=A3');
  await orderNow(page).click();
  await addDish(page);
  await page.goBack();
  await page.reload();
  await passCart(page);
  await pay(page);
  expect(posts).toMatchObject([{ storeId: 101, type: 'byod', spot: 'A3' }]);
});

test('whoever has left a table orders a takeaway from the home page, though it is not yet three hours ago', async ({
  page,
}) => {
  const posts = postedOrders(page);
  await page.goto('/home/store/602?mode=byod&spot=A9');
  await orderNow(page).click();
  await order(page);
  await inFooter(page, 'Home').click();
  await modeBar(page).getByRole('button').first().click();
  const modes = page.locator('app-mode-store-selector-page');
  await modes.getByText('Takeaway', { exact: true }).click();
  await button(modes, 'Confirm').click();
  await page.getByTestId('select-store').filter({ hasText: 'Marina' }).first().click();
  await expect(modeBar(page)).toContainText('Takeaway');
  await order(page);
  expect(posts.at(-1)).toMatchObject({ storeId: 101, type: 'takeaway' });
  expect(posts.at(-1)?.['spot']).toBeFalsy();
});

test('a table that the restaurant has closed keeps nobody from ordering elsewhere', async ({ page }) => {
  await page.goto('/home/store/602?mode=byod&spot=B1');
  await expect(page.getByText('Ordering Session Expired')).toBeVisible();
  await pickInSideMenu(page, 'Home');
  await orderNow(page).click();
  await expect(page.getByText('This table is closed')).toBeVisible();
  await page.goBack();
  await orderNow(page).click();
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(page).not.toHaveURL(/byod|B1/);
});

test('whoever taps the bag while the menu of their next table still loads can order there', async ({
  page,
}) => {
  const posted = postedOrders(page);
  await page.goto('/order/store/414/mode/dinein?spot=A3');
  await addDish(page);
  let load = () => {};
  const hasTapped = new Promise<void>((resolve) => (load = resolve));
  await page.route('**/menu/session.json*', (route) => hasTapped.then(() => route.continue()));
  await goWithin(page, '/order/store/414/mode/dinein?spot=A7');
  await page.locator('.bag-btn').click();
  await page.waitForTimeout(300);
  load();
  await button(page, 'Checkout').last().click();
  await expect(placeOrderButton(page)).toContainText('8.90');
  await page.reload();
  await passCart(page);
  await pay(page);
  expect(posted).toMatchObject([{ spot: 'A7' }]);
});

test("a step back from a table's receipt leads to no dishes that wait elsewhere", async ({ page }) => {
  await page.goto('/order/store/101/mode/dinein');
  await addDish(page);
  await page.goto('/order/store/101/mode/byod?spot=A3');
  await addDish(page);
  await passCart(page);
  await pay(page);
  await page.goBack();
  await expect(page).toHaveURL(/byod\?spot=A3/);
  await expect(modeBar(page)).toContainText('A3');
});

test("a tab that the phone opens anew the next day leads from a table's home to no table", async ({
  page,
}) => {
  await page.goto('/home/store/414?mode=dinein&spot=A3');
  await orderNow(page).click();
  await expect(modeBar(page)).toContainText('A3');
  await page.goBack();
  // The test's own clock would hide that the page is loaded again.
  await page.addInitScript(() => {
    const { now } = Date;
    Date.now = () => now() + 20 * 3_600_000;
  });
  await page.reload();
  await expect(page).not.toHaveURL(/A3/);
  await orderNow(page).click();
  await expect(modeBar(page)).toContainText('Dine-in');
  await expect(modeBar(page)).not.toContainText('A3');
});

test("the arrow over a table's menu leads home, and the button there back to the dishes", async ({
  page,
  baseURL,
}) => {
  const opened = page.waitForEvent('popup');
  await page.evaluate((address) => void open(address), `${baseURL}/order/store/414/mode/dinein?spot=A3`);
  const tab = await opened;
  await addDish(tab);
  await button(tab, 'Back').first().click();
  await orderNow(tab).click();
  await expect(tab).toHaveURL(/414\/mode\/dinein\?.*spot=A3/);
  await expect(tab.locator('.bag-count')).toHaveText('1');
});

for (const [dishes, menu, dish, next] of [
  ['all stalls', menuOf(201, 'dinein?courtId=50'), 'Chicken Satay', menuOf(202, 'dinein?courtId=50')],
  ['a store', menuOf(414, 'dinein?'), 'Nasi Lemak', menuOf(414, 'dinein?')],
]) {
  test(`the dishes of ${dishes} go to the table whose code was read last`, async ({ page }) => {
    const posts = postedOrders(page);
    await page.goto(`${menu}&spot=A3`);
    await addDish(page, dish);
    await goWithin(page, `${next}&spot=B7`);
    await openCheckout(page);
    await pay(page);
    expect(posts).toMatchObject([{ type: 'dinein', spot: 'B7' }]);
  });
}

test('two phones order two rounds at a table, with a look at the news between them, and the next day nobody sits there', async ({
  page,
  browser,
}) => {
  const code = '/home/store/602?mode=byod&spot=A4';
  const friend = await browser.newContext();
  const phones = [page, await friend.newPage()];
  const posts = phones.map(postedOrders);
  await page.clock.install();
  for (const phone of phones) {
    await phone.goto(code);
    await orderNow(phone).click();
    await order(phone);
  }

  await goWithin(page, '/crm/brand/10/news');
  await page.clock.fastForward('01:00:00');
  await page.reload();
  await goWithin(page, '/home/brand/10');
  await orderNow(page).click();
  await addDish(page);
  await page.reload();
  await openCheckout(page);
  await pay(page);
  await button(phones[1], 'Order Again').click();
  await order(phones[1]);
  const rounds = Array(2).fill({ storeId: 602, type: 'byod', spot: 'A4' });
  expect(posts).toMatchObject([rounds, rounds]);
  await friend.close();

  await page.clock.fastForward('20:00:00');
  await goWithin(page, '/home/brand/10');
  await orderNow(page).click();
  await page
    .getByRole('dialog', { name: 'Are you still at table A4?' })
    .getByRole('button', { name: 'No' })
    .click();
  await expect(modeBar(page)).not.toContainText('A4');
});

const AFTER_THE_MEAL = 4 * 60;
const stay = (page: Page) => page.getByRole('dialog', { name: 'Are you still at table A3?' });

for (const [place, code, dish, byod] of [
  ['a store', menuOf(414, 'dinein?spot=A3'), 'Nasi Lemak', false],
  ['a food court', menuOf(201, 'dinein?courtId=50&spot=A3'), 'Chicken Satay', false],
  ["a table's own menu", menuOf(602, 'byod?spot=A3'), 'Nasi Lemak', true],
] as const) {
  test(`after a long meal the guest is asked for the table, and the next round goes there: at ${place}`, async ({
    page,
  }) => {
    const posts = postedOrders(page);
    await page.clock.install();
    await page.goto(code);
    await addDish(page, dish);
    await sleep(page, AFTER_THE_MEAL);
    await button(stay(page), 'Yes').click();
    await expect(page).toHaveURL(/spot=A3/);
    await expect(modeBar(page)).toContainText('A3');
    await expect(page.locator('.bag-count')).toHaveText('1');
    await openCheckout(page);
    if (!byod) await expect(page.locator('app-mode-card')).toContainText('A3');
    await pay(page);
    expect(posts).toMatchObject([{ spot: 'A3' }]);
  });
}

test('in the phone app the code of another table takes the place of the question about the former one', async ({
  page,
}) => {
  const scan = async (spot: string) => {
    const url = `https://www.forkly.example${menuOf(414, 'dinein')}?spot=${spot}`;
    await page.evaluate((url) => window.shell.fire('appUrlOpen', { url }), url);
    await expect(modeBar(page)).toContainText(spot);
  };
  await page.clock.install();
  await enterShell(page);
  await page.goto(menuOf(101));
  await expect(modeBar(page)).toBeVisible();
  await scan('A3');
  await addDish(page);
  await sleep(page, AFTER_THE_MEAL);
  await expect(stay(page)).toBeVisible();
  await scan('A4');
  await expect(stay(page)).toHaveCount(0);
});

test('a new tab asks for the table of the dishes in the bag, and leads on to them', async ({
  page,
  context,
}) => {
  await page.goto(menuOf(414, 'dinein?spot=A3'));
  await addDish(page);
  const tab = await context.newPage();
  const posts = postedOrders(tab);
  await tab.goto('/home/brand/10');
  await tab.locator('.bag-btn').click();
  await button(stay(tab), 'Yes').click();
  await expect(tab).toHaveURL(/store\/414\/cart\b/);
  await button(tab, 'Checkout').last().click();
  await pay(tab);
  expect(posts).toMatchObject([{ type: 'dinein', spot: 'A3' }]);
});

test('what a menu has still to ask waits for a guest who has gone home, and leaves the order there as it is', async ({
  page,
}) => {
  await page.goto(menuOf(414));
  await addDish(page);
  let load: (() => void) | undefined;
  const isHome = new Promise<void>((resolve) => (load = resolve));
  await page.route('**/chunk-*.js', async (route) => {
    if (!load) return route.continue();
    const response = await route.fetch();
    // Only the code that comes behind the first dishes has this text.
    if ((await response.text()).includes('category-not-available-message')) await isHome;
    await route.fulfill({ response });
  });
  await page.goto(menuOf(711, 'dinein'));
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await button(page, 'Back').first().click();
  await expect(page).toHaveURL(/home\/brand\/10/);
  load?.();
  load = undefined;
  // Time for a question that must not come.
  await page.waitForTimeout(2000);
  await expect(page).not.toHaveURL(/modal:/);
  await expect(modeBar(page)).toContainText('Studio: plain');
  await goWithin(page, menuOf(711, 'dinein'));
  await expect(modal(page)).toContainText('Please enter your table no.');
});

test('a dish that was left open at a table seats nobody there the next day', async ({ page }) => {
  const posts = postedOrders(page);
  await page.clock.install();
  await page.goto(menuOf(414, 'dinein?spot=A3'));
  await page.locator('app-item-card').filter({ hasText: 'Chicken Katsu Curry' }).locator('.add-btn').click();
  await button(page, 'Medium').click();
  await sleep(page, 20 * 60);
  await button(page, 'Confirm').click();
  await button(stay(page), 'No').click();
  await expect(page.locator('.bag-count')).toHaveText('1');
  await expect(modeBar(page)).not.toContainText('A3');
  await openCheckout(page);
  await pay(page);
  expect(posts).toHaveLength(1);
  expect(posts[0]?.['spot']).toBeFalsy();
});
