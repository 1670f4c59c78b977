import type { Page } from '@playwright/test';
import { expect, ownMember, signedIn, test } from './shop';

const MENU = '/order/store/101/mode/takeaway';
const returnAddress = (query = '') =>
  `/auth/verify?page=${encodeURIComponent(`${MENU}?from=partner`)}&brandId=10${query}`;

/** The session with which the menu is asked for after a reload. */
async function sessionAfterReload(page: Page) {
  const asked = page.waitForRequest('**/menu/session.json*');
  await page.reload();
  return (await asked).headers()['sid'];
}

async function isOnMenu(page: Page): Promise<void> {
  await expect(page).toHaveURL(`${MENU}?brandId=10&from=partner`);
  await expect(page.locator('app-item-card').first()).toBeVisible();
}

test("the partner's login returns signed in, and its code is left nowhere", async ({ page }) => {
  const login = page.waitForResponse('**/crm/login.json*');
  await page.goto(`/api/v1/crm/oauth.json?redirectUri=${encodeURIComponent(returnAddress())}`);
  const { sessionId } = (await (await login).json()).data;
  await isOnMenu(page);
  expect(await page.evaluate(() => localStorage.getItem('lastCheckpoint'))).not.toContain('code');
  expect(await sessionAfterReload(page)).toBe(sessionId);
  await page.goBack();
  expect(page.url()).toBe('about:blank');
});

test('a session id signs in, and a dead one leaves the member signed in', async ({ page, problems }) => {
  problems.expect('/crm/member.json');
  const token = ownMember();
  for (const sid of [token, 'dead']) {
    await page.goto(returnAddress(`&sid=${sid}`));
    await isOnMenu(page);
    expect(await sessionAfterReload(page)).toBe(token);
  }
});

test('a link to a member page asks a guest to log in above the home page, and lets a member in', async ({
  page,
}) => {
  const rewards = '/crm/brand/10/reward';
  await page.goto(rewards);
  await expect(page).toHaveURL(/\/\w[^(]+\(modal:auth\/login\/brand\/10\)/);
  expect(await page.evaluate(() => history.state.returnUrl)).toBe(rewards);
  await page.goBack();
  await expect(page).toHaveURL(/\/(order|home)\/[^(]+$/);

  await page.goto(signedIn(rewards));
  await expect(page.getByRole('heading').first()).toBeVisible();
  await expect(page).toHaveURL(rewards);
});
