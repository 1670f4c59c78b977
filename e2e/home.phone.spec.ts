/*
 * Plays guests and a member on the home pages of brands, stores and a food court, and follows them
 * into the menus and store lists that open from there. Short locator helpers take the page and
 * look elements up afresh, so they keep working after a reload or a way back. Tests that depend on
 * timing take over the page's clock or hold requests back, and do so before the page loads.
 * Failures that a test provokes are announced through `problems` before they can happen. Moves
 * between pages use either `goto`, which loads the app anew, or `follow`, which stays in the
 * running app.
 */
import type { Page } from '@playwright/test';
import { loginInBar } from './login-steps';
import { checkAccessibility, expect, ownMember, signedIn, test } from './shop';
import { button, dismiss, goWithin, menuOf, modeBar } from './steps';
import { copyOf } from './tracking-steps';

const TABLE = '/home/store/101?mode=byod&spot=A3';
/**
 * The last star lets the pattern match with a query string as well as without one.
 */
const MENU_REQUEST = '**/menu/store/101.json*';

/**
 * Matches the English label only, which is why the language test looks for the translated buttons
 * by name instead.
 */
const orderNow = (page: Page) => page.locator('app-splash .btn-order-now', { hasText: 'Order Now' });
const dishes = (page: Page) => page.locator('app-item-card');
const column = (page: Page) => page.locator('app-brand-page .center-column');
const popup = (page: Page) => page.locator('app-popup-page');

/** As a link does that the running app is handed. */
const follow = (page: Page, link: string) => goWithin(page, link);

