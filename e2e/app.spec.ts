/*
 * Exercises the app's shell in a browser: what it loads at first, how it behaves without its
 * backend, how stacked modals and the browser's history move together, and where bad addresses and
 * ended sessions lead. The modal tests open three dialogs from a test page and then compare the
 * depth shown, the address and the focus after each way of closing them. Tests that cut the
 * network wait first for the page or the stored context they rely on, and tell the problems
 * fixture beforehand which errors will come.
 */
import { brotliCompressSync } from 'node:zlib';
import type { Page } from '@playwright/test';
import { MARKS } from '../tools/sizes.mjs';
import { loginInBar, signUpAtClub } from './login-steps';
import { checkAccessibility, expect, signedIn, test } from './shop';
import { button, field, goWithin } from './steps';

const HOME = /\/home\/brand\/10/;
const MENU = '/order/store/101/mode/takeaway';
const TEST_PAGE = '/test/module/store/101';

const modal = (page: Page) => page.getByRole('dialog');

/** Three modals on top of each other: each asks for the next. */
async function openThreeModals(page: Page): Promise<void> {
  await page.goto(TEST_PAGE);
  await button(page, 'Go AUX Dialog').click();
  await button(page, 'Go AUX2').click();
  await button(page, 'Go AUX1').click();
  await expect(modal(page)).toContainText('"auxDepth": 3');
}

async function signIn(page: Page): Promise<void> {
  await page.goto(signedIn(MENU));
  await expect(button(page, 'My account')).toBeVisible();
}

test(
  'the home page stands on its own script, without the ordering code',
  { tag: '@phone' },
  async ({ page }) => {
    // Sums up the compressed sizes of the scripts let through so far. Handlers overlap, but
    // nothing is awaited between the comparison and the addition, so two scripts can't both take
    // the same room.
    let total = 0;
    // What is beyond the mark never arrives.
    await page.route(/\/(main|chunk|polyfills|start-hooks)-\w+\.js$/, async (route) => {
      const response = await route.fetch();
      const size = brotliCompressSync(await response.body()).length;
      // Returning without an answer leaves the request open. If the page needed that script to
      // show its button, the check below would time out.
      if (total + size > MARKS.home) return;
      total += size;
      await route.fulfill({ response });
    });
    await page.goto('/home/brand/10');
    await expect(button(page, 'Order Now')).toBeVisible();
    // Some requests may still be held open here, and ignoreErrors keeps their handlers from
    // failing the test as it ends.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
  },
);

test('the stored context serves when the backend is out of reach', async ({ page, problems }) => {
  await page.goto('/');
  await expect(page).toHaveURL(HOME);
  // The context must be in localStorage before the backend is cut off, or the second visit would
  // have nothing to start from.
  await page.waitForFunction(() => Object.keys(localStorage).some((key) => key.includes('type=cache')));

  problems.expect('ERR_INTERNET_DISCONNECTED');
  // Only calls to the API fail. The page and its scripts still load, so this isn't the same as
  // being fully offline.
  await page.route('**/api/**', (route) => route.abort('internetdisconnected'));
  await page.goto(TEST_PAGE);
  await expect(button(page, 'Go AUX Dialog')).toBeVisible();
});

test('the back button closes stacked modals one by one', async ({ page }) => {
  await openThreeModals(page);
  await page.goBack();
  await expect(modal(page)).toContainText('"auxDepth": 2');
  await page.goBack();
  await expect(modal(page)).toContainText('"auxDepth": 1');
  // The first modal comes back with its parameter too, not just with the right depth.
  await expect(modal(page)).toContainText('"p1": "V1"');
  await page.goBack();
  await expect(modal(page)).toBeHidden();
  await expect(page).toHaveURL(TEST_PAGE);
});

test('a click beside the modals closes them all', async ({ page, isMobile }) => {
  // With no room beside the modal there is nothing to click that would close it.
  test.skip(isMobile, 'modals fill the screen of a phone');
  await openThreeModals(page);
  await page.mouse.click(10, 10);
  await expect(modal(page)).toBeHidden();
  await expect(page).toHaveURL(TEST_PAGE);
});

