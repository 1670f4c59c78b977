/*
 * Checks which paths a page requests while it starts, and what is already on its way before the
 * app's own code runs. Tests that judge requests call watch before the visit in question and
 * afterwards compare the collected paths with a list or look for repeats. Where the moment
 * matters, a route holds scripts back behind a promise, so that the work of the document alone can
 * be seen until release is called. The lists from watch are live and go on growing with later
 * requests, so the place of each expectation counts.
 */
import type { Page } from '@playwright/test';
import { enterShell } from './shell';
import { expect, signedIn, test } from './shop';

const MENU = '/order/store/101/mode/takeaway';
const CONFIG = '/api/v1/store/config.json';
const CONTEXT = '/api/v1/asset/init.json';
const ENGLISH = '/assets/i18n/en.json';
const STORE = ['/api/v1/menu/store/101.json', '/api/v1/menu/session.json'];

const firstItem = (page: Page) => page.locator('app-item-card').first();

/** The paths that the page asks for from now on, without pictures. Of the configurations only the brand's belongs to the start. */
function watch(page: Page): string[] {
  const paths: string[] = [];
  page.on('request', (request) => {
    const { pathname, searchParams } = new URL(request.url());
    // Two requests that differ only in their query count as the same path, because just the
    // pathname is stored. A configuration request without brandId is left out, so it can neither
    // satisfy an expectation nor count as a repeat.
    if (request.resourceType() !== 'image' && (pathname !== CONFIG || searchParams.has('brandId')))
      paths.push(pathname);
  });
  return paths;
}

/**
 * An entry stays if its first place in the list is not its own: of ['/a', '/b', '/a'] the third
 * has index 2 while indexOf finds 0, so the result is ['/a'].
 */
const repeated = (paths: string[]) => paths.filter((path, at) => paths.indexOf(path) !== at);

/** Keeps the app's own script back until the answer is called. */
async function holdApp(page: Page): Promise<() => void> {
  let release!: () => void;
  const released = new Promise<void>((done) => (release = done));
  // Must be called before the navigation, or the script could pass before the route exists. Once
  // released, the promise stays resolved, so a later request for the script continues at once.
  await page.route('**/main-*.js', (route) => released.then(() => route.continue()));
  return release;
}

/**
 * An entry without others expects just the three common paths, and one without shows waits for a
 * dish card. The Japanese start has to ask for the English texts too, since they are among the
 * common ones.
 */
const starts = [
  { at: 'a menu', address: MENU, others: STORE },
  { at: 'a menu for delivery', address: MENU.replace('takeaway', 'delivery'), others: STORE },
  { at: 'a menu in Japanese', address: `${MENU}?locale=ja`, others: ['/assets/i18n/ja.json'] },
  { at: 'a home page', address: '/home/brand/10', shows: 'button:has-text("Order Now")' },
];
for (const { at, address, others = [], shows = 'app-item-card' } of starts)
  test(`a start at ${at} asks ahead of the app's script, and for nothing twice`, async ({ page }) => {
    const paths = watch(page);
    const release = await holdApp(page);
    // The default would wait for the load event, which the held script keeps from coming.
    await page.goto(address, { waitUntil: 'commit' });
    // The list is filled by events, so it is polled. Order and additional paths don't matter here.
    await expect.poll(() => paths).toEqual(expect.arrayContaining([CONFIG, CONTEXT, ENGLISH, ...others]));
    await expect(page.locator('.start-spinner')).toBeVisible();
    await expect(page.getByRole('alert')).toHaveCount(0);
    release();
    await expect(page.locator(shows).first()).toBeVisible();
    // Read only after the app has run, so that a path which the document asked for and the app
    // asked for again shows up.
    expect(repeated(paths)).toEqual([]);
  });

