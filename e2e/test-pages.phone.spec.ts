/*
 * Opens the pages under /test by address or through the buttons of the index, and checks what they
 * show, log, alert and request. listen gathers logs and alerts in arrays that go on filling while
 * the test runs; it has to be called before the navigation whose logs matter. The longest test
 * takes one session token through several pages and expects it in nothing that was gathered. Some
 * tests provoke a failure and announce it through problems beforehand.
 */
import type { Page } from '@playwright/test';
import { openCheckout } from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { button } from './steps';

const INDEX = '/test/module/store/101';
const MENU = '/order/store/101/mode/takeaway';

const pageOf = (name: string) => `/test/${name}/store/101`;
/**
 * Leaves out origin and query, so that a query on the address makes no difference to a comparison.
 */
const pathOf = (page: Page) => new URL(page.url()).pathname;

/** All that the page logs and alerts, with logging on and records written out. */
async function listen(page: Page): Promise<{ logs: string[]; alerts: string[] }> {
  // Handed back while still empty: the listeners below keep pushing into these two arrays, and
  // callers poll them.
  const heard = { logs: [] as string[], alerts: [] as string[] };
  page.on('dialog', (dialog) => {
    heard.alerts.push(dialog.message());
    // An alert holds up the page's script until it is answered. Once a listener for dialogs is
    // set, Playwright no longer closes them itself, so without accept() the page would hang.
    void dialog.accept();
  });
  // The exposed function is there at once, also in a page that is already open, while the init
  // script below first runs with the next navigation.
  await page.exposeFunction('hear', (line: string) => heard.logs.push(line));
  await page.addInitScript(() => {
    const hear = (...values: unknown[]) => {
      const seen = new Set();
      // A replacer that writes out each object once and puts null where it turns up again, so that
      // a circular record does not make JSON.stringify throw. The array of values is itself the
      // first object seen. For one empty record a, hear(a, a) gives [{},null].
      const once = (_: string, value: unknown) =>
        typeof value !== 'object' ? value : seen.has(value) ? null : (seen.add(value), value);
      (window as unknown as { hear(line: string): void }).hear(JSON.stringify(values, once));
    };
    // Reading console.log yields hear, and an assignment to it, such as one that switches logging
    // off, ends in the empty setter. With no setter at all, that assignment would throw in strict
    // code. console.error is left as it is.
    for (const level of ['log', 'debug', 'info', 'warn'])
      Object.defineProperty(console, level, { get: () => hear, set: () => undefined });
  });
  return heard;
}

test('the buttons of the index open their pages', async ({ page }) => {
  const targets = {
    'Go ChatGPT': 'app-chat-section',
    'Go ABTEST': '#purchase-test',
    'Go Image': 'app-image-page',
    'Go Theme': 'app-theme-page',
    'Go Font': 'app-font-page',
    'Go DeepLink': 'app-deeplink-page',
    'Go China Network Test': 'app-access-page',
    'Go App Test': 'app-app-test-page',
    'Settings Demo': 'app-setting-page',
    'Test Page': 'app-test-page',
    'Go Order': 'app-order-page',
    'Go Court Home': 'app-court-page h1:visible',
  };
  // Starts under the /app prefix, so the buttons and the way back are tried with that form of the
  // address.
  await page.goto(`/app${INDEX}`);
  for (const [label, target] of Object.entries(targets)) {
    await button(page, label).click();
    await expect(page.locator(target), label).toBeVisible();
    // Each round has to end on the index again, since the next label is looked for there.
    await page.goBack();
  }
});

test('a target that this edition lacks leaves the index in place', async ({ page }) => {
  await page.goto(INDEX);
  // Set up before the click: a wait that starts afterwards could miss a message logged right away.
  const failure = page.waitForEvent('console', (message) => message.text().includes('No page at'));
  await button(page, 'Go Layout2').click();
  await failure;
  await expect(page).toHaveURL(INDEX);
});

test('a visit cannot start at the bare address or at a dialog', async ({ page }) => {
  const addresses = ['/test', '/app/test', '/test/dialog/aux1', '/test/adhoc2/store/101'];
  await page.goto('/test');
  // Without an earlier page the bare address ends at the brand's home. Once the index has been
  // visited, the same address leads back to the index, as the loop below shows.
  await expect.poll(() => pathOf(page)).toBe('/home/brand/10');
  await page.goto(INDEX);
  for (const address of addresses) {
    // Waits until the index is drawn before leaving it again, because the address alone can be
    // right while the app is still starting.
    await expect(button(page, 'Go Search')).toBeVisible();
    await page.goto(address);
    await expect(page, address).toHaveURL(INDEX);
  }
});

