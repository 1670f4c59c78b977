import { randomInt, randomUUID } from 'node:crypto';
import type { Page } from '@playwright/test';
import { expect } from './shop';
import { button, field, goWithin, menuOf } from './steps';

export const PASSWORD = 'Demo1234!';

export const loginInBar = (page: Page) => button(page, 'Log in').and(page.locator('app-user-button button'));
/** The page's own button: the bar's, which may lie behind it, has the same words. */
export const loginButton = (page: Page) => button(page, 'Log in').and(page.locator('.ui-btn'));
export const newPhone = () => `91${randomInt(100_000, 999_999)}`;

/** Enter does nothing while the form's button is disabled, and that follows the typing a frame later. */
export async function submitByEnter(page: Page): Promise<void> {
  await expect(page.locator('form:focus-within button:not([type="button"])')).toBeEnabled();
  await page.keyboard.press('Enter');
}

export async function logIn(page: Page, email: string, password = PASSWORD): Promise<void> {
  await field(page, 'Email').fill(email);
  await field(page, 'Password').fill(password);
  await submitByEnter(page);
}

/** The phone hears of it with its next request. */
export const endSession = (page: Page, sid: string) =>
  page.request.post('/api/v1/store/logout.json', { headers: { sid } });

export async function openLogin(page: Page, menu: string): Promise<void> {
  await page.goto(menu);
  await loginInBar(page).click();
}

/** Beside those that the member has. */
export async function newSession(page: Page, email: string): Promise<string> {
  const data = { username: email, password: PASSWORD };
  const login = await page.request.post('/api/v1/store/login.json', { data });
  return (await login.json()).data.sessionId;
}

/** A host container has a new session, and may repeat itself. */
export async function handOver(page: Page, email: string, times = 1): Promise<void> {
  const member = { sessionId: await newSession(page, email), name: 'Mei' };
  // The page may be on its way back from a bank.
  await page.waitForFunction(() => 'kolvexHandOver' in window);
  for (let told = 0; told < times; told++)
    await page.evaluate((member) => window.kolvexHandOver({ member }), member);
}

/** As Nora, up to the rules that end the form. Gives her e-mail address. */
export async function signUpAtClub(page: Page): Promise<string> {
  const email = `${randomUUID()}@mail.example`;
  await openLogin(page, `${menuOf(2020)}?brandId=20`);
  await field(page, 'Email').fill(email);
  await button(page, 'Send me a code').click();
  await field(page, 'First name').fill('Nora');
  await field(page, 'Last name').fill('Lim');
  await field(page, 'Mobile number').fill(newPhone());
  await button(page, 'Send me a code').click();
  await field(page, 'Verification code').fill('123456');
  await expect(button(page, 'Verified')).toBeVisible();
  await button(page, 'Create account').click();
  await expect(button(page, 'Accept')).toBeVisible();
  return email;
}

export async function isMemberOn(page: Page, menu: string): Promise<void> {
  await expect(page).toHaveURL(menu);
  await expect(button(page, 'My account')).toBeVisible();
}

/** The member as the device keeps it. */
export const keptMember = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage.getItem('member') ?? 'null'));

/** As a link inside the app does: a modal doesn't open as the first address of a visit. */
export async function followLink(page: Page, address: string): Promise<void> {
  await expect(loginInBar(page)).toBeVisible();
  await goWithin(page, address);
}

/** Opened by the app: the way there passes the entry that `followLink` has left, which has the same address. */
export async function hasOpened(page: Page, address: string): Promise<void> {
  const opened = () => page.evaluate(() => history.state?.auxId && location.pathname);
  await expect.poll(opened).toBe(address);
}
