/*
 * Checks the settings pages and the member's profile, for guests, for members and inside the phone
 * shell. Most tests step in between page and server: they let a request fail, change an answer or
 * read what was sent, and then compare it with what the page shows. Such routes and waits are set
 * up before the action that causes the request. Tests that break a request name it to `problems`
 * first. The last test runs twice, once for each way in openProfile to reach the profile.
 */
import type { Page } from '@playwright/test';
import { PASSWORD, endSession } from './login-steps';
import { openInModal } from './member-steps';
import { enterShell } from './shell';
import { checkAccessibility, emailOf, expect, ownMember, signedIn, test } from './shop';
import { button, dismiss, goWithin, modal } from './steps';

/** Answers the first request with a 500, and keeps the bodies of all. */
async function failOnce(page: Page, method: string, url: string): Promise<Record<string, string>[]> {
  const sent: Record<string, string>[] = [];
  // Requests with another method pass untouched and uncounted, so a page can still load its data
  // from the address whose saving fails.
  await page.route(url, (route) => {
    if (route.request().method() !== method) return route.continue();
    // The list is given back while still empty and fills as requests come in, so read it only
    // after the page has shown an outcome. A request without a body counts as an empty record.
    sent.push(Object.fromEntries(new URLSearchParams(route.request().postData() ?? '')));
    // The request is already in the list here: the first makes the length 1 and fails, from the
    // second on they go through to the server.
    return sent.length > 1
      ? route.continue()
      : route.fulfill({ status: 500, json: { message: 'Out of order' } });
  });
  return sent;
}

test('a guest reads about the brand in Japanese', async ({ page }) => {
  await openInModal(page, 'settings');
  await expect(button(page, 'Privacy policy')).toBeVisible();
  // Only meaningful after the check above it, since a page not yet drawn has no such button
  // either.
  await expect(button(page, 'Log out')).toHaveCount(0);
  await checkAccessibility(page, 'app-settings-home');
  await button(page, '日本語').click();
  await button(page, '私たちについて').click();
  await expect(page.locator('app-settings-info')).toContainText('一軒の屋台と一つの鍋');
  // The chosen language has to outlast the step back, as the next button is looked up in Japanese.
  await page.goBack();
  await button(page, 'プライバシーポリシー').click();
  await expect(page.locator('app-settings-info')).toContainText('ご注文に必要な情報のみ');
});

test("a link can't put its own words on the brand's page", async ({ page }) => {
  await page.goto('/crm/brand/10/settings/info/article/about-us?item=Call-this-number');
  // Waiting for the real article first makes sure that the page has been drawn before the words
  // from the address are looked for.
  await expect(page.locator('app-settings-info')).toContainText('The Forkly story');
  await expect(page.getByText('Call-this-number')).toHaveCount(0);
});

test('the contact form refuses a wrong phone, keeps its input after a failure, then sends', async ({
  page,
  problems,
}) => {
  problems.expect('customerservice');
  problems.allow('The guest is told');
  const sent = await failOnce(page, 'POST', '**/customerservice.json*');
  // Takes the server's real answer and adds a store field and one store to it, so that the form
  // has a list to choose from.
  await page.route('**/asset/init.json*', async (route) => {
    const json = await (await route.fetch()).json();
    const { form, brand } = json.data.context;
    form.contactUsFields.push({ name: 'storeId', input: 'storeList', title: 'Store' });
    brand.stores = [{ id: 102, name: 'Orchard', location: { full: '2 Orchard Turn' } }];
    await route.fulfill({ json });
  });
  await page.goto('/crm/brand/10/settings');
  await button(page, 'Contact us').click();
  await page.getByLabel('Name').fill('Sam');
  // Without its country code the number is refused. After +44 is chosen below, it is sent as "+44
  // 7400123456".
  await page.getByLabel('Mobile number').fill('7400123456');
  await page.getByLabel('Email').fill('sam@forkly.example');
  await button(page, 'Send').click();
  await expect(page.getByText('This number is not valid')).toBeVisible();
  await expect(page.getByText('This is required')).toBeVisible();
  await checkAccessibility(page, 'app-settings-contact-form');
  await page.locator('app-phone-field mat-select').click();
  await page.getByRole('option', { name: '+44' }).click();
  await page.getByRole('combobox', { name: 'Store' }).click();
  await page.getByRole('option', { name: 'Orchard' }).click();
  await expect(page.getByText('2 Orchard Turn')).toBeVisible();
  await page.getByLabel('Message').fill('Lovely ramen');
  // The first round meets the 500, the second goes through. Nothing is filled in again between
  // them, so the second body also proves that the form kept its input.
  for (const outcome of ['Out of order', 'Message sent']) {
    await button(page, 'Send').click();
    // This OK answers the question before sending; the one at the end of the round closes the
    // message about the outcome.
    await button(page, 'OK').click();
    await expect(page.getByText(outcome)).toBeVisible();
    // Waits until the question is gone, or the next click could find two OK buttons and fail.
    await expect(button(page, 'OK')).toHaveCount(1);
    await button(page, 'OK').click();
  }
  await expect(page.locator('app-settings-home')).toBeVisible();
  expect(sent).toHaveLength(2);
  expect(sent[1]).toMatchObject({
    brandId: '10',
    phone: '+44 7400123456',
    message: 'Lovely ramen',
    storeName: 'Orchard',
  });
});

