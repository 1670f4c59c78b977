import { fillCart, fillContact, passCart, paymentStep, placeOrderButton } from './checkout-steps';
import { expect, ownMember, signedIn, test } from './shop';
import { alert, button, changeToDelivery, goWithin, menuOf, modal, takeMoment } from './steps';

test('after a log-out a step back opens the login once, and the next ones lead on', async ({ page }) => {
  const home = '/home/brand/10';
  await page.goto(menuOf(414));
  await page.goto(signedIn(home, ownMember()));
  await expect(button(page, 'My account')).toBeVisible();
  await goWithin(page, '/crm/brand/10/membership/edit');
  await expect(page.getByLabel('First name')).toHaveValue(/Mei/);
  await goWithin(page, home);
  await button(page, 'My account').click();
  await page.getByText('Log out').click();
  await expect(button(page, 'My account')).toHaveCount(0);
  // Nobody steps back while the log-out is still at work.
  await page.waitForLoadState('networkidle');

  await page.goBack();
  await expect(page).toHaveURL(/modal:auth\/login/);
  await button(modal(page), 'Close').click();
  await expect(page).toHaveURL(home);
  await page.evaluate(() => history.back());
  await expect(page).toHaveURL(menuOf(414));
});

test('a step back closes the open menu of the bar, and leaves the page in view', async ({ page }) => {
  await page.goto('/home/brand/10');
  await goWithin(page, menuOf(414));
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await button(page, /^Language/).click();
  await expect(page.getByRole('menuitemradio').first()).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('menuitemradio')).toHaveCount(0);
  await expect(page).toHaveURL(menuOf(414));
  await page.goBack();
  await expect(page).toHaveURL('/home/brand/10');
});

test('each step back from a dish that was reloaded shows something else', async ({ page }) => {
  await page.goto(menuOf(414));
  await page.goto(menuOf(712));
  const dish = page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn');
  for (let times = 0; times < 2; times++) {
    await dish.click();
    await expect(page).toHaveURL(/modal:/);
    await page.reload();
    await expect(page).toHaveURL(menuOf(712));
    await expect(dish).toBeVisible();
  }
  await page.evaluate(() => history.back());
  await expect(page).toHaveURL(menuOf(414));
});

test('the way back leaves the payment methods, and then a message, before it leaves the checkout', async ({
  page,
  problems,
}) => {
  problems.expect('/menu/order.json');
  const heading = page.getByRole('heading', { name: 'Checkout', exact: true });
  const name = page.locator('app-contact-fields').getByLabel('Name');
  const cash = paymentStep(page).getByRole('radio', { name: 'Cash' });
  const openMethods = () =>
    page
      .locator('#section-payment')
      .getByRole('button', { name: /payment method/i })
      .click();
  await fillCart(page, menuOf(404));
  await passCart(page);
  await fillContact(page);
  await openMethods();
  await cash.click();
  await takeMoment(page);
  await page.goBack();
  await expect(heading).toBeVisible();
  await expect(name).toHaveValue("Maya O'Brien");
  await openMethods();
  await expect(cash).toBeChecked();
  await paymentStep(page).getByRole('button', { name: 'Apply' }).click();

  await page.getByLabel('Additional Details').fill('broken');
  await placeOrderButton(page).click();
  await expect(alert(page)).toContainText('The till does not answer.');
  await page.goBack();
  await expect(alert(page)).toBeHidden();
  await expect(name).toHaveValue("Maya O'Brien");
  await page.goBack();
  await expect(page).toHaveURL(/\/cart/);
});

test('the way back undoes one step of a set, and keeps what was chosen before', async ({ page }) => {
  await page.clock.install();
  await page.goto(menuOf(332));
  await button(page.locator('app-item-card'), /^Hotpot/).click();
  const tap = async (name: RegExp | string) => {
    await button(modal(page), name).click();
    await page.clock.runFor(500);
  };
  for (const name of [/^Hotpot for four/, 'Close', /^Continue/, /^Mala broth/, /^Continue/]) await tap(name);
  await expect(button(modal(page), 'Soy eggs')).toBeVisible();
  await tap('Soy eggs');
  await page.goBack();
  await expect(button(modal(page), /^Mala broth/)).toHaveAttribute('aria-pressed', 'true');
  await tap(/^Continue/);
  await expect(button(modal(page), 'Soy eggs')).toHaveAttribute('aria-pressed', 'true');
  await page.goBack();
  await expect(button(modal(page), /^Mala broth/)).toBeVisible();
  await page.goBack();
  await expect(button(modal(page), /^Hotpot for four/)).toBeVisible();
  await page.goBack();
  await expect(modal(page)).toBeHidden();
});

test('the way back from an address that was searched for leaves out no page', async ({ page, context }) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  await page.goto(`${menuOf(700)}?brandId=70`);
  await changeToDelivery(page);
  await page.getByRole('combobox', { name: 'Search delivery address' }).fill('Bayfront');
  await page.getByRole('option', { name: /Bayfront Towers/ }).click();
  await expect(page.getByLabel('Street')).toBeVisible();
  await page.goBack();
  await expect(page.getByLabel('Street')).toBeHidden();
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'Delivery or pickup?' })).toBeVisible();
});