test.describe("a brand's home", () => {
  // Position and permission are set for the whole group, so no question from the browser stands in
  // the way of a test.
  test.use({ geolocation: { latitude: 1.2834, longitude: 103.8607 }, permissions: ['geolocation'] });

  test('speaks three languages, and a featured category opens the menu there', async ({ page }) => {
    await page.goto('/');
    await expect(button(page, 'Desserts')).toBeVisible();
    await checkAccessibility(page);
    // English comes last on purpose: the steps after the loop look for "Desserts" and an English
    // dish name.
    for (const [language, order, category] of [
      ['zh', '立即點餐', '甜品'],
      ['ja', '注文する', 'デザート'],
      ['en', 'Order Now', 'Desserts'],
    ]) {
      await page.locator('.lang-btn').click();
      await page.locator(`button[lang=${language}]`).click();
      await expect(button(page, order)).toBeVisible();
      await expect(button(page, category)).toBeVisible();
    }
    await button(page, 'Desserts').click();
    // Being visible would not be enough, as a dish far down the menu counts as visible too. Being
    // in the viewport shows that the menu has opened at the category.
    await expect(dishes(page).filter({ hasText: 'Mango Sticky Rice' })).toBeInViewport();
  });

  test('offers the item of a promotion, and is found again where it was left', async ({ page }) => {
    await page.goto('/');
    const promotion = page.locator('app-promos').getByRole('button', { name: /Bento of the week/ });
    // Attached means present in the document, not in view. Waiting for the footer lets the page be
    // drawn to its end before a position is measured.
    await expect(page.locator('app-footer-directory')).toBeAttached();
    await promotion.evaluate((card) => card.scrollIntoView({ block: 'center' }));
    // The centre column scrolls, not the window. The value is rounded because `scrollTop` may be a
    // fraction, and the positions are compared exactly.
    const place = () => column(page).evaluate(({ scrollTop }) => Math.round(scrollTop));
    const left = await place();
    // Without this check, a page that never scrolled would pass too, since 0 equals 0 on the way
    // back.
    expect(left).toBeGreaterThan(300);

    await page.locator('app-promos').getByRole('button', { name: 'View All' }).click();
    await expect(page.locator('app-news-page')).toContainText('Pizza night');
    await page.goBack();
    await expect(page.getByRole('dialog')).toBeHidden();
    expect(await place()).toBe(left);

    await promotion.click();
    await expect(page.getByRole('dialog')).toContainText('Forkly Bento');
    await page.goBack();
    await expect(page.getByRole('dialog')).toBeHidden();
    // The first step back closed the dialog of the dish, and this one leaves the page beneath it.
    // The position is polled here because the home may need a moment to be drawn and scrolled
    // again.
    await page.goBack();
    await expect.poll(place).toBe(left);
  });

  test('orders a best seller once after a double tap in its list', async ({ page }) => {
    // The clock has to be in place before the page loads, so that timers the page starts are under
    // the test's control.
    await page.clock.install();
    await page.goto('/');
    await page.locator('app-best-seller').getByRole('button', { name: 'View All' }).click();
    const cake = page.locator('app-news-page').getByRole('button', { name: 'Strawberry Shortcake' });
    // Both clicks happen in one call inside the page, with no round trip between them. Two
    // Playwright clicks would each wait for the button to be ready, and the list could have closed
    // by then.
    await cake.evaluate((button: HTMLElement) => {
      button.click();
      button.click();
    });
    await expect(page.getByRole('button', { name: /^Cart \d/ })).toBeVisible();
    // Five seconds of the page's timers run off at once, so a second order that was merely delayed
    // would show in the count.
    await page.clock.runFor(5000);
    // The word boundary keeps "Cart 10" or "Cart 12" from passing as "Cart 1".
    await expect(page.getByRole('button', { name: /^Cart 1\b/ })).toBeVisible();
  });

  test('leaves the choice of a quick guest alone', async ({ page }) => {
    await page.clock.install();
    // The pause must lie ahead of the clock's present time, hence the extra minute. From here on
    // the page's time moves only when the test runs it.
    await page.clock.pauseAt(Date.now() + 60_000);
    await page.goto('/home/brand/21');
    // Time passes in small steps, so that the choice is made within the page's first second.
    const soon = (selector: string) =>
      expect
        .poll(async () => (await page.clock.runFor(17), page.locator(selector).count()), { intervals: [250] })
        .toBeGreaterThan(0);
    // A poll gives the page 17 ms, about one frame, and then waits 250 ms of real time for code
    // and answers to arrive. Ten polls thus take over two real seconds, but only 170 ms for the
    // page.
    await soon('.btn-order-now');
    // A dispatched event skips the checks for a steady, reachable element that `click` makes, so
    // no page time has to pass for the tap.
    await orderNow(page).dispatchEvent('click');
    await soon('app-schedule-choice');
    await page.getByRole('dialog').getByText('Takeaway', { exact: true }).dispatchEvent('click');
    // Lets timers that the page set while loading run out after the choice, which is when they
    // could overwrite it.
    await page.clock.runFor(1500);
    await page.clock.resume();
    await button(page, 'Confirm').click();
    await page.getByTestId('select-store').click();
    // Playwright does not normalise white space for a regular expression, so `\s` also accepts a
    // no-break space.
    await expect(modeBar(page)).toContainText(/Takeaway:\sNow/);
  });

  test('leads a guest to the orders made on this device', async ({ page }) => {
    await page.goto('/');
    await page.locator('.menu-btn').click();
    await page.getByRole('dialog').getByText('Order history').click();
    await expect(page.locator('app-order-history-page')).toBeVisible();
  });

  test('opens its pop-up once, however late the ordering code comes, and sends gifts', async ({ page }) => {
    // The executor of a promise runs at once, so `release` is already the real resolver when it is
    // called below. The empty function only satisfies the type until then.
    let release = () => {};
    const released = new Promise<void>((resolve) => (release = resolve));
    // Chunk names say nothing about their content, so the text decides: the chunk that mentions
    // `app-item-grid` waits for `release`, and the others are passed on directly.
    await page.route(/chunk-\w+\.js$/, async (route) => {
      const response = await route.fetch();
      if ((await response.text()).includes('app-item-grid')) await released;
      await route.fulfill({ response });
    });
    await page.goto('/?brandId=22');
    await expect(button(page, 'Send Gift')).toBeVisible();
    // The wait starts before the chunk is let go, since an answer that came earlier would be
    // missed.
    const giftStores = page.waitForResponse(/store\.json.*web/);
    release();
    await expect(popup(page)).toBeVisible();
    await page.goBack();
    await expect(page.getByRole('dialog')).toBeHidden();
    // Here the tap comes after the search for gift stores has ended. The next test covers a tap
    // after a search that failed.
    await (await giftStores).finished();
    await button(page, 'Send Gift').click();
    await expect(page).toHaveURL(/\/order\/store\/2032\/mode\/web/);
    await expect(dishes(page).first()).toBeVisible();
    // Handlers that are still busy when the page closes would otherwise fail the test with their
    // errors.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
  });

  test('finds the gift store at a tap when the first search has failed', async ({ page, problems }) => {
    const search = /store\.json.*web/;
    problems.expect('store.json');
    // Only the first search is aborted, so the one that the tap starts gets through.
    await page.route(search, (route) => route.abort(), { times: 1 });
    const failed = page.waitForEvent('requestfailed', (request) => search.test(request.url()));
    await page.goto('/?brandId=22');
    await failed;
    await expect(popup(page)).toBeVisible();
    await page.goBack();
    await expect(page.getByRole('dialog')).toBeHidden();
    await button(page, 'Send Gift').click();
    await expect(page).toHaveURL(/\/order\/store\/2032\/mode\/web/);
  });

  test('reminds a guest to sign in, once', async ({ page }) => {
    await page.setViewportSize({ width: 1280, height: 800 });
    await page.goto('/?brandId=20');
    await orderNow(page).click();
    await expect(button(page, 'Continue as guest')).toBeVisible();
    // On a page 1280 pixels wide this point lies at the far left edge. A click there must leave
    // the question standing, because the next line still needs its button.
    await page.mouse.click(10, 400);
    await button(page, 'Continue as guest').click();
    await expect(page).toHaveURL(/modal:directory\/brand\/20/);
    await page.goBack();
    // The second tap must open the list of stores directly. Nothing answers the question here, so
    // if it came again the address would not change and the check would fail.
    await orderNow(page).click();
    await expect(page).toHaveURL(/modal:directory\/brand\/20/);
  });
});

