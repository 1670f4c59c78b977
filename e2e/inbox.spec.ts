/*
 * Opens the inbox and the news as member and guest, and checks lists, message texts and what
 * happens when requests fail, come late or are repeated. Most answers come from the server the
 * tests run against; where a case needs a special one, a route is set before the step that asks
 * for it. The inbox is reached in several ways: by its own address, in a modal, by a link to a
 * single message or by a push event. Provoked failures are announced through `problems` first.
 */
import { loginInBar } from './login-steps';
import { openInModal } from './member-steps';
import { enterShell } from './shell';
import { checkAccessibility, expect, ownMember, signedIn, test } from './shop';
import { button, goWithin } from './steps';

test('a notice opens, and stays seen after a reload', async ({ page }) => {
  await page.goto(signedIn('/crm/brand/10/inbox'));
  await expect(button(page, 'Notices 2')).toBeVisible();
  await expect(button(page, 'My messages 2')).toBeVisible();
  await checkAccessibility(page, 'app-inbox-page');
  await button(page, 'Holiday hours').click();
  await expect(page.locator('.inbox-content')).toContainText('close at 8 pm');
  await expect(page.locator('.inbox-content br')).toHaveCount(1);
  // Waits for the fade to end, because half-transparent text would spoil the contrast that the
  // accessibility check measures.
  await expect(page.locator('.inbox-content')).toHaveCSS('opacity', '1');
  await checkAccessibility(page, 'app-inbox-page');
  // Loads the app anew, this time without signing in through the address. The count falls from 2
  // to 1 only if the notice read above is still known as seen.
  await page.goto('/crm/brand/10/inbox');
  await expect(button(page, 'Notices 1')).toBeVisible();
  // The locator must match exactly one element, so this also proves that no other entry is marked
  // as unseen.
  await expect(page.locator('.unseen')).toHaveText(/Noodle week/);
});

test('the text of a notice shows what it holds, asks for nothing and covers nothing', async ({ page }) => {
  // Stretches an element over the whole window and above the rest. The form and the second frame
  // below use it, and neither may end up covering the page.
  const cover = 'position:fixed;inset:0;z-index:99999;background:#fff';
  await page.route('**/crm/notice/6041.json*', async (route) => {
    // Read when the request comes, when the page already has its address. The frames thus point to
    // the host that serves the app, whatever host the tests run on.
    const player = `//${new URL(page.url()).host}/api/demo/orders/6003/tracker`;
    // Mixes what must survive, such as heading, list, picture, link, colour and a film placed
    // within its box, with what must not, namely a form with a field and a frame laid over
    // everything.
    const body = `<h2>Holidays</h2><ul><li>Ramen</li></ul><img alt="Bowl" src="/assets/images/kolvex_logo.svg">
      <a href="https://www.forkly.example/offers">Offers</a> <span style="color:#f00">Today</span>
      <div style="position:relative;padding-top:56%"><iframe title="Film" style="position:absolute;width:100%;height:100%;top:0" src="${player}"></iframe></div>
      <form action="https://elsewhere.example" style="${cover}">Card number <input name="card"></form>
      <iframe title="Cover" style="${cover};width:100%;height:100%" src="${player}"></iframe>`;
    await route.fulfill({ json: { data: { id: 6041, title: 'Holiday hours', body } } });
  });
  await page.goto(signedIn('/crm/brand/10/inbox'));
  await button(page, 'Holiday hours').click();
  const text = page.locator('.inbox-content');
  await expect(text.getByRole('heading', { name: 'Holidays' })).toBeVisible();
  for (const shown of [text.getByRole('listitem'), text.getByAltText('Bowl'), text.getByTitle('Film')])
    await expect(shown).toBeVisible();
  await expect(text.getByRole('link', { name: 'Offers' })).toHaveAttribute('href', /forkly/);
  // Browsers report computed colours as `rgb()`, so `#f00` reads as 255, 0, 0.
  await expect(text.getByText('Today')).toHaveCSS('color', 'rgb(255, 0, 0)');
  await expect(text.locator('form, input')).toHaveCount(0);
  // Playwright clicks only if the button itself would receive the tap. A layer left over the page
  // would therefore make this step fail.
  await button(page, 'Back').click();
  await expect(text).toBeHidden();
});