test('the test link brings its dishes once, and its code waits', async ({ page }) => {
  await page.goto(pageOf('deeplink'));
  await page.getByRole('link', { name: 'SET TEST LINK' }).click();
  await expect(page).toHaveURL(`${pageOf('deeplink')}?p1=v1&p2=v2`);
  // Reads the JSON that the page prints and keeps only the action names, in their order.
  const queue = async () =>
    (JSON.parse(await page.locator('pre').first().innerText()) as { action: string }[]).map(
      ({ action }) => action,
    );
  // The whole list is compared, so a dish queued twice would fail here. The two addItem entries
  // are the 2 on the cart button below, where \b keeps "Cart 20" from matching.
  await expect.poll(queue).toEqual(['addItem', 'addItem', 'addDiscount', 'addCrmOffer']);
  await button(page, 'GO ORDER!').click();
  await expect(page.getByRole('button', { name: /^Cart 2\b/ })).toBeVisible();
  await openCheckout(page);
  await expect(page.getByText('WELCOME10').first()).toBeVisible();
});

test('the made-up past order can be ordered again', async ({ page }) => {
  await page.goto(pageOf('deeplink'));
  await button(page, 'ADD HISTORY ENTIRE ORDER').click();
  await button(page, 'OK').click();
  await expect(page.getByRole('button', { name: /^Cart 1\b/ })).toBeVisible();
});

test('a session that nobody knows leaves the member signed in', async ({ page, problems }) => {
  problems.expect('/member/me.json');
  await page.goto(signedIn(MENU));
  await expect(button(page, 'My account')).toBeVisible();
  await page.goto(`${pageOf('deeplink')}?sid=nonsense`);
  // The wait comes before the click that sends the request. Its sid header tells which session the
  // app goes on with: the earlier "demo", and not the nonsense from the address.
  const session = page.waitForRequest('**/menu/session.json*');
  await button(page, 'GO ORDER!').click();
  expect((await session).headers()['sid']).toBe('demo');
  await expect(button(page, 'My account')).toBeVisible();
});

