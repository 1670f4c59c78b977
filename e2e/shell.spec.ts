/*
 * Plays the phone around the app: links, push messages, the back button and a host container.
 * enterShell gives the page a bridge with answering plugins and has to come before the page opens.
 * The tests then report events from outside with window.shell.fire, and read with called what the
 * app asked of a plugin. What the guest sees is checked by address, cart count and text.
 */
import type { Page } from '@playwright/test';
import { loginInBar } from './login-steps';
import { enterShell } from './shell';
import { expect, ownMember, test } from './shop';
import { ownStore } from './staff-steps';
import { button, changeToDelivery, menuOf, modal } from './steps';
import { copyOf } from './tracking-steps';

const menu = '/order/store/101/mode/takeaway';
const gyudon = 1010017;

/**
 * Gives the options of each call of one operation, in order, and an empty list if there was none.
 * Comparing the whole list therefore checks the number of calls as well. The name is passed in
 * because the inner function runs in the page and can't see the variables of the test.
 */
const called = (page: Page, operation: string) =>
  page.evaluate(
    (name) => window.shell.calls.filter(([each]) => each === name).map(([, options]) => options),
    operation,
  );
/**
 * The word boundary keeps a count of 1 from matching "Cart 12".
 */
const cart = (page: Page, count: number) =>
  page.getByRole('button', { name: new RegExp(`^Cart ${count}\\b`) });

test('the app registers the phone for the messages of the brand', async ({ page }) => {
  await enterShell(page);
  // Registering is part of the start, so the wait has to begin before the page opens.
  const registered = page.waitForRequest('**/api/v1/crm/pushregister.json');
  await page.goto(menu);
  const fields = new URLSearchParams((await registered).postData() ?? '');
  // The token and the app's id are those that the plugins in the shell answer with.
  expect(Object.fromEntries(fields)).toMatchObject({
    brandId: '10',
    token: 'push-1',
    app: 'com.example.forkly',
  });
  await expect.poll(() => called(page, 'FirebaseMessaging.subscribeToTopic')).toEqual([{ topic: 'B10' }]);
});

test('the back button of the phone closes what is open, and asks before it leaves the app', async ({
  page,
}) => {
  await enterShell(page);
  await page.goto(menu);
  // The phone says with each press whether the page has a history to go back to.
  const pressBack = (canGoBack: boolean) =>
    page.evaluate((data) => window.shell.fire('backButton', data), { canGoBack });
  await loginInBar(page).click();
  // The login has its own address above the menu, so one step back closes it and leaves the menu's
  // address as it was.
  await expect(page).toHaveURL(/modal:auth\/login/);
  await pressBack(true);
  await expect(page).toHaveURL(menu);

  // With no history left, the first press leads to the brand's home and only the second asks. The
  // app is left once the question is answered with OK.
  await pressBack(false);
  await expect(page).toHaveURL(/\/home\/brand\/10/);
  await expect(button(page, 'Order Now')).toBeVisible();
  await pressBack(false);
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => called(page, 'App.exitApp')).toHaveLength(1);
});

test(
  'the back button of the phone leaves a question and the map before the page below them',
  { tag: '@phone' },
  async ({ page }) => {
    await enterShell(page);
    await page.goto(menu);
    const pressBack = () => page.evaluate(() => window.shell.fire('backButton', { canGoBack: true }));
    await changeToDelivery(page);
    const list = page.getByRole('heading', { name: 'Enter delivery location' });
    const question = page.getByRole('dialog', { name: "We can't tell where you are" });
    await expect(question).toBeVisible();
    // The question lies on top of the list, so the first press may take away only the question.
    // The list must still be there for the next click.
    await pressBack();
    await expect(question).toHaveCount(0);
    await modal(page).getByRole('button', { name: 'Select from map' }).click();
    // The map takes the place of the list, and the second press brings the list back rather than
    // closing both.
    await expect(list).toHaveCount(0);
    await pressBack();
    await expect(list).toBeVisible();
  },
);

