/*
 * Walks through the homes of several brands, as a guest and as a member, and checks where their
 * buttons, tabs, side menu and links lead. The shared steps closePopup, listStores and pickStore
 * carry a test from a home through mode and store to a menu. openInShell takes the place of a
 * plain goto where the app has to run inside a host app, and such tests can then read the calls
 * logged in window.shell. Routes, init scripts and response waits are set up before the step that
 * sets off the request, or they would come too late. Loops over tables turn each row into a test
 * of its own.
 */
import type { Locator, Page } from '@playwright/test';
import { PASSWORD, keptMember } from './login-steps';
import { enterShell } from './shell';
import { checkAccessibility, emailOf, expect, ownMember, signedIn, test } from './shop';
import { button, dismiss, field, goWithin } from './steps';

// The granted permission lets the pages read this fixed position, so the result doesn't depend on
// where the tests run.
test.use({ permissions: ['geolocation'], geolocation: { latitude: 1.28, longitude: 103.85 } });

const homeOf = (brand: number) => `/app/home/brand/${brand}`;
const home = (page: Page) => page.locator('app-home-page');
const tab = (page: Page, name: string) => page.locator('app-tab-bar').getByRole('button', { name });
/**
 * Without exact, a role name matches any part of a label, and "Order" would also find a longer
 * entry that contains it.
 */
const entry = (page: Page, name: string) =>
  page.locator('app-side-menu').getByRole('button', { name, exact: true });
const openMenu = (page: Page) => home(page).getByRole('button', { name: 'Menu' }).click();
/**
 * The first match is taken because a click on a locator that finds several cards would fail.
 */
const dish = (page: Page, name: string) => page.locator('app-item-card').filter({ hasText: name }).first();

/** The home of brand 40 asks whether there is such a picture, and a test may end before the answer. */
const PROBE = '40/egift-button-bg-mobile-full.png';

async function logIn(page: Page, token: string): Promise<void> {
  await field(page, 'Email').fill(emailOf(token));
  await field(page, 'Password').fill(PASSWORD);
  await page.keyboard.press('Enter');
}

/**
 * Waits for the pop-up's address before it taps Close, and then until no modal is left in the
 * address, so that the next step acts on the home itself. It fails if no pop-up comes.
 */
async function closePopup(page: Page): Promise<void> {
  await expect(page).toHaveURL(/directory\/popup/);
  await button(page, 'Close').click();
  await expect(page).not.toHaveURL(/modal/);
}

/**
 * The mode is tapped on two pages in a row, first on the ordering page and then on the store
 * selector, whose footer button leads on to the list of stores.
 */
async function listStores(page: Page, mode: string): Promise<void> {
  for (const place of ['app-ordering-page', 'app-mode-store-selector-page'])
    await page.locator(place).getByRole('button', { name: mode }).click();
  await page.locator('app-mode-store-selector-page footer button').click();
}

/**
 * Takes the first store of the list and checks that it is the expected one: 4001 for the web shop,
 * 4000 for the other modes.
 */
async function pickStore(page: Page, mode: string): Promise<void> {
  await listStores(page, mode);
  await page.locator('app-store-card').first().click();
  // "Dine-in" becomes 4000/mode/Dinein, which matches the lower-case address because the pattern
  // below ignores case.
  const address = mode === 'Web shop' ? '4001/mode/web' : `4000/mode/${mode.replace('-', '')}`;
  await expect(page).toHaveURL(new RegExp(`order/store/${address}`, 'i'));
}

/** The demo knows one installed app: this makes it that of the brand. With a `domain` it orders in the host's browser. */
async function openInShell(page: Page, brand: number, context: object = {}): Promise<void> {
  // Set before the page opens, so that the init answer of the first load is already the changed
  // one.
  await page.route('**/asset/init.json*', async (route) => {
    const json = await (await route.fetch({ url: `${route.request().url()}&brandId=${brand}` })).json();
    // Replaces whole members of the context: a test that passes ads gets exactly those ads, and
    // the members it doesn't name stay as the backend sent them.
    Object.assign(json.data.context, context);
    // Depends on the key alone: a context of { ads } or the default {} gives false, one with a
    // domain gives true.
    json.data.context.config.data.app.useSdkForOrderingInApp = 'domain' in context;
    await route.fulfill({ json });
  });
  await enterShell(page);
  await page.goto(homeOf(brand));
}