test.describe('with a backend on a host of its own', () => {
  // The page is made to call another origin below. Its content policy could refuse those calls
  // before a route gets to answer them, so the policy is switched off for this block.
  test.use({ bypassCSP: true });

  test('the session is in no log, alert, screen or test request', async ({ page, baseURL }) => {
    const token = ownMember();
    const api = 'https://api.forkly.example';
    // Plays the other host: only the origin of the request is swapped for that of the test server,
    // path and query stay, and the server's answer is handed back.
    await page.route(`${api}/**`, async (route) =>
      route.fulfill({
        response: await route.fetch({ url: route.request().url().replace(api, String(baseURL)) }),
      }),
    );
    // Moves the app to the other host by changing one field of its start data. Playwright asks the
    // route registered last first, so this one also gets init.json requests that go to the other
    // host, and has to swap the origin as well. For a request to the test server, replace finds
    // nothing and changes nothing.
    await page.route('**/asset/init.json*', async (route) => {
      const json = await (
        await route.fetch({ url: route.request().url().replace(api, String(baseURL)) })
      ).json();
      json.data.profile.api = api;
      await route.fulfill({ json });
    });
    const requests: string[] = [];
    // Address, headers and body become one string, so that a single search at the end finds the
    // token in whichever of them it stands.
    page.on('request', (request) => {
      if (/status\.json|doNothing|menu\/order\.json|multi-search/.test(request.url()))
        requests.push(JSON.stringify([request.url(), request.headers(), request.postData()]));
    });
    const { logs, alerts } = await listen(page);
    // Each line reaches the array through a call that the page does not wait for, so a text is
    // polled for and not read once.
    const logged = (text: string) => expect.poll(() => logs.join()).toContain(text);
    const alerted = (text: string) => expect.poll(() => alerts.join()).toContain(text);
    await page.goto(signedIn(MENU, token));
    await expect(button(page, 'My account')).toBeVisible();

    await page.goto(pageOf('context'));
    await button(page, 'Save').click();
    await button(page, 'Restore').click();
    await logged('"restored callback",{');
    // Has its meaning only after the wait above: an empty log would pass too.
    expect(logs.join()).not.toContain('"seed"');

    await page.goto(pageOf('setting'));
    await button(page, 'DEBUG Merged Settings').click();
    await logged('merged setting');

    await page.goto(signedIn(pageOf('app'), token));
    await button(page, 'Get Member').click();
    await logged('Mei Lin');
    await button(page, 'Test Network').click();
    await expect(page.getByText('"status": "ok"')).toBeVisible();
    // signedIn was given the token for this page and the member has been logged, so the page had
    // the session at hand and still must not print it.
    await expect(page.locator('body')).not.toContainText(token);

    await page.goto(pageOf('access'));
    await expect(page.getByText('STATUS: success')).toHaveCount(5);
    await page.goto(pageOf('search'));
    await expect(page.locator('#hits li').first()).toBeVisible();

    await page.goto(`${pageOf('miniapp')}?playDevice=gcash`);
    await expect(button(page, 'Do Echo')).toBeVisible();
    await page.evaluate((sessionId) => {
      type Message = { callbackId: string; method?: string; response?: unknown };
      const { my } = window as unknown as {
        my: Record<'postMessage' | 'onMessage', (message: Message) => void>;
      };
      // Kept before it is replaced, as the new function passes on to it every message except
      // getMember.
      const post = my.postMessage;
      // Answers getMember on the spot with a member that holds the real token. The spread keeps
      // callbackId, which ties the answer to its question. As the token does reach the page, the
      // *** expected below shows that it was masked on the way out.
      my.postMessage = (message) =>
        message.method === 'getMember'
          ? my.onMessage({ ...message, response: { member: { sessionId } } })
          : post(message);
    }, token);
    await button(page, 'Get Mini App Member').click();
    await alerted('{"member":{"sessionId":"***"}}');
    await expect(page.getByText('"sessionId": "***"')).toBeVisible();
    await button(page, 'SubscribeMsg AlipayCN').click();
    await alerted('authCode: demo-code | alipayCnTemplateIds: demo-received,');
    await button(page, 'Do Pay (GCASH)').click();
    await expect(page.getByText(/Order Charge: .*"paymentUrl"/s)).toBeVisible();
    await expect(page.getByText(/Request: .*"tradePay"/s)).toBeVisible();

    // Proves that something was gathered at all; with an empty list the search for the token would
    // pass without having looked at a request.
    expect(requests.join()).toContain('menu/order.json');
    expect([...logs, ...alerts, ...requests].filter((line) => line.includes(token))).toEqual([]);
    // The code was shown in an alert above, so this rule is for the logs alone.
    expect(logs.join()).not.toContain('demo-code');
    // Requests may still be passing through the routes when the test ends. Their handlers are not
    // waited for, and errors they raise from here on are dropped.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
  });
});

test('the add-to-home-screen page installs the manifest and shows the kept prompt once', async ({
  page,
  baseURL,
}) => {
  await page.goto(INDEX);
  await button(page, 'PWA Test 1').click();
  await expect(page.getByRole('heading')).toHaveText('Forkly Express');
  await expect(page.locator('#dy-manifest')).toHaveAttribute('href', /^blob:/);
  // Asks the browser itself, over the DevTools protocol of Chromium, what it reads from the blob.
  // If it finds no manifest, the default '{}' makes the comparison fail with a readable
  // difference, where JSON.parse of undefined would throw.
  const browser = await page.context().newCDPSession(page);
  const { data = '{}' } = await browser.send('Page.getAppManifest');
  expect(JSON.parse(data)).toMatchObject({ scope: `${baseURL}/`, start_url: `${baseURL}/?brandId=10` });

  // Only the alerts are of use here: the page is already open, so the init script that catches the
  // logs does not run in it.
  const { alerts } = await listen(page);
  // A browser sends beforeinstallprompt by its own rules, so the test dispatches an event with the
  // same prompt() and userChoice. Its prompt raises an alert, which makes each use countable.
  await page.evaluate(() => {
    const offer = {
      prompt: async () => alert('Install?'),
      userChoice: Promise.resolve({ outcome: 'accepted' }),
    };
    dispatchEvent(Object.assign(new Event('beforeinstallprompt'), offer));
  });
  await button(page, 'ADD HOME PAGE').click();
  // The first press uses up the kept offer, so this one must not add a second alert.
  await button(page, 'ADD HOME PAGE').click();
  expect(alerts).toEqual(['Install?']);
});