test(
  'a click beside a form, or the rules above it, keeps what was typed',
  { tag: '@desktop' },
  async ({ page }) => {
    await signUpAtClub(page);
    await page.mouse.click(10, 10);
    // The modal opened above the form is closed by its button. The click that follows hits the
    // space beside the form itself, which must stay open with its text.
    await button(page, 'Close').click();
    await page.mouse.click(10, 10);
    await expect(field(page, 'First name')).toHaveValue('Nora');
  },
);

test('a double tap closes a modal once, however slowly the browser steps back', async ({ page }) => {
  // Puts another page below the test page in the history. One step back too many would then end at
  // the menu and show up in the address.
  await page.goto(MENU);
  await page.goto(TEST_PAGE);
  await button(page, 'Go AUX Dialog').click();
  await expect(modal(page)).toBeVisible();
  const steps = await page.locator('.aux-overlay').evaluate(async (overlay: HTMLElement) => {
    const go = history.go.bind(history);
    const asked: unknown[] = [];
    // Records the steps asked for without taking them, which stands for a browser that is slow to
    // go back. The real function has been kept in go.
    history.go = (count) => void asked.push(count);
    overlay.click();
    overlay.click();
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    // Once more when the browser has gone back and the modal is still in view.
    const arrived = new Promise((done) => addEventListener('popstate', () => done(overlay.click())));
    // Now the browser really steps back once. The listener clicks the overlay again on arrival,
    // and the list must still hold the single -1 asked for by the first click.
    go(-1);
    await arrived;
    return asked;
  });
  expect(steps).toEqual([-1]);
  await expect(modal(page)).toBeHidden();
  await expect(page).toHaveURL(TEST_PAGE);
});

test('Escape closes the top modal, and the focus follows', async ({ page }) => {
  await openThreeModals(page);
  await expect(modal(page)).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(modal(page)).toContainText('"auxDepth": 2');
  await page.keyboard.press('Escape');
  await expect(modal(page)).toContainText('"auxDepth": 1');
  await page.keyboard.press('Escape');
  await expect(modal(page)).toBeHidden();
  // The focus goes back to the button that opened the first modal, so a keyboard user goes on from
  // where they were.
  await expect(button(page, 'Go AUX Dialog')).toBeFocused();
});

test('a reload inside a modal opens the page below it', async ({ page }) => {
  await openThreeModals(page);
  // The history still holds the entries of the lower modals after the reload, although nothing of
  // them is left in memory. Going back to such an entry must not bring a dialog into view.
  await page.reload();
  await expect(button(page, 'Go AUX Dialog')).toBeVisible();
  await expect(page).toHaveURL(TEST_PAGE);
  // The modals below were opened before the reload too.
  await page.goBack();
  await expect(page).toHaveURL(TEST_PAGE);
  await expect(modal(page)).toBeHidden();
});

test('pages and modals have a name and a language', async ({ page }) => {
  // The address says zh-cn while the page has to announce zh-Hans, the name of the script and not
  // of the region.
  await page.goto(`${TEST_PAGE}?locale=zh-cn`);
  await button(page, 'Go AUX Dialog').click();
  await expect(page.locator('html')).toHaveAttribute('lang', 'zh-Hans');
  await expect(page).toHaveTitle(/Forkly|福客里/);
  await checkAccessibility(page, '.aux-container');
});

test('an answer of a modal reaches its opener', async ({ page }) => {
  await openThreeModals(page);
  await page.goBack();
  // Pressed in the second modal, after the third has been left. The answer appears on the page,
  // and the first modal is gone with it.
  await button(page, 'Finish Result').click();
  await expect(page.getByText('{"HELLO":"WORLD2"}')).toBeVisible();
  await expect(modal(page)).toBeHidden();
});