test("the menu ends above the host app's tabs", { tag: '@phone' }, async ({ page }) => {
  // Marks the page as running in a host app without putting a whole shell around it.
  await page.addInitScript(() => Object.assign(window, { isSDK: 1 }));
  const storeId = await ownStore(page.request, 101, { menu: { settings: { catLayout: 'sideMenu' } } });
  await page.goto(menuOf(storeId));
  await expect(page.locator('app-host-tabs').getByText('Stores')).toBeVisible();
  // The last category and the last item lie nearest to the tabs. A click fails when something else
  // covers its target, so it shows whether the menu ends above them.
  await page.locator('app-category-side-select button').last().click();
  await page.locator('app-item-card').last().locator('.add-btn').click();
  await expect(cart(page, 1)).toBeVisible();
});

test('a page that the app loads again stays open', { tag: '@phone' }, async ({ page }) => {
  await enterShell(page);
  await page.goto(menu);
  await expect(page.locator('app-item-card').first()).toBeVisible();
  // Replacing the address loads the page anew and leaves no step back to the first menu. The shell
  // is put in again at each load, before the app starts.
  await page.evaluate((address) => location.replace(address), menuOf(414, 'dinein?spot=A3'));
  await expect(page.getByText('Table A3').filter({ visible: true }).first()).toBeVisible();
  await page.reload();
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).locator('.add-btn').click();
  await expect(cart(page, 1)).toBeVisible();
  // The table has to survive both the reload and the added item.
  await expect(page).toHaveURL(menuOf(414, 'dinein?spot=A3'));
});

test('a link opens the very place that it names, whatever is open', { tag: '@phone' }, async ({ page }) => {
  await enterShell(page);
  await page.goto(`${menuOf(414)}?back=true`);
  // Each row has the link, the whole address it should lead to and a text shown there. The short
  // first link turns its spot and key into query fields of the "byod" mode. The three menus get
  // "back=true", the court doesn't.
  const links: [link: string, place: string, shown: string][] = [
    ['/store/101/spot/A3/key/abc', `${menuOf(101, 'byod')}?spot=A3&key=abc&back=true`, 'Table A3'],
    [`${menuOf(201)}?courtId=50`, `${menuOf(201)}?back=true&courtId=50`, 'Chicken Satay'],
    [menu, `${menu}?back=true`, 'Takeaway: Now'],
    ['/court/50/brand/10', '/home/court/50', 'Open 24 hours'],
  ];
  // Each link is opened on top of the place that the one before led to, so the rows also test
  // leaving one store for another.
  for (const [link, place, shown] of links) {
    await expect(page.locator('app-item-card').first()).toBeVisible();
    await page.evaluate(
      (url) => window.shell.fire('appUrlOpen', { url }),
      `https://www.forkly.example${link}`,
    );
    await expect(page).toHaveURL(place);
    await expect(page.getByText(shown).filter({ visible: true }).first()).toBeVisible();
  }
});

test('the way back from paying in another app leads to the order', { tag: '@phone' }, async ({ page }) => {
  await enterShell(page);
  await page.goto(menu);
  await expect(page.locator('app-item-card').first()).toBeVisible();
  const order = '/order/store/101/order/6001?clearOrder=true';
  // This link has the app's own scheme, with "shop" where a web address has its host. The path
  // after it has to be opened just the same.
  await page.evaluate((url) => window.shell.fire('appUrlOpen', { url }), `forkly://shop${order}`);
  await expect(page).toHaveURL(/order\/6001/);
  await expect(page.locator('app-order-card')).toBeVisible();
});

test('a link that opens the app adds its item to the order', async ({ page }) => {
  await enterShell(page);
  // The app starts in another store than the link names, so the link has to change the store
  // before it can add the item.
  await page.goto('/order/store/900/mode/takeaway');
  const open = () =>
    page.evaluate(
      (url) => window.shell.fire('appUrlOpen', { url }),
      `https://www.forkly.example/brand/10/store/101/mode/takeaway?addItemId=${gyudon}`,
    );
  await open();
  await expect(page).toHaveURL(new RegExp(menu));
  await expect(cart(page, 1)).toBeVisible();
  // The menu is open already.
  await open();
  // The same link a second time adds another item, from 1 to 2, although its address is already
  // open.
  await expect(cart(page, 2)).toBeVisible();
});

test('a tapped push message opens the order that it is about', async ({ page, problems }) => {
  // The demo has no such order; its page may get to ask for it.
  problems.allow('/api/v1/menu/order/77.json');
  await enterShell(page);
  await page.goto(menu);
  // The action arrives as JSON inside a text. Its store 102 and order 77 make up the address
  // below, whatever store is open.
  await page.evaluate(
    (notification) => window.shell.fire('pushNotificationActionPerformed', { notification }),
    { data: { type: 'order', action: '{"orderId":77,"storeId":102}' } },
  );
  await expect(page).toHaveURL('/order/store/102/order/77?back=false');
});