test('a link to the add-to-home-screen page of another brand leaves the running one alone', async ({
  page,
}) => {
  const contexts: string[] = [];
  // Listens before the navigation, so that requests made during the start count as well.
  page.on(
    'request',
    (request) => request.url().includes('asset/context.json') && contexts.push(request.url()),
  );
  await page.goto(`${INDEX}?goToPage=/test/pwa/brand/46`);
  await expect(button(page, 'ADD HOME PAGE')).toBeVisible();
  await expect(page.getByRole('heading')).toHaveText('Forkly Kitchen');
  // Looked at last, when the heading of brand 46 is on the screen: it got there without a request
  // for a context.
  expect(contexts).toEqual([]);
});

test('a link to the mini-program page leaves another brand running', async ({ page }) => {
  const contexts: string[] = [];
  page.on(
    'request',
    (request) => request.url().includes('asset/context.json') && contexts.push(request.url()),
  );
  await page.goto(`/test/blank?brandId=46&goToPage=${pageOf('miniapp')}`);
  await expect(button(page, 'Do Echo')).toBeVisible();
  // Playwright evaluates a string as an expression in the page, so the global needs no type here.
  // 46 comes from brandId in the address, although the page opened after it names store 101.
  expect(await page.evaluate('kolvex.context.brandId')).toBe(46);
  expect(contexts).toEqual([]);
});

test('the search narrows, and can be tried again after a failure', async ({ page, problems }) => {
  await page.goto(pageOf('search'));
  const hits = page.locator('#hits li');
  await expect(hits.nth(1)).toBeVisible();
  problems.expect('multi-search');
  // Fails a single search, and the next one reaches the server again. The first search is over by
  // now, as its hits are visible, so it cannot use up the failure.
  await page.route('**/multi-search', (route) => route.fulfill({ status: 500 }), { times: 1 });
  await page.getByRole('searchbox').fill('noodle bar');
  await button(page, 'Try again').click();
  // A list with one pattern also demands that exactly one hit is left.
  await expect(hits).toHaveText([/Forkly Noodle Bar/]);
});

// Each page is judged by something that its script or style has to bring about, such as a drawn
// svg, a computed value or a font size. What the policy blocks would show as a missing result.
test('the pages with libraries of their own keep to the content policy', async ({ page }) => {
  await page.goto(INDEX);
  await expect(page.locator('app-animation svg')).toBeVisible();
  await expect(page.locator('app-animation app-img')).toBeHidden();
  await page.goto(pageOf('fingerprint'));
  await expect(page.getByRole('main')).toContainText(/: [0-9a-f]{32}.*: [0-9a-f-]{36}/s);
  await page.goto(pageOf('animation-tabbar'));
  await button(page, 'Reward').click();
  await expect(button(page, 'Reward').locator('svg')).toBeVisible();
  await expect(button(page, 'Home').locator('svg')).toBeHidden();
  await page.goto('/test/layout');
  await page.getByRole('switch', { name: 'EMPTY' }).click();
  await expect(page.getByRole('main')).toContainText('EMPTY');
  await page.goto(pageOf('test-component'));
  await expect(page.getByRole('heading', { level: 2, name: 'Button' })).toHaveCSS('font-size', '26px');
});

test('without a network the probes stay unknown', async ({ page, problems }) => {
  problems.expect('ERR_INTERNET_DISCONNECTED');
  problems.expect('HttpErrorResponse');
  let failed = 0;
  page.on('requestfailed', () => failed++);
  // Cuts off the probes only, so the page itself still loads.
  await page.route(/status\.json|doNothing/, (route) => route.abort('internetdisconnected'));
  await page.goto(pageOf('access'));
  // Makes sure that probes have really failed before the texts are counted, since "unknown" alone
  // could also stand there before an answer.
  await expect.poll(() => failed).toBeGreaterThanOrEqual(5);
  await expect(page.getByText('STATUS: unknown')).toHaveCount(6);
  await expect(page.getByRole('alertdialog')).toBeHidden();
});
