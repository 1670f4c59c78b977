/*
 * Follows a member through the profile: tier, points and activity, the referral code, the picture
 * and at last the deletion of the account. It also lets requests fail or the session end, to see
 * that the page neither calls a failure empty nor repeats its alerts. The deletion tests share two
 * steps, one up to the form and one from the final question to the login page, and ask the server
 * before or after whether the token still works.
 */
import type { Page } from '@playwright/test';
import { openInModal } from './member-steps';
import { enterShell } from './shell';
import { checkAccessibility, expect, ownMember, signedIn, test } from './shop';
import { button, goWithin } from './steps';
import { loseAnswer } from './wallet-steps';

const PROFILE = '/crm/brand/10/membership';
const rows = (page: Page) => page.locator('app-activity-card');
/**
 * Gives the HTTP status and not the content: 200 while the session of the token holds, 401 once
 * the account is gone.
 */
const statusOf = async (page: Page, token: string) =>
  (await page.request.get('/api/v1/crm/member.json', { headers: { sid: token } })).status();

test('the profile shows tier, points and activity, and leads to the referral code and the privileges', async ({
  page,
  context,
}) => {
  // Without these permissions the test could not read the copied code back from the clipboard.
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await openInModal(page, 'membership', ownMember());
  await expect(page.locator('.member-tier')).toContainText('Gold');
  await expect(page.locator('.member-points')).toHaveText('480');
  // The two amounts that expire, 120 and 360, add up to the 480 points above.
  await expect(page.getByText(/points expire on \d{4}-/)).toHaveText([/^\s*120 /, /^\s*360 /]);
  await expect(page.getByRole('progressbar', { name: '520 more points to reach Platinum' })).toHaveAttribute(
    'aria-valuenow',
    '74',
  );
  await expect(page.getByRole('img', { name: 'Show this code at the counter' })).toBeVisible();
  await expect(rows(page)).toHaveText([/Marina.*\$32\.40.*\+32 pts/, /Orchard.*\+18 pts/]);
  await checkAccessibility(page, 'app-membership-page');
  await button(page, 'Redemptions').click();
  await expect(rows(page)).toHaveText([/Green tea.*-100 pts/]);

  await button(page, 'Transactions').click();
  await button(page, 'Choose the dates').click();
  // Picks the first day two months back, then returns by the same two steps to pick today. The
  // wider period brings four rows where the page first showed two.
  for (const month of ['Previous month', 'Previous month']) await button(page, month).click();
  await page.locator('.mat-calendar-body-cell').first().click();
  for (const month of ['Next month', 'Next month']) await button(page, month).click();
  await page.locator('.mat-calendar-body-today').click();
  await expect(rows(page)).toHaveCount(4);

  await button(page, 'Refer a friend').click();
  await button(page, 'Copy').click();
  await expect(page.getByText('Copy successful')).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('MEILIN88');
  await checkAccessibility(page, 'app-referral-page');
  await page.goBack();
  await button(page, 'Member privileges').click();
  await expect(
    page.frameLocator('app-webview-page iframe').getByText('A treat on your birthday'),
  ).toBeVisible();
});

test('an activity that fails is not called empty, and can be asked for again', async ({ page, problems }) => {
  problems.expect('crm/activity.json');
  problems.allow('The guest is told');
  await page.route('**/crm/activity.json*', (route) => route.fulfill({ status: 500, json: {} }), {
    times: 1,
  });
  await page.goto(signedIn(PROFILE, ownMember()));
  await button(page, 'OK').click();
  // The alert is gone but the request has failed, so the page may not claim that there are no
  // transactions.
  await expect(page.getByText('No transactions')).toHaveCount(0);
  await button(page, 'Try again').click();
  await expect(rows(page)).toHaveCount(2);
});

test('an ended session leaves one alert and the bar', async ({ page, problems }) => {
  problems.allow('401');
  problems.allow('/api/');
  const token = ownMember();
  await page.goto(signedIn(`${PROFILE}/referral`, token));
  await expect(page.getByText('MEILIN88')).toBeVisible();
  // Set only after a page has loaded with a working session. From here several requests of the
  // profile are refused, and together they may raise one alert.
  await page.route(/crm\/(member|activity)\.json|loyalty\/points/, (route) =>
    route.fulfill({ status: 401, json: {} }),
  );
  await page.goto(PROFILE);
  await expect(page.getByRole('alertdialog')).toContainText('Please log in again');
  await button(page, 'OK').click();
  // Had each refusal queued its own alert, another would show after the first is closed.
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  // The pattern covers the whole text of the page. An icon drawn by a font counts as text under
  // its name, hence the optional arrow; nothing of the member's data may remain.
  await expect(page.locator('app-membership-page')).toHaveText(/^(arrow_back_ios)?\s*Member Profile\s*$/);
});

