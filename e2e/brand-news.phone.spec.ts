/*
 * Drives a brand's home page and its news in a real browser: signing in, following news to ads,
 * stores and dishes, and losing an expired sign-in. The small locator functions look the element
 * up afresh at each use, so they may be called before it exists. Tests start at HOME or NEWS, act
 * by tapping buttons and judge by address and visible text. Routes are set up before the
 * navigation whose requests they must catch, and the promotion tests share pickStore to get from a
 * tap to the menu.
 */
import type { Page } from '@playwright/test';
import { PASSWORD, keptMember } from './login-steps';
import { checkAccessibility, emailOf, expect, ownMember, signedIn, test } from './shop';
import { button, field } from './steps';

const HOME = '/app/home/brand/46';
const NEWS = '/app/brand-news/brand/46';
const MEMBER = '**/crm/member.json*';

// Permission and position are fixed, so the browser has nothing to ask and the place is the same
// in each run.
test.use({ permissions: ['geolocation'], geolocation: { latitude: 1.3026, longitude: 103.8345 } });

const home = (page: Page) => page.locator('app-home-page');
const news = (page: Page) => page.locator('app-brand-news-page');
/**
 * Serves as the sign of a signed-out home: it is there before a sign-in and must be back after an
 * expired one.
 */
const band = (page: Page) => home(page).getByRole('button', { name: 'Join us and collect' });
const adPage = (page: Page) => page.locator('app-sarvento-ad-detail-page');

/**
 * Answers the dialog that a promotion opens and takes the first store offered, which must be 4060.
 * The address check makes the caller wait until the move to that store has happened.
 */
async function pickStore(page: Page): Promise<void> {
  await page.getByRole('dialog').getByRole('button', { name: 'Takeaway' }).click();
  await button(page, 'Confirm').click();
  await page.locator('app-store-card').first().click();
  await expect(page).toHaveURL(/order\/store\/4060/);
}

test('points, rewards and stamps fill in after a sign-in from the band, and are asked for once', async ({
  page,
}) => {
  let offerRequests = 0;
  await page.route('**/crm/offer.json*', (route) => {
    offerRequests++;
    // Two of these four offers should count: the plain one and the one that expires at 9e12, far
    // ahead. The used one and the one that expired at 1 drop out, which gives the 2 behind
    // "Rewards available".
    return route.fulfill({ json: { data: [{}, { used: true }, { expire: 1 }, { expire: 9e12 }] } });
  });
  await page.goto(HOME);
  await expect(band(page)).toBeVisible();
  await expect(button(page, 'Member card')).toBeHidden();
  await band(page).click();
  await field(page, 'Email').fill(emailOf(ownMember()));
  await field(page, 'Password').fill(PASSWORD);
  await page.keyboard.press('Enter');

  await expect(page).toHaveURL(HOME);
  // The greeting may change with the hour, so any word is accepted after "Good".
  await expect(home(page)).toContainText(/Good \w+, Mei Lin Tan/);
  await expect(home(page)).toContainText(/480\s*See rewards/);
  await expect(home(page)).toContainText(/Rewards available\s*2/);
  await expect(home(page)).toContainText(/Stamps\s*7\/10/);
  await checkAccessibility(page);
  await button(page, 'Member card').click();
  await expect(page.locator('app-qr-code-display')).toContainText('FK007001');
  // This check doesn't wait, so it stands last, when the home has filled in and the card has been
  // opened; a repeated request by then would make it 2.
  expect(offerRequests).toBe(1);
});