/**
 * Both clicks happen within one script run in the page, so no promise callback, timer or repaint
 * comes between them. Two taps sent by the test would leave such a gap.
 */
const tapTwice = (control: Locator) =>
  control.evaluate((element: HTMLElement) => {
    element.click();
    element.click();
  });

test('a featured category leads to its dishes, and the bag to the cart, also after a reload', async ({
  page,
  problems,
}) => {
  problems.allow(PROBE);
  await page.goto(homeOf(40));
  await closePopup(page);
  // Nothing closes a pop-up after this reload, so the tap on Drinks below also relies on its not
  // coming back.
  await page.reload();
  await expect(home(page).locator('app-mode-selector-directory')).toBeVisible();
  await checkAccessibility(page);
  await button(page, 'Drinks').click();
  await pickStore(page, 'Takeaway');
  // Being visible would not be enough, since a dish far down the menu is that too. In the viewport
  // means that the menu has moved to the category.
  await expect(dish(page, 'Bubble Tea')).toBeInViewport();
  await dish(page, 'Bubble Tea').locator('.add-btn').click();
  // The word boundary keeps "Cart 12" from passing as "Cart 1".
  await expect(page.getByRole('button', { name: /^Cart 1\b/ })).toBeVisible();

  await page.goBack();
  await tab(page, 'Home').click();
  await button(page, 'Cart 1').click();
  await expect(page).toHaveURL(/order\/store\/4000\/cart/);
  await expect(page.getByText('Bubble Tea').first()).toBeVisible();

  // A full load this time, where the steps above moved within the running app: the count and the
  // cart must come from what was kept.
  await page.goto(homeOf(40));
  await button(page, 'Cart 1').click();
  await expect(page).toHaveURL(/order\/store\/4000\/cart/);
  await expect(page.getByText('Bubble Tea').first()).toBeVisible();
});

test('a guest who turns back and taps the promoted dish again gets it once', async ({ page }) => {
  // Installed before the page loads, so that the timers of the app run on the clock that runFor
  // moves.
  await page.clock.install();
  await page.goto(homeOf(41));
  const promoted = home(page).getByRole('button', { name: 'Miso Ramen' }).first();
  await promoted.click();
  await expect(page).toHaveURL('/app/ordering/brand/41');
  await page.goBack();
  await expect(promoted).toBeVisible();
  // A second passes for the page between the taps, which makes the second one a new choice and not
  // half of a double tap.
  await page.clock.runFor(1000);
  await promoted.click();
  await listStores(page, 'Takeaway');
  await page.locator('app-store-card').first().click();
  await expect(page.getByRole('button', { name: /^Cart \d/ })).toBeVisible();
  // Some count was already shown above. Five more seconds of timers give a late second addition
  // the time to turn the 1 into a 2.
  await page.clock.runFor(5000);
  await expect(page.getByRole('button', { name: /^Cart 1\b/ })).toBeVisible();
});

test('a cart waits while the guest buys a gift, and the gift while the guest eats', async ({
  page,
  problems,
}) => {
  problems.allow(PROBE);
  const bagCount = page.locator('.bag-count');
  // Leaves the current menu for the home and enters the other store from there. The cart of store
  // 4000 has to keep its 1 and that of 4001 its 2 across these changes and the reloads.
  const goTo = async (way: string, mode: string) => {
    await goWithin(page, homeOf(40));
    await button(page, way).click();
    await pickStore(page, mode);
  };
  await page.goto(homeOf(40));
  await closePopup(page);
  await goTo('Order Now', 'Takeaway');
  await dish(page, 'Curry Rice').locator('.add-btn').click();
  await expect(bagCount).toHaveText('1');
  await goTo('Send an e-gift', 'Web shop');
  await expect(dish(page, '$20 Gift Card')).toBeVisible();
  await expect(bagCount).toBeHidden();
  // Waiting for each count before the next tap makes sure that the two additions are seen as two.
  for (const count of ['1', '2']) {
    // The delay holds the press for 400 ms between down and up.
    await dish(page, '$20 Gift Card').locator('.add-btn').click({ delay: 400 });
    await expect(bagCount).toHaveText(count);
  }
  await page.reload();
  await expect(bagCount).toHaveText('2');
  await goTo('Order Now', 'Takeaway');
  await expect(dish(page, 'Curry Rice')).toBeVisible();
  await expect(bagCount).toHaveText('1');
  await page.reload();
  await expect(bagCount).toHaveText('1');
  await goTo('Send an e-gift', 'Web shop');
  await expect(bagCount).toHaveText('2');
});