test.describe("a store's home", () => {
  test('shows table and hours, and orders at that table', async ({ page }) => {
    await page.goto(TABLE);
    await expect(page.getByTestId('byod-paylater-home-table-no')).toHaveText('A3');
    await expect(page.getByText('Open 24 hours')).toBeVisible();
    await checkAccessibility(page);
    await orderNow(page).click();
    await expect(modeBar(page)).toContainText(/Table\s*A3/);
    await expect(dishes(page).first()).toBeVisible();
  });

  test('hands its mode on to the menu of a guest who has lingered', async ({ page }) => {
    await page.clock.install();
    await page.goto('/home/store/101?mode=takeaway');
    await expect(orderNow(page)).toBeVisible();
    // The same span as in the test of the quick guest, but spent before the tap, so timers of the
    // home page have run when the menu opens.
    await page.clock.runFor(1500);
    await orderNow(page).click();
    await expect(modeBar(page)).toContainText(/Takeaway:\sNow/);
  });

  test('takes no order for a closed table', async ({ page }) => {
    await page.goto('/home/store/101?mode=byod&spot=B1');
    await expect(page.getByRole('heading', { name: 'Ordering Session Expired' })).toBeVisible();
    await expect(page.getByText('Thank you for dining with Forkly Kitchen.')).toBeVisible();
    // An element that does not exist counts as hidden, so this says something only after the
    // heading above has shown that the page is drawn.
    await expect(page.locator('app-splash')).toBeHidden();
  });

  test('follows a link to another store or table, and is itself again on the way back', async ({ page }) => {
    await page.goto('/home/store/101?mode=byod&spot=B1');
    await expect(page.getByRole('heading', { name: 'Ordering Session Expired' })).toBeVisible();
    // The app keeps running between these addresses, so the home must replace what it showed for
    // the previous store and table by itself.
    await follow(page, '/home/store/604?mode=byod&spot=A1');
    await expect(page.getByRole('heading', { name: 'Studio: queue and kiosk' })).toBeVisible();
    await follow(page, TABLE);
    await expect(page.getByTestId('byod-paylater-home-table-no')).toHaveText('A3');
    await orderNow(page).click();
    await expect(page).toHaveURL(/\/order\/store\/101\/mode\/byod\?.*spot=A3/);
    await expect(dishes(page).first()).toBeVisible();

    await follow(page, '/order/store/301/mode/takeaway');
    await expect(modeBar(page)).toContainText('Takeaway');
    // The history holds the home of table A3, the menu of store 101 and the menu of store 301. Two
    // steps back in one jump land on the home without stopping at the first menu.
    await page.evaluate(() => history.go(-2));
    await expect(page.getByRole('heading', { name: 'Forkly Kitchen Marina', level: 2 })).toBeVisible();
  });

  // Makes one test for each status. Without `told` there is no message to dismiss, as with 500.
  // Only 403 ends the session, so the bar must then offer the login instead of the account.
  for (const { status, staysIn, told } of [
    { status: 500, staysIn: true },
    { status: 404, staysIn: true, told: 'This restaurant does not exist' },
    { status: 403, staysIn: false, told: 'You have been logged out' },
  ])
    test(`recovers from a menu that answers ${status}`, async ({ page, problems }) => {
      await page.goto(signedIn(TABLE, ownMember()));
      await expect(orderNow(page)).toBeVisible();
      // Waits until the token has left the address, so that the reload relies on the session that
      // was kept and not on the link.
      await expect(page).not.toHaveURL(/sessionToken/);
      problems.expect('/menu/store/101.json');
      if (status === 404) problems.expect('The guest is told');
      const json = { message: 'This restaurant does not exist.' };
      // Set only after a first good load, so it is the reload that meets the failure. It stays in
      // force until it is removed before the retry.
      await page.route(MENU_REQUEST, (route) => route.fulfill({ status, json }));
      await page.reload();
      if (told) await dismiss(page, told);
      await expect(button(page, 'Retry Loading')).toBeVisible();
      await page.unroute(MENU_REQUEST);
      await button(page, 'Retry Loading').click();
      await expect(orderNow(page)).toBeVisible();
      await expect(staysIn ? button(page, 'My account') : loginInBar(page)).toBeVisible();
    });

  test('brings to a table, where its order is repeated, also after a look at another store', async ({
    page,
  }) => {
    const id = await copyOf(page, 6009);
    await page.goto(signedIn(TABLE, ownMember()));
    await expect(orderNow(page)).toBeVisible();
    // Another store in another mode comes first, so "Order Again" cannot succeed by just staying
    // where the guest was.
    await follow(page, '/order/store/301/mode/takeaway');
    await expect(modeBar(page)).toContainText('Takeaway');
    await follow(page, `/order/brand/10/order/${id}`);
    await button(page, 'Order Again').click();
    await expect(page).toHaveURL(/\/order\/store\/101\/mode\/byod\?.*spot=A3/);
    await expect(modeBar(page)).toContainText(/Table\s*A3/);
    // The same order as takeaway must lead away from the table: the mode follows the order, not
    // the menu that was open last.
    await follow(page, `/order/brand/10/order/${await copyOf(page, 6009, { type: 'takeaway' })}`);
    await button(page, 'Order Again').click();
    await expect(modeBar(page)).toContainText('Takeaway');
  });
});