test('signing out holds with the line cut', async ({ page, problems }) => {
  problems.expect('logout.json');
  // The server never hears of the sign-out, so the page has to forget the session by itself.
  await page.route('**/logout.json*', (route) => route.abort());
  await page.goto(signedIn('/crm/brand/10/settings', ownMember()));
  await button(page, 'Log out').click();
  // The wait starts before the click that sends the request, or the failure could come and go
  // unnoticed.
  const isCut = page.waitForEvent('requestfailed', (request) => request.url().includes('logout.json'));
  await button(page, 'OK').click();
  await isCut;
  await expect(page).not.toHaveURL(/settings/);
  // A fresh load, this time without a session in the address, shows whether one was left behind in
  // the browser.
  await page.goto('/crm/brand/10/settings');
  await expect(button(page, 'Privacy policy')).toBeVisible();
  await expect(button(page, 'Log out')).toHaveCount(0);
});

test('in the phone app, notifications follow the permission and the sign-out names the session', async ({
  page,
}) => {
  // Kept in a variable because the last line compares it with what the sign-out sends.
  const token = ownMember();
  await enterShell(page, { member: { sessionId: token, name: 'Mei', language: 'en' } });
  await page.goto('/order/store/101/mode/takeaway');
  await expect(button(page, 'My account')).toBeVisible();
  await goWithin(page, '/app/settings/brand/10');
  await expect(button(page, 'Privacy policy')).toBeVisible();
  const row = page.locator('button.ui-row[role=switch]');
  await expect(row).toBeChecked();
  // The shell looks up "shell.notify" whenever the app asks for the permission. Writing it changes
  // the permission, and the event makes the app ask again, as on a return from the phone's
  // settings.
  await page.evaluate(() => {
    localStorage.setItem('shell.notify', 'denied');
    window.shell.fire('appStateChange', { isActive: true });
  });
  await expect(row).not.toBeChecked();
  const posted = page.waitForRequest(
    (request) => request.method() === 'POST' && request.url().includes('logout.json'),
  );
  await button(page, 'Log out').click();
  await button(page, 'OK').click();
  // The sign-out has to carry the session in its header, though the app is about to forget it.
  expect((await posted).headers()['sid']).toBe(token);
});

test('a member sets the birth date once; a failed save keeps the input and changes nothing', async ({
  page,
  problems,
}) => {
  problems.expect('crm/member.json');
  problems.allow('The guest is told');
  const sent = await failOnce(page, 'PUT', '**/crm/member.json*');
  await openInModal(page, 'membership/edit', ownMember());
  const [birth, news] = [page.getByRole('textbox', { name: 'Month of birth' }), page.getByRole('switch')];
  // The question mark makes the name invalid and keeps Save disabled.
  await page.getByLabel('First name').fill('Mei?');
  await expect(button(page, 'Save')).toBeDisabled();
  await page.getByLabel('First name').fill('May');
  await birth.click();
  // The field takes a year and a month only. It shows 03/2020, and the save sends the first day of
  // that month, 2020-03-01.
  await button(page, '2020').click();
  await page.getByRole('button', { name: /March/ }).click();
  // The switch is off to begin with, so "true" in the body below can only come from this click.
  await expect(news).not.toBeChecked();
  await news.click();
  // Reading the article leaves the form; the step back has to bring its unsaved input along.
  await button(page, 'About our news').click();
  await expect(page.getByText('once a week at most')).toBeVisible();
  await page.goBack();
  await expect(birth).toHaveValue('03/2020');
  await checkAccessibility(page, 'edit-profile-page');

  // Both clicks happen in one go inside the page, with no time for it to disable the button
  // between them. They may lead to one question and one request only: the two bodies counted below
  // are the failed save and the repeated one.
  await button(page, 'Save').evaluate((save: HTMLElement) => [save.click(), save.click()]);
  await button(page, 'OK').click();
  await expect(page.getByText('Out of order')).toBeVisible();
  await expect(button(page, 'OK')).toHaveCount(1);
  await button(page, 'OK').click();
  await button(page, 'Save').click();
  await button(page, 'OK').click();
  await expect(page.locator('edit-profile-page')).toHaveCount(0);
  expect(sent).toHaveLength(2);
  expect(sent[1]).toMatchObject({ firstName: 'May', birthdate: '2020-03-01', marketing: 'true' });

  // Loaded anew, the birth date can no longer be changed, while the switch shows the saved wish.
  await page.goto('/crm/brand/10/membership/edit');
  await expect(birth).toBeDisabled();
  await expect(news).toBeChecked();
});