for (const [asks, path, opens] of [
  ['showAd=4002', homeOf(40), /directory\/ad/],
  ['addCouponCode=FREEDRINK', '/crm/brand/25/home', /auth\/login/],
] as const)
  test(`a home opens what "${asks}" asks for, and keeps its own pop-up for the next visit`, async ({
    page,
    problems,
  }) => {
    problems.allow(PROBE);
    await page.goto(`${path}?${asks}`);
    await expect(page).toHaveURL(opens);
    // The same home without the query: closePopup needs the pop-up to appear now, which shows that
    // the first visit had not used it up.
    await page.goto(path);
    await closePopup(page);
  });

test("a link to another brand's store, or to none, leaves the home its own", async ({ page, problems }) => {
  problems.expect('999999');
  // Two ids are valid for other homes and one belongs to no store. In each case the query has to
  // vanish from the address and the id must not be stored.
  for (const [path, storeId] of [
    [homeOf(41), 101],
    [homeOf(41), 999999],
    ['/crm/brand/53/home', 4140],
  ]) {
    await page.goto(`${path}?storeId=${storeId}`);
    await expect(page).toHaveURL(`${path}`);
    const kept = await page.evaluate(() => JSON.stringify(localStorage));
    // The stored values are JSON text themselves, so turning the whole storage into JSON escapes
    // their quotes. The text looked for is therefore \"storeId\":\"101, backslashes included.
    expect(kept, `${path} ${storeId}`).not.toContain(`\\"storeId\\":\\"${storeId}`);
  }
});

test("in the shell every way to order opens the host's browser, once", async ({ page, problems }) => {
  problems.allow(PROBE);
  // Created before the page opens, because the answer may come during the load. The taps start
  // only after it has arrived.
  const giftShop = page.waitForResponse(/store\.json.*web/);
  await openInShell(page, 40, { domain: { name: 'order.forkly.example' } });
  await closePopup(page);
  await giftShop;
  const opened = () =>
    page.evaluate(() => window.shell.calls.filter(([name]) => name === 'KolvexSdk.openBrowser'));
  const toConfirm = /store\/4000\/mode\/takeaway.*confirmedMode=false&confirmedStore=false/;
  // Each row gives a control, a pattern for the address and the least that the deeplink must hold.
  // toMatchObject ignores further members, so the {} of the e-gift asks for nothing in particular.
  const ways: [control: Locator, url: RegExp, deeplink: object][] = [
    [button(page, 'Order Now'), toConfirm, { addDirectoryState: expect.any(String) }],
    [button(page, 'Drinks'), toConfirm, { addCategoryBackendId: 'C4' }],
    [button(page, 'Cart'), toConfirm, { openCart: true }],
    [button(page, 'Send an e-gift'), /store\/4001\/mode\/web/, {}],
    [tab(page, 'Order').first(), toConfirm, { addDirectoryState: expect.any(String) }],
  ];
  for (const [at, [control, url, deeplink]] of ways.entries()) {
    await tapTwice(control);
    // The log is never emptied, so the expected length grows with the rows: 1 after the first, 2
    // after the second. A second call from one double tap would shift the entries for the rows
    // that follow.
    await expect.poll(opened).toHaveLength(at + 1);
    expect((await opened())[at][1]).toMatchObject({ url: expect.stringMatching(url), deeplink });
  }
  await openMenu(page);
  await entry(page, 'Order').click();
  // The five rows and this menu entry make six calls, and the app itself must still be on its
  // home.
  await expect.poll(opened).toHaveLength(ways.length + 1);
  await expect(page).toHaveURL(homeOf(40));

  await page.evaluate(() => dispatchEvent(new Event('keyboardDidShow')));
  await expect(page.locator('app-tab-bar')).toBeHidden();
  await page.evaluate(() => dispatchEvent(new Event('keyboardDidHide')));
  await expect(page.locator('app-tab-bar')).toBeVisible();
});

