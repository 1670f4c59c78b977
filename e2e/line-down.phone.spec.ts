import type { Page, Request, Route } from '@playwright/test';
import { fillCart, passCart } from './checkout-steps';
import { checkAccessibility, expect, signedIn, test } from './shop';
import { bag, button, dismiss, menuOf, modal } from './steps';
import { copyOf } from './tracking-steps';

// Not the home store, so that "went home" can't pass for "came back".
const MENU = '/order/store/301/mode/takeaway';
const MESSAGE = /We can't reach the server|Network Error!/;

const firstItem = (page: Page) => page.locator('app-item-card').first();

/** The line drops with the first request that is picked, and stays down until the answer is called. */
async function cutLine(page: Page, picks: (route: Route) => boolean | Promise<boolean>): Promise<() => void> {
  let line: 'up' | 'down' | 'back' = 'up';
  await page.route('**/*', async (route) => {
    if (line === 'up' && (await picks(route)) && line === 'up') line = 'down';
    await (line === 'down' ? route.abort('internetdisconnected') : route.continue());
  });
  return () => (line = 'back');
}

const address = (part: string) => (route: Route) => route.request().url().includes(part);
const codeWith = (word: string | RegExp) => async (route: Route) =>
  address('/chunk-')(route) && !!(await (await route.fetch()).text()).match(word);
const codeOf = (components: string) => codeWith(new RegExp(`selectors:\\[\\[.app-(${components}).\\]`));

const hasIcons = () =>
  Array.from(document.fonts as unknown as Iterable<FontFace>).some(
    ({ family, status }) => family.includes('Own Icons') && status === 'loaded',
  );

test.beforeEach(({ problems }) => {
  problems.expect('ERR_INTERNET_DISCONNECTED');
  problems.allow('dynamically imported module');
});
test.afterEach(({ page }) => page.unrouteAll({ behavior: 'ignoreErrors' }));

const moments = {
  "the app's own script": address('/main-'),
  'the texts': address('/i18n/'),
  'the context': address('/asset/init.json'),
  "the menu's code": codeWith('app-item-grid'),
  'the menu': address('/menu/store/301.json'),
  'the session': address('/menu/session.json'),
};
for (const [moment, picks] of Object.entries(moments))
  test(`a line that drops at ${moment} is told, and "Reload" brings the menu`, async ({ page }) => {
    const mend = await cutLine(page, picks);
    await page.goto(MENU);
    await expect(page.getByText(MESSAGE).first()).toBeVisible();
    await expect(button(page, 'Reload').first()).toBeVisible();
    mend();
    await button(page, 'Reload').first().click();
    await expect(firstItem(page)).toBeVisible();
    await expect(page).toHaveURL(MENU);
    await expect(page.getByText(MESSAGE)).toHaveCount(0);
    await expect(page.locator('body')).not.toContainText('byod.components');
    await expect.poll(() => page.evaluate(hasIcons)).toBe(true);
  });