const stepped = [
  { name: "a member's home", address: '/crm/brand/10/home', shows: 'app-member-card' },
  { name: 'the order history', address: '/order/brand/10/order-history', shows: 'h1' },
];
for (const { name, address, shows } of stepped)
  test(`the code of ${name} is asked for at once, and the spinner turns until it is there`, async ({
    page,
  }) => {
    let release!: () => void;
    const released = new Promise<void>((done) => (release = done));
    // What the document itself names belongs to the start.
    const start = await (await page.request.get(address)).text();
    await page.route('**/chunk-*.js', async (route) => {
      // A chunk whose file name stands in the document passes at once, and another waits for
      // release.
      if (!start.includes(route.request().url().split('/').at(-1)!)) await released;
      await route.continue();
    });
    await page.goto(signedIn(address), { waitUntil: 'commit' });
    const named = page.locator('link[rel=modulepreload]');
    // Counts the links and not their answers, so it can be reached while the chunks themselves are
    // still held.
    await expect.poll(() => named.count()).toBeGreaterThan(20);
    // From now on the app knows its brand, and has no page yet.
    await expect(page.locator('.app-page')).toBeAttached();
    await expect(page.locator('.start-spinner')).toBeVisible();
    release();
    await expect(page.locator(shows).first()).toBeVisible();
    await expect(page.locator('.start-spinner')).toHaveCount(0);
  });

test('on a slow line the pictures of the first dishes are on their way before their cards', async ({
  page,
}) => {
  const release = await holdApp(page);
  await page.goto(MENU, { waitUntil: 'commit' });
  // The page's clock starts with the navigation, so the app gets its script one second into the
  // visit at the earliest.
  await page.waitForFunction(() => performance.now() > 1000);
  release();
  await expect(firstItem(page)).toBeVisible();
  // The callback runs in the browser and can't see name, which is why it is handed over as key.
  // Nothing is waited for here, so the first card has to be visible beforehand.
  const values = (css: string, name: string) =>
    page.locator(css).evaluateAll((all, key) => all.map((one) => one.getAttribute(key)), name);
  const asked = await values('link[as="image"]', 'href');
  const shown = await values('app-item-card .item-picture img', 'src');
  expect(asked).toHaveLength(3);
  // The preloaded pictures must be those of the first three cards, in the same order.
  expect(shown.slice(0, 3)).toEqual(asked);
});

const returns = [
  { who: 'a guest', address: MENU, hasSession: false },
  { who: 'a member', address: signedIn(MENU), hasSession: true },
];
for (const { who, address, hasSession } of returns)
  test(`${who} who comes back asks for nothing twice`, async ({ page }) => {
    await page.goto(address);
    await expect(firstItem(page)).toBeVisible();
    if (hasSession) await expect(page.getByRole('button', { name: 'My account' })).toBeVisible();
    // Leaving the first visit before watch begins keeps its late requests out of the list. The
    // second visit uses the plain address for the member too, without the sign-in.
    await page.goto('about:blank');
    const paths = watch(page);
    await page.goto(MENU);
    await expect(firstItem(page)).toBeVisible();
    // Without this line a visit that asked for nothing would pass as well.
    expect(paths).toEqual(expect.arrayContaining([CONFIG, CONTEXT]));
    expect(repeated(paths)).toEqual([]);
  });

test('the phone app asks only for the context of its own app', async ({ page }) => {
  await enterShell(page);
  const paths = watch(page);
  // Set up before the navigation, since the request may be over by the time the first card shows.
  const context = page.waitForRequest(`**${CONTEXT}*`);
  await page.goto(MENU);
  await expect(firstItem(page)).toBeVisible();
  expect((await context).url()).toContain('androidAppId=');
  expect(repeated(paths)).toEqual([]);
});

test('a guest who is sent to the new app gets no context', async ({ page }) => {
  await page.route(`**${CONFIG}*`, (route) => route.fulfill({ json: { data: { data: { newLink: '/' } } } }));
  const paths = watch(page);
  await page.goto(MENU);
  // The absence of a path means something only once the page has got this far.
  await expect(page.getByAltText('bg-new-app')).toBeVisible();
  expect(paths).not.toContain(CONTEXT);
});

test('a configuration that fails is not asked for again, and the menu comes', async ({ page, problems }) => {
  problems.expect(CONFIG);
  // Only configuration requests that carry brandId fail, and others still reach the backend.
  await page.route(`**${CONFIG}?*brandId=*`, (route) => route.fulfill({ status: 502, body: '' }));
  const paths = watch(page);
  await page.goto(MENU);
  await expect(firstItem(page)).toBeVisible();
  expect(repeated(paths)).toEqual([]);
});

test('a page that brings the whole start document opens without asking for it', async ({ page }) => {
  const paths = watch(page);
  await page.goto(`${MENU}?context=page`);
  await expect(firstItem(page)).toBeVisible();
  expect(paths).not.toContain(CONTEXT);
  expect(repeated(paths)).toEqual([]);
});
