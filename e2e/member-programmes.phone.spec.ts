/*
 * Plays a visitor who joins a member programme, links a card, resets a password or logs in, at
 * four menus whose login forms differ. Small helpers fill the forms, while sentTo collects the
 * bodies that leave the page, so that a test can check what was sent as well as what is shown.
 * Tests that provoke failures name them through problems before the first step. After the login
 * several of them check that the cart filled as a guest, or the page first asked for, is still
 * there.
 */
import { randomInt, randomUUID } from 'node:crypto';
import type { Page } from '@playwright/test';
import { fillCart } from './checkout-steps';
import {
  followLink,
  hasOpened,
  isMemberOn,
  keptMember,
  loginButton,
  loginInBar,
  newPhone,
  openLogin,
  PASSWORD,
  submitByEnter,
} from './login-steps';
import { changeContext } from './member-steps';
import { checkAccessibility, emailOf, expect, ownMember, test } from './shop';
import { button, dismiss, field, menuOf } from './steps';

const DELI = menuOf(3093);
const PATISSERIE = menuOf(3094);
const CAMPUS = menuOf(3098);
const BISTRO = menuOf(3099);
/** As a password manager writes it: no field may cut it. */
const OWN_PASSWORD = 'long-enough-for-a-manager-1234567890';

/** The fields of every request to the path, as they leave. */
function sentTo(page: Page, path: string): Record<string, string>[] {
  // The caller gets this same array while the listener goes on filling it. So call it before the
  // step that sends, and read it after. A request counts from the moment it is issued, even if a
  // route then aborts it.
  const sent: Record<string, string>[] = [];
  page.on('request', (request) => {
    if (request.url().includes(path) && request.method() !== 'GET') sent.push(request.postDataJSON());
  });
  return sent;
}

/**
 * Leaves the mobile number to the caller, because the forms ask for it at different steps. The
 * random address keeps a repeated run from meeting an account made earlier.
 */
async function fillDetails(page: Page): Promise<void> {
  await field(page, 'First name').fill('Nora');
  await field(page, 'Last name').fill('Lim');
  await field(page, 'Email').fill(`${randomUUID()}@mail.example`);
  for (const name of ['Password', 'Password again']) await field(page, name).fill(OWN_PASSWORD);
}

/**
 * The default is the password that fillDetails registers, so a new account can log in at once. A
 * member who existed before the test needs another one passed in.
 */
async function logIn(page: Page, phone: string, password = OWN_PASSWORD): Promise<void> {
  await field(page, 'Mobile number').fill(phone);
  await field(page, 'Password').fill(password);
  await loginButton(page).click();
}

