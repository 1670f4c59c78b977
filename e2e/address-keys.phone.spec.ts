import type { Page } from '@playwright/test';
import { CHALLENGED, enterCard, ledgerOf, landedOrder } from './card-steps';
import { applyPayment, fillContact, openCheckout, placeOrderButton } from './checkout-steps';
import { keptMember, loginInBar } from './login-steps';
import { expect, ownMember, test } from './shop';
import { button, menuOf } from './steps';

const MENU = menuOf(414);
const SIGN_IN = /\/(member\/me|crm\/member|crm\/login)\.json/;

// The pixel's script comes from its own host.
test.use({ bypassCSP: true });

/** Gives the brand an outside pixel whose script looks at the address all the time, and gives what that has seen. */
async function watchAddresses(page: Page): Promise<() => string> {
  let seen = '';
  await page.exposeFunction('report', (address: string) => void (seen += `${address}\n`));
  const context = await (await page.request.get('/api/v1/asset/init.json?brandId=10')).json();
  // The real context is fetched and just this field is changed, so the app starts with the brand's
  // other settings as they are.
  context.data.context.fbPixel = '1';
  await page.route('**/asset/init.json*', (route) => route.fulfill({ json: context }));
  const look = 'setInterval(() => report(`${location.href} ${document.referrer}`), 10)';
  await page.route('https://connect.facebook.net/**', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: look }),
  );
  return () => seen;
}

/**
 * Encoded because the whole menu address travels as the value of one query parameter.
 */
const next = encodeURIComponent(MENU);
const links: Record<string, (token: string) => string> = {
  'a menu': (token) => `${MENU}?sessionToken=${token}`,
  'a home page': (token) => `/home/brand/10?sid=${token}`,
  'the bare host': (token) => `/?sid=${token}`,
  'the way back with a session': (token) => `/auth/verify?sid=${token}&page=${next}`,
  'the way back with a code': () => `/auth/verify?code=demo&brandId=10&page=${next}`,
};
for (const [name, address] of Object.entries(links))
  test(`a link to ${name} signs in after a reload on a slow line, and shows no script its key`, async ({
    page,
  }) => {
    const seen = await watchAddresses(page);
    let isSlow = true;
    // Never answered: the reload ends the request.
    await page.route(SIGN_IN, (route) => (isSlow ? undefined : route.fallback()));
    await page.goto(address(ownMember()));
    // Waits for a first report. Without it the search at the end could pass on a string that
    // nothing was ever written to.
    await expect.poll(seen).toContain('http');
    isSlow = false;
    await page.reload();
    // Reading the member can fail while the page is still loading. The catch turns that into null,
    // so the poll tries again instead of ending the test.
    await expect.poll(() => keptMember(page).catch(() => null)).toBeTruthy();
    await page.goto(MENU);
    await expect(button(page, 'My account')).toBeVisible();
    expect(seen()).not.toMatch(/(sid|sessionToken|code)=/i);
    expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toContain('addressKeys');
  });

test('a session that a link hides signs nobody in, and is kept nowhere', async ({ page }) => {
  const token = ownMember();
  // Decoded once, x holds "1&sid=..." and y holds "%23sid%3D...", which a second decoding would
  // turn into "#sid=...". Neither may count as a session parameter of the link.
  await page.goto(`${MENU}?x=1%26sid=${token}&y=%2523sid%253D${token}`);
  await expect(loginInBar(page)).toBeVisible();
  // Not a page to begin with: the last place opens.
  await page.goto(MENU.replace(/mode.*/, 'cart'));
  await expect(loginInBar(page)).toBeVisible();
  expect(
    page.url() + (await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))),
  ).not.toContain(token);
});

test("a payment's secret is in no address, event or request after the way back", async ({ page }) => {
  const menu = menuOf(501);
  const pay = async () => {
    await openCheckout(page);
    await fillContact(page);
    await applyPayment(page, 'Online payment', () => enterCard(page, CHALLENGED));
    await placeOrderButton(page).click();
    await button(page, 'Pay').click();
    expect(await ledgerOf(page, await landedOrder(page))).toMatchObject([{ status: 'paid' }]);
  };
  const addDish = () =>
    page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
  const seen = await watchAddresses(page);
  const returns: string[] = [];
  const sent: string[] = [];
  page.on('request', (request) => {
    // Page loads are kept apart, since the way back from the payment does carry the secret in its
    // address. For the other requests the referer and the body are noted too, as the secret could
    // travel in either.
    if (request.isNavigationRequest()) returns.push(request.url());
    // The page's own files are asked for while its address is still being read, and Stripe needs its secret.
    else if (/\/api\/(?!demo\/pay\/stripe)|^https/.test(request.url()))
      sent.push(`${request.url()} ${request.headers()['referer']} ${request.postData()}`);
  });
  await page.goto(menu);
  await addDish();
  await pay();
  // Proves that the secret really was in an address on the way back. Otherwise the searches below
  // would pass without having tested a thing.
  expect(returns.join()).toContain('payment_intent_client_secret=pi_');
  await button(page, 'Order Again').click();
  await addDish();
  await pay();
  expect(sent.filter((request) => /_secret/.test(request))).toEqual([]);
  expect(seen()).not.toContain('_secret');
  expect(
    await page.evaluate(() => JSON.stringify((window as { dataLayer?: unknown }).dataLayer)),
  ).not.toContain('_secret');
});