test('a long list comes as the member scrolls, to its end', { tag: '@phone' }, async ({ page }) => {
  // The ids run from 0 to 119, and none of the messages is marked as seen, so the tab counts 120.
  const data = Array.from({ length: 120 }, (_, id) => ({ id, title: `Message ${id}` }));
  await page.route('**/crm/message.json*', (route) => route.fulfill({ json: { data } }));
  await page.goto(signedIn('/crm/brand/10/inbox'));
  // Tap and count happen inside the page, checked frame by frame. Counting from outside would take
  // a round trip, in which more rows could be drawn.
  const drawnFirst = await button(page, 'My messages 120').evaluate(async (tab: HTMLElement) => {
    tab.click();
    while (tab.ariaPressed !== 'true') await new Promise(requestAnimationFrame);
    return document.querySelectorAll('tbody tr').length;
  });
  expect(drawnFirst).toBeLessThan(120);
  const rows = page.locator('tbody tr');
  // Scrolling to the last row brings more rows, which makes another row the last. The block
  // therefore repeats, with a short limit on the count so that the next scroll comes soon.
  await expect(async () => {
    await rows.last().scrollIntoViewIfNeeded();
    await expect(rows).toHaveCount(120, { timeout: 200 });
  }).toPass();
});

test('after a log-out, no step back leads to the text of a message', { tag: '@phone' }, async ({ page }) => {
  await page.goto(signedIn('/crm/brand/10/inbox', ownMember()));
  await button(page, 'My messages 2').click();
  await button(page, 'Welcome to Forkly').click();
  const message = page.getByText('Every dollar earns you a point.');
  await expect(message).toBeVisible();
  // Moves within the running app, so the inbox with its open message stays one step behind the
  // settings in the history.
  await goWithin(page, '/crm/brand/10/settings');
  await button(page, 'Log out').click();
  await button(page, 'OK').click();
  await expect(page).toHaveURL(/\/home\/brand\/10/);

  // The first step back shows the settings, the second reaches the place of the message, where a
  // login must stand instead.
  await page.goBack();
  await expect(button(page, 'Privacy policy')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/modal:auth\/login/);
  // A count of 0 is stricter than hidden: the text may not remain in the document behind the
  // login.
  await expect(message).toHaveCount(0);
});

test('news of an order leads to the orders', { tag: '@phone' }, async ({ page }) => {
  await openInModal(page, 'inbox', 'demo');
  await button(page, 'My messages 2').click();
  await button(page, 'Order update').click();
  await button(page, 'View my orders').click();
  await expect(page).toHaveURL(/app\/reorder\/brand\/10/);
});

test('a body that fails leaves an alert over the list', { tag: '@phone' }, async ({ page, problems }) => {
  problems.expect('notice/6041');
  problems.allow('The guest is told');
  await page.route('**/crm/notice/6041.json*', (route) =>
    route.fulfill({ status: 500, json: { message: 'Out of order' } }),
  );
  await openInModal(page, 'inbox');
  await button(page, 'Holiday hours').click();
  await expect(page.getByText('Out of order')).toBeVisible();
  await button(page, 'OK').click();
  // The list must still work once the alert is closed.
  await button(page, 'My messages 0').click();
  await expect(page.getByText('No messages yet')).toBeVisible();
});

test(
  'a message behind a link from outside fails in sight, and comes at the next try',
  { tag: '@phone' },
  async ({ page, problems }) => {
    problems.expect('notice/6041');
    problems.expect('The guest is told');
    // Fails once only, so "Try again" gets the server's own answer.
    await page.route('**/crm/notice/6041.json*', (route) => route.fulfill({ status: 500 }), { times: 1 });
    await page.goto('/app/inbox/brand/10/notice/6041');
    await button(page, 'OK').click();
    await button(page, 'Try again').click();
    await expect(page.getByRole('heading', { name: 'Holiday hours' })).toBeVisible();
    await expect(button(page, 'Try again')).toHaveCount(0);
  },
);