test.describe('a programme with member cards', () => {
  test('a guest registers a new phone, logs in and keeps the cart', async ({ page, problems }) => {
    problems.expect('/crm/smsverify.json');
    problems.expect('/menu/member.json');
    problems.expect('The guest is told');
    const phone = newPhone();
    // Both lists must start before anything is clicked: the empty list of checks further down only
    // means something if it has been listening all along.
    const [checks, registrations] = [sentTo(page, '/login/check.json'), sentTo(page, '/menu/member.json')];
    // Has to come before the first page loads, so that the timers of the page run on the clock
    // that is moved forward by 30 seconds later on.
    await page.clock.install();
    await fillCart(page, DELI);
    await loginInBar(page).click();
    await expect(button(page, 'Become a member')).toBeVisible();
    await checkAccessibility(page, 'app-login-page');
    await button(page, 'Become a member').click();
    await expect(button(page, 'Confirm')).toBeVisible();
    await field(page, 'Mobile number').fill(phone);
    // The terms open over the form as a step in the history, so going back must bring the form
    // with the number still in it.
    await button(page, 'terms and conditions').click();
    await expect(button(page, 'Confirm')).toBeHidden();
    await page.goBack();
    await expect(field(page, 'Mobile number')).toHaveValue(phone);
    await button(page, 'Confirm').click();
    await expect(button(page, 'Accept')).toBeVisible();
    // The name Close alone could match in another open dialog, so the search is narrowed to the
    // last one.
    await page.getByRole('dialog').last().getByRole('button', { name: 'Close' }).click();
    await expect(button(page, 'Accept')).toBeHidden();
    // Closing the terms is not accepting them: until Accept is pressed, the number may not be sent
    // to be checked.
    expect(checks).toEqual([]);
    await button(page, 'Confirm').click();
    await button(page, 'Accept').click();

    await fillDetails(page);
    await checkAccessibility(page, 'app-register-page');
    // Only the first post is cut off. The second Confirm goes through to the server with the same
    // details.
    await page.route('**/menu/member.json', (route) => route.abort(), { times: 1 });
    await button(page, 'Confirm').click();
    await dismiss(page, "We can't reach the server");
    await expect(field(page, 'Mobile number')).toBeDisabled();
    // The double click must lead to a single post, which the count of registrations below would
    // show.
    await button(page, 'Confirm').dblclick();
    await field(page, 'Verification code').fill('000000');
    await expect(page.getByText('This code is not right')).toBeVisible();
    await expect(field(page, 'Verification code')).toHaveValue('');
    const sent = { phone, countryCode: '+65', type: 'phone', verify: 'before', marketing: 'true' };
    // An array has to match in length too. The two entries are the aborted post and the one that
    // got through, so a third, from the second half of the double click, would fail here.
    expect(registrations).toMatchObject([sent, sent]);
    // The code can be asked for again only after a wait. Moving the clock skips it, and the next
    // click starts a new countdown, seen in the disabled button.
    await page.clock.fastForward(30_000);
    await button(page, 'Send again').click();
    await expect(page.getByRole('button', { name: 'Send again in' })).toBeDisabled();
    await field(page, 'Verification code').fill('123456');
    await dismiss(page, 'Your account is ready');

    await logIn(page, phone);
    await isMemberOn(page, DELI);
    await expect(page.locator('.bag-count')).toHaveText('2');
  });

  test('only a free card can be bound', async ({ page, problems }) => {
    problems.expect('/crm/smsverify.json');
    // The random part keeps runs from binding the same card twice. It is not padded, so the length
    // varies: 42 gives 90000142, and 123456789 gives 900001123456789.
    const [card, phone] = [`900001${randomInt(1e9)}`, newPhone()];
    const bindings = sentTo(page, '/menu/member.json');
    await openLogin(page, DELI);
    await button(page, 'Link my member card').click();
    // One card is taken and the other unknown. The form must stay usable after each refusal, since
    // the next number goes into the same field.
    for (const [refused, reason] of [
      ['900002', 'already has an account'],
      ['1', "can't find this card"],
    ]) {
      await field(page, 'Card number').fill(refused);
      await button(page, 'Check card').click();
      await dismiss(page, reason);
    }
    await field(page, 'Card number').fill(card);
    await submitByEnter(page);
    await fillDetails(page);
    await field(page, 'Mobile number').fill(phone);
    await button(page, 'Continue').click();
    await button(page, 'Accept').click();
    await expect(page.getByRole('heading', { name: `+65 ${phone}` })).toBeVisible();
    // Accepting the terms has made exactly one post, with the card from the first step and the
    // phone from the second. The brand is compared as text, the way it is sent.
    expect(bindings).toMatchObject([{ memberId: card, phone, brandId: '33' }]);
    await field(page, 'Verification code').fill('000000');
    await submitByEnter(page);
    await expect(page.getByText('This code is not right')).toBeVisible();
    await checkAccessibility(page, 'app-bind-page');
    await button(page, 'Clear').click();
    // Typing key by key adds to what is in the field, where fill would replace it, so the wrong
    // code has to be cleared first.
    await field(page, 'Verification code').pressSequentially('123456');
    await submitByEnter(page);
    await dismiss(page, 'Your card is linked');
    await logIn(page, phone);
    await isMemberOn(page, DELI);
  });

  test('a member resets the password and reaches the page that was asked for', async ({ page, problems }) => {
    problems.expect('/crm/login.json');
    problems.expect('/store/password.json');
    // The address has to fit into 50 characters.
    const email = emailOf(ownMember().slice(0, 25));
    const steps = sentTo(page, '/store/password.json');
    // The part in brackets is the page in the modal over the menu. It is reached by a link from
    // the menu, not as the first address of the visit.
    const asked = `${PATISSERIE}(modal:crm/brand/34/reward)`;
    await page.goto(PATISSERIE);
    await followLink(page, asked);
    await field(page, 'Email').fill(email);
    await field(page, 'Password').fill('forgotten');
    await expect(button(page, 'Link my member card')).toBeHidden();
    await loginButton(page).click();
    await dismiss(page, 'Login failed');

    await button(page, 'Forgot your password?').click();
    // The login form has an Email field as well, so the search is narrowed to the reset page.
    await page.locator('app-reset-page').getByLabel('Email').fill(email);
    await submitByEnter(page);
    await field(page, 'Verification code').fill('000000');
    await submitByEnter(page);
    await expect(page.getByText('This code is not right')).toBeVisible();
    await field(page, 'Verification code').fill('123456');
    await submitByEnter(page);
    for (const name of ['Password', 'Repeat the new password']) await field(page, name).fill(OWN_PASSWORD);
    await submitByEnter(page);
    await dismiss(page, 'Password changed');
    // The card number is compared only by its presence, as its value is not known here. The wrong
    // code and the right one account for the two equal entries in the middle.
    expect(steps.map(({ action, email, cardNo }) => [action, email, !!cardNo])).toEqual([
      ['requestOtp', email, false],
      ['verifyByOtp', email, true],
      ['verifyByOtp', email, true],
      ['resetByOtp', email, false],
    ]);
    await expect(field(page, 'Email')).toHaveValue(email);
    await field(page, 'Password').fill(OWN_PASSWORD);
    await submitByEnter(page);
    await hasOpened(page, asked);
  });
});

