/*
 * Checks the homes of two brands that are built around membership: how store, mode, table and
 * login shape what they offer and where their buttons lead. Most of the state enters through the
 * query of the address, such as storeId, onpremise, mode and spot, and the tests read the result
 * back from the address of the next page, where a part that begins with "modal:" is a layer above
 * the page. Answers of the backend are changed by routes set before the request they concern. The
 * last test follows one session through passport login, a second brand and the sign-out.
 */
import type { Page } from '@playwright/test';
import { followLink, loginButton, loginInBar } from './login-steps';
import { changeContext } from './member-steps';
import { checkAccessibility, expect, ownMember, signedIn, test } from './shop';
import { button, field, menuOf } from './steps';

const tile = (page: Page, name: string) => page.locator('app-home-tiles button', { hasText: name });
const offer = (page: Page, name: string) => page.locator('app-offer-item', { hasText: name });

test.describe('a member home with the store and the offers', () => {
  const HOME = '/crm/brand/53/home';

  test('on premise an offer for dining in is dimmed, and ordering asks for the mode', async ({ page }) => {
    await page.goto(signedIn(`${HOME}?storeId=4130&onpremise=true`));
    await expect(page.locator('.store-line')).toContainText('Gillman, Block 9');
    await expect(offer(page, 'Fries')).toHaveClass(/opacity-50/);
    // The dimmed look and the disabled button are checked apart, since the one doesn't bring about
    // the other.
    await expect(offer(page, 'Fries').getByRole('button')).toBeDisabled();
    await expect(offer(page, '$5 off')).not.toHaveClass(/opacity-50/);
    await expect(tile(page, 'Rewards')).toContainText('2');
    await expect(button(page, 'Change store')).toHaveCount(0);
    await checkAccessibility(page, 'app-home-page');

    await tile(page, 'Order now').click();
    // On premise but without a mode in the address, the order button first opens the store's
    // pop-up to ask for it.
    await expect(page).toHaveURL(/modal:popup\/store\/4130.*action=changeLoc/);
    await page.getByRole('button', { name: /Takeaway/ }).click();
    await expect(page).toHaveURL(/order\/store\/4130\/mode\/takeaway/);
  });

  test('at a table that offer is usable, and the order keeps the table', async ({ page }) => {
    // The same offer as in the test before. Here mode and spot are added to the query, and this
    // makes its button usable.
    await page.goto(signedIn(`${HOME}?storeId=4130&onpremise=true&mode=dinein&spot=A1`));
    await expect(page.getByText('Table no. : A1')).toBeVisible();
    await expect(offer(page, 'Fries').getByRole('button', { name: 'Use coupon' })).toBeEnabled();
    await button(page, 'Order to dine in').click();
    await expect(page).toHaveURL(/order\/store\/4130\/mode\/dinein.*spot=A1/);
  });

  test('on premise of a store that only serves tables, ordering is for dining in', async ({ page }) => {
    await page.route('**/store/store/4130.json*', async (route) => {
      const json = await (await route.fetch()).json();
      // The real answer with one change: dining in is the only mode left. The button still says
      // takeaway, but its way must lead to the mode that the store has.
      json.data.modes = ['dinein'];
      await route.fulfill({ json });
    });
    await page.goto(`${HOME}?storeId=4130&onpremise=true`);
    await expect(page.locator('.store-line')).toContainText('Gillman, Block 9');
    await button(page, 'Order takeaway').click();
    await expect(page).toHaveURL(/order\/store\/4130\/mode\/dinein/);
  });

  test('the refresh shows a changed balance, and closes its overlay after a failure', async ({
    page,
    problems,
  }) => {
    problems.expect('/crm/member.json');
    const refresh = page.locator('app-refresh-button');
    await page.goto(signedIn(HOME, ownMember()));
    await expect(offer(page, '$5 off')).toBeVisible();

    await page.route('**/crm/member.json*', (route) => route.fulfill({ status: 500, json: {} }));
    await Promise.all([page.waitForResponse(/crm\/member\.json/), refresh.click()]);
    // Playwright asks the route added last first, so this one takes over from the 500 above
    // without removing it.
    await page.route('**/crm/member.json*', async (route) => {
      const json = await (await route.fetch()).json();
      // A balance set by the test, so the page can show 4321 only if the second refresh has read
      // the member anew.
      json.data.membership.usablePoints = 4321;
      await route.fulfill({ json });
    });
    // An overlay that stayed would take this tap.
    await refresh.click();
    await expect(page.locator('.member-points')).toHaveText('4321');
    await expect(offer(page, '$5 off')).toBeVisible();
  });

  test('a dish that the news sell is in the cart once its menu is open', async ({ page, context }) => {
    await context.grantPermissions(['geolocation']);
    await context.setGeolocation({ latitude: 1.28, longitude: 103.8 });
    // Comes before the goto, so that the home is built with the changed news. The ads are altered
    // in place, and only those whose trigger includes the news of the home.
    await changeContext(page, ({ ads }) => {
      for (const ad of ads)
        if (ad.trigger.includes('crm-home-news'))
          Object.assign(ad, { type: 'promotion', promotionType: 'Item', promotionId: 41_300_003 });
    });
    await page.goto(`${HOME}?storeId=4130`);
    const news = page.locator('app-pellquist-news .swiper-slide-active').getByRole('button');
    await news.click();
    // On a slow line the home is still there for another tap.
    await page.route('**/*.js', async (route) => {
      await page.waitForTimeout(1500);
      await route.continue();
    });
    await button(page, 'Buy now').click();
    await news.click();
    // The delay has done its work, and the scripts of the following pages come at normal speed.
    await page.unroute('**/*.js');
    await button(page, 'Takeaway').click();
    await button(page, 'Confirm').click();
    await page.locator('app-store-card').first().click();
    // The second tap must not add the dish again: the cart shows one.
    await expect(button(page, 'Cart 1')).toBeVisible();
    await expect(page.locator('app-item-card', { hasText: 'Miso Ramen' }).first()).toContainText('Qty');
  });

  test('a referral opens the login once, and never for a member', async ({ page }) => {
    await page.goto(`${HOME}?referral=X`);
    await expect(page).toHaveURL(/modal:auth\/login.*from=home/);
    await page.goBack();
    await expect(page).not.toHaveURL(/modal:/);
    // The referral has been used up by the first login, so ordering now leads to the stores and
    // not to the login again.
    await button(page, 'Order takeaway').click();
    await expect(page).toHaveURL(/modal:directory\/brand\/53/);

    // Two ways into the same home as a member: a fresh address and a reload of it.
    for (const open of [() => page.goto(signedIn(`${HOME}?referral=X`)), () => page.reload()]) {
      await open();
      // The offer is awaited first because the check below would pass at once on a page that is
      // still loading.
      await expect(offer(page, '$5 off')).toBeVisible();
      await expect(page).not.toHaveURL(/modal:/);
    }
  });

  test('as a modal it takes the chosen store into its address, and one step back closes it', async ({
    page,
  }) => {
    const menu = '/order/store/4130/mode/takeaway';
    await page.goto(menu);
    await expect(page.locator('app-item-grid')).toBeVisible();
    // The part in brackets lays the home over the menu, which stays the page beneath. The home's
    // address names no store here.
    await followLink(page, `${menu}(modal:crm/brand/53/home)?referral=X`);
    await expect(page).toHaveURL(/modal:auth\/login/);
    await page.goBack();
    // With the login closed the home has added store 4130, that of the menu below, to the address.
    await expect(page).toHaveURL(/modal:crm\/brand\/53\/home.*storeId=4130/);
    await expect(loginButton(page)).toBeVisible();
    // One step has to be enough, so taking the store into the address must not have left an extra
    // entry in the history.
    await page.goBack();
    await expect(page).not.toHaveURL(/modal:/);
  });

  test('after a look at another store, its buttons lead to the store that it names', async ({ page }) => {
    // Makes 4131 the store last looked at. The home opened next names 4130, and its button has to
    // follow the address and not this earlier visit.
    await page.goto(menuOf(4131));
    await expect(page.locator('app-item-grid')).toBeVisible();
    await followLink(page, `${HOME}?storeId=4130&mode=takeaway`);
    await expect(page.locator('.store-line')).toContainText('Gillman, Block 9');
    await button(page, 'Order takeaway').click();
    await expect(page).toHaveURL(/order\/store\/4130\/mode\/takeaway/);
  });

  test('a store id that is a path is never asked for', async ({ page }) => {
    const paths: string[] = [];
    // URL resolves "..", so a request for /store/../logout would be listed as /logout. The filter
    // below therefore looks for the word and not for the id as it was given. The query of the
    // home's own address is no part of a pathname and doesn't count.
    page.on('request', (request) => paths.push(new URL(request.url()).pathname));
    await page.goto(signedIn(`${HOME}?storeId=../logout&mode=takeaway`));
    await expect(offer(page, '$5 off')).toBeVisible();
    await tile(page, 'Order now').click();
    // Without a usable store id the order button falls back to the list of the brand's stores.
    await expect(page).toHaveURL(/modal:directory\/brand\/53/);
    expect(paths.filter((path) => path.includes('logout'))).toEqual([]);
  });
});

