/*
 * Gives the app wrong answers, lost answers or none, and checks that the guest is told or can go
 * on, and that what was missing comes once the line works. The disturbances are set up before the
 * step that they should hit, and end by being lifted or by running out after one request. The menu
 * of store 301 serves as the page, except for the top-up, which also looks into the ledger.
 */
import type { Page } from '@playwright/test';
import { PAYS, enterHostedCard, ledgerOf } from './card-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { LOGIN_PAGE, button, menuOf } from './steps';
import { loseAnswer, offerOnly } from './wallet-steps';

const MENU = menuOf(301);
const notice = (page: Page) => page.locator('app-line-notice');

// as const keeps each pair a tuple, so that status is typed as a number and not as a string or a
// number.
for (const [answer, status] of [
  ["a café's login page", 200],
  ['the refusal of a filter', 403],
] as const)
  test(`${answer} in place of the texts is told, and they come as soon as the line works`, async ({
    page,
    problems,
  }) => {
    problems.allow('i18n');
    // status stands after the spread, so it wins over one that LOGIN_PAGE may bring.
    await page.route('**/i18n/*.json', (route) => route.fulfill({ ...LOGIN_PAGE, status }));
    await page.goto(MENU);
    await expect(button(notice(page), 'Reload')).toBeVisible();
    await page.unroute('**/i18n/*.json');
    // The browser itself was never offline and would send no such event, so the test sends it to
    // make the app try again.
    await page.evaluate(() => dispatchEvent(new Event('online')));
    await expect(notice(page)).toHaveCount(0);
    // Keys such as "byod." would stand in the page in place of texts that are missing.
    await expect(page.locator('body')).not.toContainText(/byod\.|directory\./);
  });

test("a member's link serves again when the backend was busy", async ({ page, problems }) => {
  problems.expect('member/me.json');
  // Only the first request fails. The dishes must come nevertheless, and after the reload the
  // member must be signed in.
  await page.route('**/member/me.json*', (route) => route.fulfill({ status: 503 }), { times: 1 });
  await page.goto(signedIn(MENU, ownMember()));
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await page.reload();
  await expect(button(page, 'My account')).toBeVisible();
});

test("a top-up that a café's login page has answered is found, and charged once", async ({ page }) => {
  await offerOnly(page, { id: 'mpgs', gateway: 'mpgs', method: 'creditcard', merchantId: 'DEMO1' });
  const lost = await loseAnswer(page, /order\.json\?errorFormat/, true);
  await page.goto(signedIn('/crm/brand/10/ewallet/details', ownMember()));
  await button(page, 'Top up').click();
  await button(page, 'Continue').click();
  const checkout = page.locator('app-ewallet-checkout-page');
  await checkout.getByText('Use a new card').click();
  await enterHostedCard(page, PAYS, '34');
  await page.getByTestId('pay-button').click();
  await expect(page.locator('app-ewallet-top-up-status-page')).toContainText(/\$10.*\$35/);
  // The lost answer must not lead to a second charge: the ledger holds one entry for this top-up.
  expect(await ledgerOf(page, lost[0])).toHaveLength(1);
});

for (const [first, since] of [
  ['the first request', '/store/config.json'],
  ['the menu', '/menu/store/301.json'],
])
  test(`a line that swallows everything from ${first} on is told, and the dishes come once it works`, async ({
    page,
    problems,
  }) => {
    problems.allow('ERR_');
    let isDead = false;
    await page.route(/\/api\/|\/mode\//, (route) => {
      // Once the named request has come, the flag stays set, and the matching requests after it
      // are swallowed too. With the menu as the start, the configuration still gets through if it
      // is asked for earlier.
      isDead ||= route.request().url().includes(since);
      // Neither an answer nor an error.
      return isDead ? undefined : route.continue();
    });
    await page.goto(MENU);
    await expect(button(notice(page), 'Reload')).toBeVisible();
    // Swallowed requests never get an answer, so the app has to ask again. Unlike in the test of
    // the texts, no online event helps it here.
    isDead = false;
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    await expect(page.locator('app-item-card').first()).toBeVisible();
    await expect(notice(page)).toHaveCount(0);
  });