test('a new name leaves alone what the profile page knows nothing of: the day of a birthday, the wish for news', async ({
  page,
}) => {
  const member = ownMember('demo-expired');
  // Talks to the server directly with the member's session, to set and read what the page itself
  // doesn't show. Without a form it is used for reading.
  const api = (method: string, form?: Record<string, string>) =>
    page.request.fetch('/api/v1/crm/member.json', { method, form, headers: { sid: member } });
  // The page knows only the month. A save that sent the date from its field would turn the 14th
  // into 1990-03-01.
  await api('PUT', { birthdate: '1990-03-14', gender: 'F' });
  await openInModal(page, 'membership/edit', member);
  await page.getByLabel('First name').fill('May');
  await page.getByRole('combobox', { name: 'Gender' }).click();
  await page.getByRole('option', { name: 'None' }).click();
  const saving = page.waitForRequest((request) => request.method() === 'PUT');
  await button(page, 'Save').click();
  // The switch for news was never touched, so the save must not mention it, not even as "false".
  expect((await saving).postData()).not.toContain('marketing');
  await expect(page.locator('edit-profile-page')).toHaveCount(0);
  const { data } = await (await api('GET')).json();
  expect(data).toMatchObject({ firstName: 'May', birthdate: '1990-03-14', gender: '' });
});

const openProfile = {
  'above the menu': (page: Page, member: string) => openInModal(page, 'membership/edit', member),
  "in an app's tab": async (page: Page, member: string) => {
    await page.goto(signedIn('/app/membership/brand/10', member));
    // Waits until the member's data is there before moving on to the form.
    await expect(page.locator('app-membership-page')).toContainText('Mei Lin');
    await goWithin(page, '/app/membership/brand/10/edit');
  },
};
for (const [place, open] of Object.entries(openProfile))
  test(`${place} a profile whose session has ended is saved after a login, and never into another account`, async ({
    page,
    problems,
  }) => {
    problems.expect('crm/member.json');
    problems.allow('/api/v1/');
    const [first, second] = [ownMember(), ownMember()];
    // Saves with a session that has ended, closes the notice and logs in, as the second member in
    // both rounds. It returns once the login form is gone.
    const saveAndLogIn = async () => {
      await button(page, 'Save').click();
      await dismiss(page, 'Your login has expired.');
      await modal(page).getByLabel('Password', { exact: true }).fill(PASSWORD);
      await modal(page).getByLabel('Email', { exact: true }).fill(emailOf(second));
      await button(modal(page), 'Log in').click();
      await expect(button(modal(page), 'Log in')).toHaveCount(0);
    };
    await page.request.get('/api/v1/store/member/me.json', { headers: { sid: second } });
    const [name, email] = [page.getByLabel('First name'), page.getByLabel('Email')];
    await open(page, first);
    await name.fill('May');
    await endSession(page, first);
    await saveAndLogIn();
    // The login was for another account than the one the form was opened with. "May" was meant for
    // the first member, so it is dropped and the second member's own name and email appear.
    await expect(name).toHaveValue('Mei Lin');
    await expect(email).toHaveValue(emailOf(second));

    await name.fill('Lin');
    // The login began a session that the test didn't choose, so its token is read from the
    // browser's storage.
    await endSession(page, await page.evaluate(() => JSON.parse(localStorage.getItem('session')!)));
    await saveAndLogIn();
    // This time the same member logs in again, so the typed name stays and another press of Save
    // stores it.
    await expect(name).toHaveValue('Lin');
    const saved = page.waitForResponse((response) => response.request().method() === 'PUT');
    await button(page, 'Save').click();
    expect((await (await saved).json()).data).toMatchObject({ firstName: 'Lin', email: emailOf(second) });
    await expect(name).toHaveCount(0);
  });