test(
  'two lists that fail give one alert, and neither claims to be empty',
  { tag: '@phone' },
  async ({ page, problems }) => {
    problems.expect('crm/message.json');
    problems.expect('crm/notice.json');
    problems.expect('The guest is told');
    // Each list gets a failure of its own for its first request. Both fail on the same visit, yet
    // a single "OK" must clear the alerts.
    for (const list of ['message', 'notice'])
      await page.route(`**/crm/${list}.json*`, (route) => route.fulfill({ status: 500 }), { times: 1 });
    await page.goto(signedIn('/crm/brand/10/inbox'));
    await button(page, 'OK').click();
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
    await button(page, 'Try again').click();
    await expect(button(page, 'Holiday hours')).toBeVisible();
    // Retrying the notices did not load the messages. Their tab still counts 0 and must offer its
    // own retry instead of saying that there are none.
    await button(page, 'My messages 0').click();
    await button(page, 'Try again').click();
    await expect(button(page, 'Welcome to Forkly')).toBeVisible();
  },
);

test('a late body never shows under another title', { tag: '@desktop' }, async ({ page }) => {
  let answer = () => {};
  // Keeps the first body back until `answer` is called, which happens only after the second notice
  // was chosen.
  const held = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/crm/notice/6041.json*', (route) => held.then(() => route.continue()));
  await openInModal(page, 'inbox');
  await button(page, 'Holiday hours').click();
  // Choosing another notice must cancel the request for the first. The wait is set up before that
  // tap, or the event could be missed.
  const dropped = page.waitForEvent('requestfailed', (request) => request.url().includes('6041'));
  await button(page, 'Noodle week').click();
  await dropped;
  answer();
  await expect(page.locator('.inbox-content')).toContainText('Every bowl earns double points');
});

test('a tapped push message opens', { tag: '@phone' }, async ({ page }) => {
  // Has to come before the page is opened, as the events below are fired through `window.shell`
  // inside it.
  await enterShell(page);
  await page.goto('/order/store/101/mode/takeaway');
  await expect(loginInBar(page)).toBeVisible();
  // The second push arrives while the first notice is open, so the page must also change from one
  // message to another.
  for (const [id, title] of [
    ['6041', 'Holiday hours'],
    ['6040', 'Noodle week'],
  ]) {
    await page.evaluate(
      (data) => window.shell.fire('pushNotificationActionPerformed', { notification: { data } }),
      { type: 'notice', id },
    );
    await expect(page.getByRole('heading', { name: title })).toBeVisible();
  }
});

test('the address of a message reaches no other endpoint', { tag: '@phone' }, async ({ page }) => {
  const asked: string[] = [];
  // `void` drops the length that `push` returns, as the listener has no use for a result.
  page.on('request', (request) => void (request.url().includes('/api/') && asked.push(request.url())));
  // Decoded, this id is `../secret`, which would climb out of the path of the messages if it were
  // put into an address as it stands.
  await page.goto(signedIn('/app/inbox/brand/10/message/..%2Fsecret'));
  // Waits until the page has finished, so that a request missing from the list was really not
  // made.
  await expect(page.locator('.inbox-content-container')).toHaveAttribute('aria-busy', 'false');
  await page.goto('/app/inbox/brand/10/message/6050');
  await expect(page.getByRole('heading', { name: 'Welcome to Forkly' })).toBeVisible();
  expect(asked.filter((url) => url.includes('secret.json'))).toEqual([]);
});

test('a guest reaches the news', { tag: '@phone' }, async ({ page }) => {
  await openInModal(page, 'news');
  await expect(page.locator('app-news-page')).toContainText('News');
});