test('a page that is out of reach can be opened once the network is back', async ({ page, problems }) => {
  // Nobody fetches its code ahead.
  const NEWS = '/crm/brand/10/news';
  await page.goto(TEST_PAGE);
  await expect(button(page, 'Go Brand Home')).toBeVisible();
  problems.expect('ERR_INTERNET_DISCONNECTED');
  problems.expect('dynamically imported module');
  // What was still loading behind the page
  problems.allow('Failed to fetch');
  await page.context().setOffline(true);
  await goWithin(page, NEWS);
  const message = page.getByRole('alert').getByText("We can't reach the server");
  await expect(message).toBeVisible();
  // The failed attempt leaves the guest, and the address, on the page they were on.
  await expect(page).toHaveURL(TEST_PAGE);
  await page.context().setOffline(false);
  // The same page is asked for again without a reload in between, so a failed import must not be
  // remembered as final.
  await goWithin(page, NEWS);
  await expect(page).toHaveURL(NEWS);
  await expect(message).toBeHidden();
});

test('a member is still signed in after a reload, however late the stored record can be read', async ({
  page,
}) => {
  await signIn(page);
  await page.route('**/*.js', async (route) => {
    const response = await route.fetch();
    // Finds the script with the cipher by a marker text in it, as its file name can't be relied
    // on. That script alone arrives 1.5 s late.
    const isCipher = (await response.text()).includes('Salted__');
    if (isCipher) await new Promise((done) => setTimeout(done, 1500));
    await route.fulfill({ response });
  });
  const session = page.waitForRequest('**/menu/session.json*');
  await page.goto(MENU);
  // The request for the table's session must wait until the stored record has been read. Sent
  // sooner, it would go out without the member's key.
  expect((await session).headers()['sid']).toBe('demo');
  await expect(button(page, 'My account')).toBeVisible();
  // Code for later steps is still being fetched ahead.
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});

test('an expired sign-in ends the session and leads home', async ({ page, problems }) => {
  await signIn(page);

  problems.expect('/api/v1/queue/ticket.json');
  problems.expect('The guest is told about');
  await page.goto('/queue/store/604');
  await expect(button(page, 'Take a Ticket')).toBeVisible();
  // The refusal is made up in the browser's network layer, so the demo member's real session isn't
  // ended by it.
  await page.route('**/queue/ticket.json*', (route) => route.fulfill({ status: 401, json: {} }));
  await button(page, 'Take a Ticket').click();
  await expect(page.getByRole('alertdialog')).toContainText('Your login has expired');
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(HOME);
  await expect(loginInBar(page)).toBeVisible();
});

test('a visit that starts at a bad address leads home, or to where the guest was', async ({
  page,
  isMobile,
}) => {
  test.skip(isMobile, 'the same on every screen');
  // It loads seventeen pages.
  test.slow();
  // Covers unknown paths, paths that stop too early, escapes that can't be decoded such as %ZZ,
  // and modals without a page below them.
  const addresses = [
    '/nowhere/at/all',
    '/order',
    '/crm',
    '/order/store/101/nowhere',
    '/%E0%A4%A?a=%ZZ',
    '/(modal:test/dialog/aux1)',
    '/nowhere(modal:also/nowhere)',
    '/scan', // a page, but not one to start with
  ];
  for (const address of addresses) {
    await page.goto(address);
    await expect(page, address).toHaveURL(HOME);
  }
  await page.goto(TEST_PAGE);
  // Seven of the eight addresses remain. With the eight visits above, the test page and the last
  // visit that makes the seventeen pages.
  for (const address of addresses.filter((each) => !each.includes('store'))) {
    // Each round starts from the opened test page, as that is the place the bad address has to
    // lead back to.
    await expect(button(page, 'Go AUX Dialog'), address).toBeVisible();
    await page.goto(address);
    await expect(page, address).toHaveURL(TEST_PAGE);
  }
  // Where the guest hasn't been at the store yet, another page is no way back to it.
  await page.goto('/order/store/101/nowhere');
  await expect(page).toHaveURL(HOME);
});