test("a hotel whose code for rooms was lost asks for the room after 'Reload'", async ({ page }) => {
  const mend = await cutLine(page, codeWith(/hotelSessionCheck\(\w+\)\{/));
  await page.goto('/order/store/710/mode/dinein?brandId=72');
  await expect(page.getByText(MESSAGE).first()).toBeVisible();
  mend();
  await button(page, 'Reload').first().click();
  await expect(page.getByLabel('Room number')).toBeVisible();
});

test('a cart that waits at its store comes back also with the second try for the menu', async ({ page }) => {
  for (const [store, dish] of [
    [414, 'Nasi Lemak'],
    [510, 'Paella for One'],
  ] as const) {
    await page.goto(menuOf(store));
    await page.locator('app-item-card').filter({ hasText: dish }).first().locator('.add-btn').click();
    await expect(bag(page)).toContainText('1');
  }
  const mend = await cutLine(page, address('/menu/store/414.json'));
  await page.goto(menuOf(414));
  await expect(button(page, 'Reload').first()).toBeVisible();
  mend();
  await button(page, 'Reload').first().click();
  await expect(firstItem(page)).toBeVisible();
  await bag(page).click();
  await expect(page.locator('.cart-line')).toHaveText([/Nasi Lemak/]);
});

const placesWithIcons = {
  'the checkout': async (page: Page) => {
    await fillCart(page, menuOf(414));
    await passCart(page);
  },
  // Its icons are lost before the code that asks for them again has come.
  "a member's home": (page: Page) => page.goto(signedIn('/crm/brand/10/home')),
};
for (const [place, open] of Object.entries(placesWithIcons))
  test(`icons and pictures that were lost come with the line: ${place}`, async ({ page }) => {
    let isDown = true;
    // The app asks for its own address to tell a dropped line from a picture that there is not.
    const isLost = (request: Request) =>
      isDown && (request.method() === 'HEAD' || /\.svg/.test(request.url()));
    await page.route('**/*', (route) =>
      isLost(route.request()) ? route.abort('internetdisconnected') : route.continue(),
    );
    await open(page);
    const blank = () =>
      page.evaluate(() => {
        const drawings = [...document.querySelectorAll('use')].filter((use) => !use.getBBox().width);
        const pictures = [...document.images].filter(
          ({ complete, naturalWidth }) => complete && !naturalWidth,
        );
        return [drawings.length > 0, pictures.length > 0];
      });
    await expect.poll(blank).toEqual([true, true]);
    await expect(page.locator('app-line-notice').getByText(MESSAGE)).toBeVisible();
    isDown = false;
    await page.evaluate(() => dispatchEvent(new Event('online')));
    await expect.poll(blank).toEqual([false, false]);
  });

test('a line that drops before any script has come is told', async ({ page }) => {
  const mend = await cutLine(page, (route) => !route.request().isNavigationRequest());
  await page.goto(MENU);
  await expect(page.getByRole('alert')).toHaveText(MESSAGE);
  await expect(page.locator('.start-spinner')).toBeHidden();
  mend();
  await page.reload();
  await expect(firstItem(page)).toBeVisible();
});

test('the bare address leads to the menu when only the start hooks are lost', async ({ page }) => {
  await page.route('**/start-hooks-*', (route) => route.abort('internetdisconnected'));
  await page.goto('/');
  await expect(firstItem(page)).toBeVisible();
  await expect(page.getByText(MESSAGE)).toHaveCount(0);
});

test('an account menu that is out of reach is told, comes when the line is back, and then needs no line', async ({
  page,
}) => {
  const mend = await cutLine(page, codeWith('ux.nav-bar.member-name'));
  await page.goto(signedIn(MENU));
  const notice = page.locator('app-line-notice');
  await expect(notice.getByText(MESSAGE)).toBeVisible();
  await checkAccessibility(page, 'app-line-notice');

  // Too early: the app stays, instead of the browser's error page.
  const tried = page.waitForEvent('requestfailed', (request) => request.method() === 'HEAD');
  await notice.getByRole('button', { name: 'Reload' }).click();
  await tried;
  await expect(firstItem(page)).toBeVisible();

  mend();
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await expect(button(page, 'My account')).toBeVisible();
  await expect(notice).toHaveCount(0);

  await page.context().setOffline(true);
  await button(page, 'My account').click();
  await expect(page.getByRole('menuitem').last()).toBeVisible();
});

test('ways to pay that were out of reach come with the next tap', async ({ page, problems }) => {
  problems.allow('The guest is told');
  const mend = await cutLine(page, codeOf('stripe-creditcard-v2|plain-payment|redirect-payment'));
  await page.goto(signedIn('/crm/brand/10/ewallet/top-up'));
  await button(page, 'Continue').click();
  await dismiss(page, MESSAGE);
  mend();
  // They come by no tap but this one: with the ways in view it would pay.
  await page.getByTestId('pay-button').click();
  await expect(page.getByRole('radio', { name: 'Credit card', exact: true })).toBeChecked();
});

const placesWithWays = {
  'a top-up': async (page: Page) => {
    await page.goto(signedIn('/crm/brand/10/ewallet/top-up'));
    await button(page, 'Continue').click();
  },
  'an order': async (page: Page) => {
    await fillCart(page, menuOf(414));
    await passCart(page);
    await page
      .locator('#section-payment')
      .getByRole('button', { name: /payment method/i })
      .click();
  },
};
for (const [place, open] of Object.entries(placesWithWays))
  test(`a card that was out of reach beside other ways to pay for ${place} comes with the line`, async ({
    page,
  }) => {
    let isDown = true;
    await page.route('**/chunk-*', async (route) =>
      isDown && (await codeOf('stripe-creditcard-v2')(route))
        ? route.abort('internetdisconnected')
        : route.continue(),
    );
    await open(page);
    const way = (name: string) => page.getByRole('radio', { name, exact: true });
    await way('PayNow').click();
    await expect(page.locator('app-line-notice').getByText(MESSAGE)).toBeVisible();
    await expect(way('Credit card')).toHaveCount(0);
    isDown = false;
    await page.evaluate(() => dispatchEvent(new Event('online')));
    await expect(way('Credit card')).toBeVisible();
    await expect(way('PayNow')).toBeChecked();
    await expect(page.locator('app-line-notice')).toHaveCount(0);
  });

test('terms whose cleaner was out of reach come with the line', async ({ page }) => {
  const mend = await cutLine(page, codeWith('ALLOWED_URI_REGEXP'));
  await page.goto('/crm/brand/10/settings/info/agreement/register');
  await expect(page.locator('app-line-notice').getByText(MESSAGE)).toBeVisible();
  mend();
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await expect(page.getByText('no cash value')).toBeVisible();
});

test('a question is asked in the app even when the code of the dialogs is out of reach', async ({ page }) => {
  await page.route('**/chunk-*', async (route) =>
    (await codeWith('app-confirm-dialog')(route)) ? route.abort('internetdisconnected') : route.continue(),
  );
  const question = page.locator('dialog');
  const line = page.locator('.cart-line');
  await page.goto('/order/store/201/mode/takeaway');
  await page.locator('app-item-card').filter({ hasText: 'Chicken Satay' }).locator('.add-btn').click();
  await page.locator('.bag-btn').click();
  await line.getByRole('button', { name: 'One fewer' }).click();
  await expect(question).toBeVisible();
  await checkAccessibility(page, 'dialog');
  await page.keyboard.press('Escape');
  await expect(question).toHaveCount(0);
  await expect(line).toHaveCount(1);
  await line.getByRole('button', { name: 'One fewer' }).click();
  await question.getByRole('button', { name: 'OK' }).click();
  await expect(line).toHaveCount(0);
});

test('a dialog whose styles are lost is told instead of shown bare, and comes with the next tap', async ({
  page,
}) => {
  const mend = await cutLine(page, address('/styles-'));
  const dialog = modal(page);
  await page.goto(menuOf(414));
  await expect(page.locator('app-line-notice').getByText(MESSAGE)).toBeVisible();
  await firstItem(page).click();
  await expect(dialog).toHaveCount(0);
  mend();
  await firstItem(page).click();
  await expect(dialog).toBeVisible();
  const sheets = page.locator('link[rel=stylesheet][href^=styles-]');
  await expect(sheets).toHaveCount(1);
});

test('the news of an order are followed as soon as the line is back', async ({ page, problems }) => {
  // The demo has no such database, and its content policy keeps the client from looking for one.
  for (const host of ['firestore', 'www.google.com']) problems.allow(host);
  const isClient = codeWith('firestore.googleapis.com');
  let isDown = true;
  await page.route('**/chunk-*', async (route) =>
    isDown && (await isClient(route)) ? route.abort('internetdisconnected') : route.continue(),
  );
  await page.route('**/asset/init.json*', async (route) => {
    const json = await (await route.fetch()).json();
    json.data.context.firestoreConfig = { projectId: 'demo', apiKey: 'demo', appId: 'demo' };
    await route.fulfill({ json });
  });
  await page.goto(`/order/store/101/order/${await copyOf(page, 6002, { status: 'received', ended: false })}`);
  await expect(page.locator('app-order-card')).toBeVisible();
  await expect(page.getByText(MESSAGE)).toBeVisible();
  isDown = false;
  await expect(page.getByText(MESSAGE)).toHaveCount(0);
});