test('a host container signs its member in and brings an earlier order along', async ({ page }) => {
  // Two of these and the single item of the deeplink make the 3 in the cart.
  const nasiLemak = {
    categoryId: 1010023,
    quantity: 2,
    groups: [{ id: 1010014, items: [{ id: 1010019, quantity: 1 }] }],
  };
  await enterShell(page, {
    member: { sessionId: 'demo', name: 'Mei', language: 'en' },
    deeplink: { addItemId: gyudon, addReorder: JSON.stringify({ orderitems: [nasiLemak] }) },
  });
  await page.goto(menu);
  // The earlier order is added only after the guest agrees.
  await page.getByRole('dialog', { name: 'Reorder' }).getByRole('button', { name: 'OK' }).click();
  await expect(cart(page, 3)).toBeVisible();
  await expect(page.getByRole('button', { name: 'My account' })).toBeVisible();
});

test(
  'a push message that arrives in the open app asks before it leads away',
  { tag: '@phone' },
  async ({ page }) => {
    await enterShell(page);
    await page.goto(menu);
    await expect(loginInBar(page)).toBeVisible();
    await page.evaluate((message) => window.shell.fire('pushNotificationReceived', message), {
      title: 'News',
      body: 'We close early',
      data: { type: 'notice', id: '6041' },
    });
    await expect(page.getByRole('alertdialog')).toContainText('We close early');
    // While the question is open, the menu has to stay where it is.
    await expect(page).toHaveURL(menu);
    await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
    // The heading belongs to the notice with the id from the message, not to the message, whose
    // title is "News".
    await expect(page.getByRole('heading', { name: 'Holiday hours' })).toBeVisible();
  },
);

test('a host container gets a placed order back, once', { tag: '@phone' }, async ({ page }) => {
  // What the host hands over here has to come back unchanged, with the ids of the order and the
  // store added as text.
  const closedData = { toAppDetailPage: true };
  await enterShell(page, { member: { sessionId: ownMember(), name: 'Mei', language: 'en', closedData } });
  const id = await copyOf(page, 6001);
  // As a gateway's page sends the guest back.
  await page.goto(`/order/store/101/order/${id}?clearOrder=true`);
  await expect
    .poll(() => called(page, 'KolvexSdk.finish'))
    .toEqual([{ ...closedData, orderId: String(id), storeId: '101' }]);
});

test(
  "ordering goes on in the host's browser, and the app shows the order that comes back",
  { tag: '@phone' },
  async ({ page }) => {
    // Changes the settings that the app starts with, so that ordering leaves for the host's
    // browser. The domain name set here returns in the address that the browser is asked to open.
    await page.route('**/asset/init.json*', async (route) => {
      const json = await (await route.fetch()).json();
      json.data.app.webUrl = '/app/home/brand/10';
      json.data.context.domain.name = 'www.forkly.example';
      json.data.context.config.data.app.useSdkForOrderingInApp = true;
      await route.fulfill({ json });
    });
    await enterShell(page);
    await page.goto('/app/home/brand/10');
    await page
      .locator('app-tab-bar')
      .getByRole('button', { name: /^Order(ing)?$/ })
      .click();
    await expect
      .poll(() => called(page, 'KolvexSdk.openBrowser'))
      .toMatchObject([{ url: expect.stringMatching(/^https:\/\/www\.forkly\.example\/.*brandId=10/) }]);

    // The shell listens for the closing only once the app has asked for this data. Fired sooner,
    // the event would be kept for a listener added through the bridge, and this call would never
    // be answered.
    await expect.poll(() => called(page, 'KolvexSdk.getFinishData')).toHaveLength(1);
    const orderId = await copyOf(page, 6001);
    // Stands for the guest closing the browser after an order. The data names the order, and the
    // app has to lead to it.
    await page.evaluate((closedData) => window.shell.fire('hostBrowserClosed', { closedData }), {
      toAppDetailPage: true,
      orderId,
      storeId: 101,
    });
    await expect(page).toHaveURL(new RegExp(`/order/store/101/order/${orderId}`));
    await expect(page.locator('app-order-card')).toBeVisible();
  },
);