test("a home counts the dishes that were chosen in the host's browser", async ({ page, problems }) => {
  problems.allow(PROBE);
  const choice = { storeId: 4000, mode: 'takeaway', asap: true, totalCart: 3 };
  // Runs in the page before its own scripts, so the app finds the choice when it starts. The
  // function can't reach variables of the test, hence the choice is handed over as an argument.
  await page.addInitScript((choice) => {
    for (const store of ['plain', 'secret'])
      localStorage.setItem(`${store}.directoryState`, JSON.stringify(choice));
  }, choice);
  await openInShell(page, 40, { domain: { name: 'order.forkly.example' } });
  await expect(button(home(page), /^Cart/)).toContainText('3');
});

test('the home bears failed preparations, and a double tap opens one page', async ({ page, problems }) => {
  problems.allow(PROBE);
  for (const part of ['/menu/store/4000', '/store/store.json']) problems.expect(part);
  await page.route(/\/menu\/store\/|\/store\/store\.json/, (route) =>
    route.fulfill({ status: 500, json: {} }),
  );
  // The waits stand beside the goto because both requests go out during the load. Once both have
  // failed, the taps test a home without its preparations.
  await Promise.all([
    page.waitForResponse(/\/menu\/store\/4000/),
    page.waitForResponse(/\/store\/store\.json/),
    page.goto(homeOf(40)),
  ]);
  await closePopup(page);
  await button(page, 'Send an e-gift').click();
  await expect(page).toHaveURL('/app/ordering/brand/40');
  await page.goBack();
  await button(page, 'Order Now').dblclick();
  await expect(page).toHaveURL('/app/ordering/brand/40');
  // One step back has to reach the home. If the double tap had opened the page twice, it would
  // land on the ordering page again.
  await page.goBack();
  await expect(page).toHaveURL(homeOf(40));
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('a menu that is still preloading is given up for the chosen one', async ({ page, problems }) => {
  problems.allow(PROBE);
  const preload = /\/menu\/store\/4000\.json\?menu=takeaway/;
  // A handler that does nothing leaves the request pending, so the preload is still under way when
  // another mode is chosen.
  await page.route(preload, () => undefined);
  await Promise.all([page.waitForRequest(preload), page.goto(homeOf(40))]);
  await closePopup(page);
  // A request that the page cancels is reported as failed. This one is never answered, so that
  // event shows that the app gave it up.
  const givenUp = page.waitForEvent('requestfailed', (request) => preload.test(request.url()));
  await button(page, 'Order Now').click();
  await pickStore(page, 'Dine-in');
  await givenUp;
  await expect(dish(page, 'Miso Ramen')).toBeVisible();
});

test('ids of a link that are no ids are left out of the preload', async ({ page }) => {
  // Starts inside the app on another page, so that the home is entered by goWithin and the waiter
  // below is ready before the preload.
  await page.goto('/app/ordering/brand/41');
  await expect(tab(page, 'Home')).toBeVisible();
  const asked = page.waitForRequest(/\/menu\/store\//);
  await goWithin(page, `${homeOf(41)}?storeId=../logout&mode=../x`);
  // Neither "../logout" nor "../x" gets into the path: the request names store 4010 and takeaway
  // instead.
  expect((await asked).url()).toContain('/menu/store/4010.json?menu=takeaway');
  // A list of texts checks number and order as well, so a fourth heading would fail.
  await expect(home(page).getByRole('heading', { level: 2 })).toHaveText([
    'Best sellers',
    'News',
    'Promotions',
  ]);
  await openMenu(page);
  await expect(page.locator('app-side-menu')).toContainText('ver 1.0.0');
  await expect(entry(page, 'Log in / Sign up')).toHaveCount(0);
});

test('a guest signs in for the rewards, shows the code and signs out for good', async ({ page }) => {
  await page.goto(homeOf(42));
  await expect(button(page, 'Log in / Sign up')).toBeVisible();
  await checkAccessibility(page);
  await tab(page, 'Rewards').click();
  await logIn(page, ownMember());
  await expect(page).toHaveURL('/app/rewards/brand/42');
  await tab(page, 'Home').click();
  await expect(home(page)).toContainText('Hello, Mei Lin');
  await tab(page, 'Member card').click();
  await expect(page.locator('app-qr-sheet').getByRole('img')).toBeVisible();
  await button(page, 'Done').click();

  await openMenu(page);
  await entry(page, 'Membership').click();
  await expect(entry(page, 'Stamp cards')).toBeVisible();
  await checkAccessibility(page, 'app-side-menu');
  // Opening one group of the menu closes the other, which is why the stamp cards disappear.
  await entry(page, 'Stores').click();
  await expect(entry(page, 'Stamp cards')).toBeHidden();
  await entry(page, 'Log out').click();
  // Cancelling must leave the member signed in; only the second round confirms.
  await button(page, 'Cancel').click();
  await expect(home(page)).toContainText('Hello, Mei Lin');
  await openMenu(page);
  await entry(page, 'Log out').click();
  await button(page, 'OK').click();
  await expect(button(page, 'Log in / Sign up')).toBeVisible();
  // The sign-out has to hold in storage too, or the reload would bring the member back.
  await page.reload();
  await expect(button(page, 'Log in / Sign up')).toBeVisible();

  await tab(page, 'Order').click();
  await expect(page).toHaveURL('/app/ordering/brand/42');
  await tab(page, 'Home').click();
  await openMenu(page);
  await expect(entry(page, 'Settings')).toBeVisible();
  await page.mouse.click(360, 300);
  await expect(page).toHaveURL(homeOf(42));
  // The page before the home is the ordering page, so the menu that was opened in between must
  // leave no step of its own in the history.
  await page.goBack();
  await expect(page).toHaveURL('/app/ordering/brand/42');
});

/**
 * forMembers names the pages that ask a guest for the password. The membership page does so for
 * each brand and is therefore not listed: for 47, membership, rewards and stamps ask, while the
 * directory opens.
 */
const brands: [brand: number, onHome: string, tabColor: string, forMembers: string[]][] = [
  [10, 'Join us and collect', '--P', ['stamps']],
  [41, 'Best sellers', '--P', []],
  [42, 'Join us and collect', '--A', ['rewards']],
  [43, 'Home Page!', '--P', ['rewards']],
  [44, 'Home Page!', '--P', ['rewards']],
  [45, 'Home Page!', '--P', ['rewards']],
  [46, '', '--A', ['rewards']],
  [47, 'Join us and earn points', '--A', ['rewards', 'stamps']],
  [48, 'What’s trending', '--P', ['rewards', 'directory']],
  [49, 'What’s trending', '--P', ['rewards', 'directory']],
];

for (const [brand, onHome, tabColor, forMembers] of brands)
  test(`brand ${brand} keeps [${forMembers}] for members, and takes orders`, async ({ page, problems }) => {
    // The home of 48 asks for the member before the device has its session.
    if (brand === 48) problems.allow('/crm/member.json');
    await page.goto(homeOf(brand));
    if (brand === 48) await closePopup(page);
    await expect(home(page)).toContainText(onHome);
    await expect(tab(page, 'Home')).toHaveAttribute('style', `--tab-color: var(${tabColor});`);
    for (const name of ['membership', 'rewards', 'stamps', 'directory']) {
      await goWithin(page, `/app/${name}/brand/${brand}`);
      if (name === 'membership' || forMembers.includes(name)) {
        await expect(field(page, 'Password')).toBeVisible();
      } else {
        // The home has to be gone before the address counts, so that an open page is told from a
        // home that never left.
        await expect(home(page)).toBeHidden();
        await expect(page).toHaveURL(`/app/${name}/brand/${brand}`);
      }
      // Going home after each page clears its login away. A password field left over from one
      // round would otherwise pass for that of the next.
      await goWithin(page, homeOf(brand));
      await expect(field(page, 'Password')).toBeHidden();
      await expect(home(page)).toBeVisible();
    }
    await goWithin(page, `/app/ordering/brand/${brand}`);
    if (brand === 10) {
      // The menu comes first, then mode and store.
      await page.locator('app-ordering-page').getByRole('button', { name: 'Takeaway' }).click();
      await expect(page.locator('app-item-card').first()).toBeVisible();
    } else {
      await listStores(page, 'Takeaway');
      await expect(page.locator('app-store-card').first()).toBeVisible();
    }
  });

test('the news open from a home and from the side menu', async ({ page }) => {
  const story = page.locator('app-news-page').getByRole('button', { name: /Our new app/ });
  await page.goto(homeOf(49));
  await button(page, 'Show all').click();
  await expect(story).toBeVisible();
  await page.goBack();
  await openMenu(page);
  await entry(page, 'News').click();
  await expect(story).toBeVisible();
});

for (const isLineCut of [false, true])
  test(`a coupon waits for the sign-in and is sent once${isLineCut ? ', with the line cut' : ''}`, async ({
    page,
    problems,
  }) => {
    if (isLineCut) problems.expect('/reward/offer.json');
    const sent: string[] = [];
    // Each attempt is recorded before it is cut or let through, so a repeated attempt would show
    // up in the list even with the line cut.
    await page.route('**/reward/offer.json', (route) => {
      sent.push(route.request().postData() ?? '');
      return isLineCut ? route.abort() : route.continue();
    });
    await openInShell(page, 47);
    await expect(button(page, 'Log in / Sign up')).toBeVisible();
    const url = 'https://www.forkly.example/app?processcode=true&addCouponCode=FREEDRINK';
    // The link arrives as an event of the host app while the guest is not signed in yet; the
    // coupon has to wait through the login that follows.
    await page.evaluate((url) => window.shell.fire('appUrlOpen', { url }), url);
    await button(page, 'OK').click();
    await logIn(page, ownMember());
    if (isLineCut) {
      await expect(page.getByRole('alertdialog')).toContainText("We can't reach the server");
      await button(page, 'Cancel').click();
    } else await dismiss(page, 'The reward is in your account now.');
    await expect(home(page)).toContainText('520 more points to reach Platinum');
    await checkAccessibility(page);
    // Changes the page before counting, so that a coupon sent again on leaving the home would be
    // caught.
    await tab(page, 'Menu').click();
    await expect(page).toHaveURL(/appside\/menu/);
    // The list must hold exactly one body. The addCouponCode of the link has become code in it.
    expect(sent).toEqual([expect.stringContaining('code=FREEDRINK')]);
  });

test('a home shows the stored member after a failure, and signs out a session that has ended', async ({
  page,
  problems,
}) => {
  problems.expect('/crm/member.json');
  await page.goto(signedIn(homeOf(48), ownMember()));
  await closePopup(page);
  await expect(home(page)).toContainText('480 points');
  await checkAccessibility(page);
  // The route reads this variable at each request, so setting it to 401 below changes the answers
  // without a new route.
  let status = 500;
  await page.route('**/crm/member.json*', (route) => route.fulfill({ status, json: {} }));
  await Promise.all([page.waitForResponse('**/crm/member.json*'), page.reload()]);
  // After the 500 the points can only come from what the device has kept, as each answer about the
  // member now fails.
  await expect(home(page)).toContainText('480 points');
  status = 401;
  await page.reload();
  await dismiss(page, 'Your login has expired.');
  await expect(home(page)).toContainText('Join now');
  // Passes with no stored member as well, since the name is then undefined.
  expect((await keptMember(page))?.firstName).not.toBe('Mei Lin');
});

test('a slide in the shell opens no script address, and a link once', async ({ page }) => {
  const ads = ['javascript:alert(1)', 'https://apps.example/forkly'].map((url, at) => ({
    id: at + 1,
    name: `Slide ${at + 1}`,
    trigger: ['app-home-slider'],
    links: { android: { url } },
  }));
  await openInShell(page, 47, { ads });
  // The script address is tapped first, so any call it caused would stand in the list ahead of
  // that of the second slide.
  for (const name of ['Slide 1', 'Slide 2']) await tapTwice(button(page, name));
  await expect
    .poll(() => page.evaluate(() => window.shell.calls.filter(([name]) => name.endsWith('openExternalUrl'))))
    .toEqual([['KolvexSdk.openExternalUrl', { url: 'https://apps.example/forkly' }]]);
});