for (const [menu, signUp] of [
  [PATISSERIE, 'Become a member'],
  [BISTRO, 'Sign up'],
] as const)
  test(`nobody can join at ${menu} while the brand takes no new members`, async ({ page }) => {
    // The setting arrives with the data the page loads at its start, so the change must be in
    // place before the login is opened.
    await changeContext(page, ({ crm }) => (crm.recruitable = false));
    await openLogin(page, menu);
    await button(page, signUp).click();
    await expect(page.getByText('We are not taking new members')).toBeVisible();
    await expect(page.locator('app-login-frame').last().locator('input')).toHaveCount(0);
  });

test('a member id leads straight to ordering, and stays when the line is down', async ({
  page,
  problems,
}) => {
  problems.expect('/crm/login.json');
  problems.expect('The guest is told');
  await openLogin(page, CAMPUS);
  await expect(field(page, 'Member ID')).toBeFocused();
  await field(page, 'Member ID').fill('demo');
  await checkAccessibility(page, 'app-login-page');
  await page.route('**/crm/login.json', (route) => route.abort(), { times: 1 });
  await loginButton(page).click();
  await dismiss(page, "We can't reach the server");
  await expect(field(page, 'Member ID')).toHaveValue('demo');
  await loginButton(page).click();
  // Compares the path alone. A modal would be part of that path, so this also shows that the login
  // has closed.
  await expect(page).toHaveURL(({ pathname }) => pathname === CAMPUS);
  await expect(button(page, 'My account')).toBeVisible();
});

test.describe('a programme that goes by phone', () => {
  // Expects the bar of a menu page to be in view. Pass a phone if the test needs the number
  // afterwards; otherwise each call takes a new one.
  async function startRegistration(page: Page, phone = newPhone()): Promise<void> {
    await loginInBar(page).click();
    await button(page, 'Sign up').click();
    await fillDetails(page);
    await field(page, 'Mobile number').fill(phone);
  }

  test('a guest stays one, also after a registration that fails and is broken off', async ({
    page,
    problems,
  }) => {
    problems.expect('/menu/member.json');
    problems.expect('The guest is told');
    await fillCart(page, BISTRO);
    await loginInBar(page).click();
    await expect(field(page, 'Password')).toBeFocused();
    await checkAccessibility(page, 'app-belvanne-login-page');
    await button(page, 'Continue as guest').click();
    await expect(page).toHaveURL(BISTRO);

    await startRegistration(page);
    await page.route('**/menu/member.json', (route) => route.fulfill({ status: 500, body: 'Out of order' }), {
      times: 1,
    });
    await button(page, 'Send me a code').click();
    await dismiss(page, 'Out of order');
    // A refused post frees the number for correction. Once a code has been sent the number is
    // locked, until a step back gives it free again with the other details kept.
    await expect(field(page, 'Mobile number')).toBeEnabled();
    await button(page, 'Send me a code').click();
    await expect(field(page, 'Mobile number')).toBeDisabled();
    await page.goBack();
    await expect(field(page, 'Mobile number')).toBeEnabled();
    await expect(field(page, 'First name')).toHaveValue('Nora');
    // The broken-off registration must leave nothing behind: after a reload there is the plain
    // menu, a guest and the same cart.
    await page.reload();
    await expect(page).toHaveURL(BISTRO);
    await expect(loginInBar(page)).toBeVisible();
    await expect(page.locator('.bag-count')).toHaveText('2');
  });

  test('a guest registers, also when the first try fails', async ({ page, problems }) => {
    problems.expect('/menu/member.json');
    // It may have made the account all the same.
    problems.expect('/store/login.json');
    problems.expect('The guest is told');
    const phone = newPhone();
    await fillCart(page, BISTRO);
    await startRegistration(page, phone);
    await button(page, 'Send me a code').click();
    await field(page, 'Verification code').fill('123456');
    await expect(button(page, 'Verified')).toBeVisible();
    await checkAccessibility(page, 'app-belvanne-register-page');
    // Asking for the code posts to this path too. Set any earlier, the one abort would be spent on
    // that request and not on the registration.
    await page.route('**/menu/member.json', (route) => route.abort(), { times: 1 });
    await button(page, 'Confirm').click();
    await button(page, 'Accept').click();
    await dismiss(page, "We can't reach the server");
    // The terms were accepted before the failed try, so this time Confirm goes on without asking
    // for them.
    await button(page, 'Confirm').click();
    await dismiss(page, 'Your account is ready');
    // No login form is filled in here: registering at this menu has to log the member in by
    // itself.
    await isMemberOn(page, BISTRO);
    expect(await keptMember(page)).toMatchObject({ firstName: 'Nora', phone });
    await expect(page.locator('.bag-count')).toHaveText('2');
    // A step back after joining may not open the finished form again.
    await page.goBack();
    expect(page.url()).not.toContain('modal');
  });

  test('a member logs in and reaches the page that was asked for', async ({ page }) => {
    const asked = `${BISTRO}(modal:crm/brand/39/reward)`;
    await page.goto(BISTRO);
    await followLink(page, asked);
    // A number this short keeps the button disabled, so no login can be sent with it.
    await field(page, 'Mobile number').fill('12');
    await expect(loginButton(page)).toBeDisabled();
    await logIn(page, '81234567', PASSWORD);
    await hasOpened(page, asked);
  });
});