test("a food court's home leads to the stalls, unless its address lacks the mode", async ({ page }) => {
  await page.goto('/home/court/50');
  await orderNow(page).click();
  await expect(page).toHaveURL(/modal:directory\/court\/50/);
  await button(page, 'Confirm').click();
  // The name can be in the document several times, also hidden, so the first visible one is taken.
  await expect(page.getByText('Uncle Lim’s Satay').filter({ visible: true }).first()).toBeVisible();

  // The same court opened above without a mode. With a brand added to the address, the missing
  // mode is an error.
  await page.goto('/home/court/50?brandId=23');
  await expect(page.getByRole('heading', { name: "There's a URL error." })).toBeVisible();
});

test('two pop-up ads share one pop-up', async ({ page }) => {
  await page.goto('/?brandId=70');
  await expect(popup(page).getByRole('img')).toHaveCount(2);
  // A single step back has to close both pictures. A second pop-up beneath would still be there as
  // a dialog.
  await page.goBack();
  await expect(page.getByRole('dialog')).toBeHidden();
  await orderNow(page).click();
  await expect(page).toHaveURL(/modal:directory\/brand\/70/);
});

test('banners turn while they are in view, also after a way back', async ({ page }) => {
  await page.goto('/home/brand/10');
  const carousel = page.locator('app-banner-carousel').first();
  // Gives the position of the highlighted dot, counted from 0.
  const active = () =>
    carousel.evaluate((host) =>
      [...host.querySelectorAll('.swiper-pagination-bullet')].findIndex((dot) =>
        dot.classList.contains('swiper-pagination-bullet-active'),
      ),
    );
  await expect(carousel).toBeVisible();
  const turnsFrom = async (before: number) => expect.poll(active).not.toBe(before);
  // The present position is read first and then polled until it differs, so the test does not
  // depend on which banner it starts with.
  await turnsFrom(await active());
  // The menu takes the carousel out of view without ending the app, so the way back meets a
  // carousel that had to stop.
  await follow(page, menuOf(101));
  await expect(dishes(page).first()).toBeVisible();
  // A banner's time runs out meanwhile.
  await page.waitForTimeout(3000);
  await page.goBack();
  await expect(carousel).toBeVisible();
  // A carousel that did not start again would keep its position until the poll gives up.
  await turnsFrom(await active());
});