test('in the phone app a member changes the picture and shares the code', async ({ page }) => {
  await enterShell(page, { member: { sessionId: ownMember(), name: 'Mei', language: 'en' } });
  await page.goto('/order/store/101/mode/takeaway');
  await expect(button(page, 'My account')).toBeVisible();
  await goWithin(page, '/app/membership/brand/10');
  await button(page, 'Change profile picture').click();
  // An image that fails to load has a natural width of 0, so this shows that the new picture has
  // really arrived.
  await expect(page.locator('app-user-icon img[src*=portraits]')).toHaveJSProperty('naturalWidth', 96);
  await button(page, 'Refer a friend').click();
  await button(page, 'Share with friends').click();
  // Sharing may be called a little after the click. Until then the search gives undefined, and the
  // poll tries again.
  await expect
    .poll(() => page.evaluate(() => window.shell.calls.find(([name]) => name === 'Share.share')?.[1]))
    .toMatchObject({ title: 'Join me at Forkly', text: expect.stringContaining('my code MEILIN88,') });
});

test.describe('deleting the account', () => {
  // Starts on the profile and ends on the form that asks for the proof, past the terms.
  async function goOnToDelete(page: Page): Promise<void> {
    await button(page, 'Delete account').click();
    await page.getByRole('button', { name: /accept|agree/i }).click();
  }

  // The double click must not turn a deletion that worked into an error. Opening the profile
  // afterwards has to lead to the login, as the browser may not keep the ended session.
  async function confirmAndLeave(page: Page): Promise<void> {
    await button(page, 'Yes, delete it').dblclick();
    await expect(page.getByText('Your account has been deleted.')).toBeVisible();
    await button(page, 'OK').click();
    await expect(page).not.toHaveURL(/membership/);
    await page.goto(PROFILE);
    await expect(page).toHaveURL(/auth\/login/);
  }

  test('by password', async ({ page }) => {
    const token = ownMember();
    const enter = async (password: string) => {
      await page.getByLabel('Password', { exact: true }).fill(password);
      await button(page, 'Delete my account').click();
    };
    await openInModal(page, 'membership', token);
    await button(page, 'Edit').click();
    await goOnToDelete(page);
    await enter('');
    await expect(page.getByText('Password is required')).toBeVisible();
    await checkAccessibility(page, 'app-delete-account-page');
    await enter('Wrong1234!');
    await expect(page.getByText('The password is not correct.')).toBeVisible();
    await button(page, 'OK').click();
    await enter('Demo1234!');
    // The right password alone deletes nothing. Declining the last question returns to the
    // profile, and the status of 200 below shows that the account is still there.
    await button(page, 'Keep my account').click();
    await goOnToDelete(page);
    expect(await statusOf(page, token)).toBe(200);
    await enter('Demo1234!');
    await confirmAndLeave(page);
    // Only the test's own member may be gone; the demo account has to work as before.
    expect([await statusOf(page, token), await statusOf(page, 'demo')]).toEqual([401, 200]);
  });

  test('by the number shown, with the answer lost', async ({ page, problems }) => {
    problems.expect('menu/account.json');
    problems.expect('login/check.json');
    const token = ownMember('demo-expired');
    await page.goto(signedIn(`${PROFILE}/delete`, token));
    const field = page.getByLabel('Verification number');
    await field.fill('12');
    await field.press('Enter');
    await expect(page.getByText('The number is not correct.')).toBeVisible();
    await button(page, 'OK').click();
    await expect(field).toHaveValue('');
    // This form asks for a number shown on the page instead of a password, so it is read from
    // there.
    await field.fill((await page.locator('.random-number').innerText()).trim());
    await button(page, 'Delete my account').click();
    // Set just before the final question is confirmed, so it is the answer to the deletion that
    // gets lost. The page must still tell that the account is deleted, and the 401 at the end
    // confirms it.
    await loseAnswer(page, /menu\/account\.json/);
    await confirmAndLeave(page);
    expect(await statusOf(page, token)).toBe(401);
  });
});