test('the splash tells the hours, logs in by passport, and logs out for good', async ({ page }) => {
  const HOME = '/crm/brand/54/home?storeId=4140';
  const guestName = () => page.evaluate(() => localStorage.getItem('kolvex-guest-name'));
  await page.goto(HOME);
  // The pattern finds lines such as "12:00 AM - 11:59 PM" by their middle, and hidden copies are
  // filtered out. The list fixes their number and order.
  await expect(page.getByText(/[AP]M - /).filter({ visible: true })).toContainText([
    'Mon-Fri : 12:00 AM - 11:59 PM',
    'Sat-Sun : 8:30 AM - 10:00 PM',
  ]);
  await checkAccessibility(page, 'app-home-page');

  await button(page, 'Member Passport').click();
  await field(page, 'Member ID').fill('demo');
  await loginButton(page).click();
  await expect(page).toHaveURL(/modal:popup\/store\/4140/);
  // Opened anew, the home has to know the login that was made in the pop-up before.
  await page.goto(HOME);
  await expect(button(page, 'Log out')).toBeVisible();
  await button(page, 'Order History').click();
  await expect(page).toHaveURL(/order\/brand\/54\/order-history.*storeId=4140/);
  // Another brand's membership programme keeps a record of its own.
  await page.goto(signedIn(menuOf(101)));
  await expect(button(page, 'My account')).toBeVisible();
  await page.goto(HOME);

  // Stored as JSON, hence the quotes within the quotes. The name is no part of the session, and
  // the last line expects it to survive the sign-out unchanged.
  await page.evaluate(() => localStorage.setItem('kolvex-guest-name', '"Kim"'));
  await button(page, 'Log out').click();
  await button(page, 'OK').click();
  await expect(button(page, 'Member Passport')).toBeVisible();
  await page.reload();
  await expect(button(page, 'Member Passport')).toBeVisible();
  // One store of each brand: signing out at the first must have ended the session kept for the
  // second too.
  for (const store of [4140, 101]) {
    await page.goto(menuOf(store));
    await expect(page.locator('app-item-grid').first()).toBeVisible();
    await expect(loginInBar(page)).toBeVisible();
  }
  expect(await guestName()).toBe('"Kim"');
});