test('the side menu leads to the news, an ad and the stores; "View all" to the news of the home', async ({
  page,
}) => {
  await page.goto(HOME);
  await button(page, 'Menu').click();
  await page.locator('app-side-menu').getByRole('button', { name: 'News' }).click();
  await expect(news(page).getByRole('article')).toHaveCount(3);
  // Reached from the menu the news has no such heading, while "View all" below leads to one that
  // reads "News".
  await expect(news(page).getByRole('heading', { level: 2 })).toHaveCount(0);
  await expect(page.locator('app-tab-bar')).toBeHidden();
  await checkAccessibility(page);
  await button(page, 'Our new app').click();
  const links = page.locator('app-brand-ad-detail-page footer').getByRole('button');
  await expect(links).toHaveText(['Website', 'iPhone', 'Android', 'Locate us']);
  await button(page, 'Locate us').click();
  await expect(page).toHaveURL(/app\/stores\/brand\/46/);
  await expect(page.locator('app-brand-ad-detail-page')).toBeHidden();
  await expect(page.getByText('7 Gillman Barracks')).toBeVisible();

  await page.locator('app-tab-bar').getByRole('button', { name: 'Home' }).click();
  await button(page, 'View all').click();
  await expect(news(page).getByRole('heading', { level: 2 })).toHaveText('News');
  await button(page, 'Our new app').click();
  await expect(adPage(page)).toContainText('Mar 24, 2026');
  await page.reload();
  await expect(news(page)).toContainText('Our new app');
  await expect(page).not.toHaveURL(/modal/);
});

for (const [way, taps] of [
  ['its cart', ['Order Now: Sweet afternoons']],
  ['its page', ['Sweet afternoons', 'Go to the menu']],
] as const)
  test(`a promoted category opens from ${way}, and is not taken for a dish`, async ({ page }) => {
    await page.goto(NEWS);
    for (const name of taps) await button(page, name).click();
    await pickStore(page);
    await expect(page.locator('app-item-card', { hasText: 'Strawberry Cake' }).first()).toBeInViewport();
    await expect(page).not.toHaveURL(/modal/);
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
  });

test('a double tap on the cart of a promoted dish adds it once', async ({ page }) => {
  await page.goto(NEWS);
  // Both clicks run in one go inside the page, so no asynchronous work of the first can finish
  // before the second arrives.
  await button(page, 'Order Now: Miso Ramen').evaluate((cart: HTMLElement) => {
    cart.click();
    cart.click();
  });
  await pickStore(page);
  await page.getByRole('button', { name: /^Cart 1\b/ }).click();
  await expect(page).toHaveURL(/cart/);
  await expect(page.getByText('Curry Rice')).toBeHidden();
  await expect(page.getByText('Miso Ramen').first()).toBeVisible();
});

for (const isAdOpen of [false, true])
  test(`an expired sign-in ends on the home, also after a reload${isAdOpen ? ', from under an ad' : ''}`, async ({
    page,
    problems,
  }) => {
    problems.expect('/crm/member.json');
    problems.expect('The guest is told about');
    await page.goto(signedIn(HOME, ownMember()));
    await expect(home(page)).toContainText('7/10');
    // The promise runs its function at once, so the empty placeholder is already replaced when the
    // next statement is reached.
    let refuse = () => {};
    const refused = new Promise<void>((resolve) => (refuse = resolve));
    // Holds each answer about the member until refuse() is called. The promise then stays
    // resolved, so later requests, such as those after the reload, get their 401 without a wait.
    await page.route(MEMBER, (route) => refused.then(() => route.fulfill({ status: 401, json: {} })));
    // No guest of the device may cover a member who is still stored.
    await page.route('**/devicelogin.json*', (route) => route.fulfill({ json: {} }));
    // Waits for the request, not the response, which is being held back; listening starts together
    // with the navigation so that the request can't slip by.
    await Promise.all([page.waitForRequest(MEMBER), page.goto(HOME)]);
    await button(page, 'View all').click();
    await expect(news(page)).toContainText('For members');
    if (isAdOpen) {
      await button(page, 'Our new app').click();
      await expect(adPage(page)).toBeVisible();
    }
    refuse();
    await button(page, 'OK').click();
    await expect(page).toHaveURL(/app\/home\/brand\/46/);
    await expect(band(page)).toBeVisible();
    await page.reload();
    await expect(band(page)).toBeVisible();
    expect(await keptMember(page)).toBeNull();
  });
