import type { Page } from '@playwright/test';
import { checkAccessibility, expect, ownMember, signedIn, test } from './shop';
import { applyPayment, fillCart, openCheckout, passCart, payCash, placeOrderButton } from './checkout-steps';
import { farZone, hoursFromNow, ownStore } from './staff-steps';
import {
  bag,
  button,
  changeToDelivery,
  dismiss,
  goWithin,
  menuOf,
  modal,
  modeBar,
  savedAddress,
} from './steps';
import {
  holdTimeDialog,
  openMarinaForTomorrow,
  pickFirstTime,
  pickTomorrowAt,
  timeField,
  tomorrow,
} from './time-steps';
import { closePopup, landedId } from './tracking-steps';

const timeDialog = (page: Page) => page.locator('app-time-selection-directory');

/** Store 701 is closed whenever the test runs, and takes orders for later. */
async function askForAnotherTime(page: Page): Promise<void> {
  await page.goto('/order/store/701/mode/takeaway?brandId=70');
  await page.locator('app-no-service').getByRole('button', { name: /time/i }).click();
}

for (const timezoneId of ['Asia/Singapore', 'America/Los_Angeles'])
  test.describe(`on a device in ${timezoneId}`, () => {
    test.use({ timezoneId });

    test("a closed store opens its menu for a later time of the store's clock, also after a reload", async ({
      page,
    }) => {
      await askForAnotherTime(page);
      const dialog = timeDialog(page);
      await expect(timeField(dialog)).toBeEnabled();
      // Where today still has slots, the guest first hears that "now" is none of them.
      const alert = page.getByRole('alertdialog');
      if ((await dialog.locator('#slot-date').inputValue()).includes('Today'))
        await alert.getByRole('button').click();
      await expect(alert).toBeHidden();
      await checkAccessibility(page, 'app-time-selection-directory');

      const time = await pickFirstTime(dialog);
      const day = (await dialog.locator('#slot-date').inputValue()).slice(0, 6);
      await dialog.getByRole('button', { name: 'Confirm' }).click();

      await expect(page.locator('app-item-card').first()).toBeVisible();
      await expect(modeBar(page)).toContainText(`${day} ${time}`);
      await page.reload();
      await expect(modeBar(page)).toContainText(`${day} ${time}`);
      await expect(page.locator('app-item-card').first()).toBeVisible();
    });
  });

test('in the last hour of an evening, without any time for later, a store in the list still takes an order for now', async ({
  page,
}) => {
  const today = new Date().toLocaleDateString('sv', { timeZone: 'Asia/Singapore' });
  await page.route(/slots\.json/, async (route) => {
    const { data } = await (await route.fetch()).json();
    const isOfToday = route.request().url().includes(`date=${today}`);
    const later = data.filter(({ startDate }: { startDate?: string }) => startDate !== today);
    await route.fulfill({ json: { data: isOfToday ? [] : later } });
  });
  await page.goto('/crm/brand/10/directory');
  await page.getByTestId('select-store').filter({ hasText: 'Marina' }).click();
  await expect(timeDialog(page).getByRole('radio', { name: 'Now' })).toBeChecked();
  await button(timeDialog(page), 'Confirm').click();
  await expect(modeBar(page)).toContainText(/Takeaway:\sNow/);
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('slots that fail are told, end the wait, and can be asked for again', async ({ page, problems }) => {
  problems.expect('slots.json');
  problems.expect('The guest is told');
  const slots = /slots\.json.*type=time/;
  await page.route(slots, (route) =>
    route.fulfill({ status: 500, json: { message: 'The slots are down.' } }),
  );
  await askForAnotherTime(page);
  await expect(page.getByRole('alertdialog')).toContainText('The slots are down.');
  await page.getByRole('alertdialog').getByRole('button').click();
  const dialog = timeDialog(page);
  await expect(dialog.locator('.ui-spinner')).toHaveCount(0);
  await expect(dialog.getByRole('button', { name: 'Confirm' })).toBeDisabled();

  await page.unroute(slots);
  await dialog.getByRole('button', { name: 'Try again' }).click();
  await expect(timeField(dialog)).toBeEnabled();
});

test('a menu without a mode asks for one, also when it first failed to load, and opens in it', async ({
  page,
  problems,
}) => {
  problems.expect('menu/store/710');
  await page.route('**/menu/store/710.json*', (route) => route.abort(), { times: 1 });
  await page.goto('/order/store/710/mode/pickup?brandId=72');
  await page.getByRole('button', { name: 'Reload' }).click();
  const modes = page.getByRole('dialog', { name: 'Choose an option' });
  await expect(modes.getByRole('button', { name: 'Close' })).toHaveCount(0);
  await modes.getByRole('button', { name: 'Takeaway' }).dblclick({ delay: 60 });
  await expect(page).toHaveURL(/\/order\/store\/710\/mode\/takeaway\?/);
  await expect(modes).toBeHidden();
  await expect(modeBar(page)).toContainText(/Takeaway:\sNow/);
});

test('an order for later goes only to a store that takes it, and is never made now without a word', async ({
  page,
  context,
}) => {
  // Who hides the position is asked about it above the stores.
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  const noon = `${tomorrow({ day: '2-digit' })} ${tomorrow({ month: 'short' })} 12:30 PM`;
  const store = (name: string) => page.getByTestId('select-store').filter({ hasText: name }).first();
  await page.goto('/home/brand/10');
  await page.getByRole('button', { name: 'Order Now' }).first().click();
  await modeBar(page).getByRole('button').first().click();
  await page.locator('app-schedule-choice').getByText('Schedule for later').click();
  await page.getByRole('button', { name: 'Confirm' }).click();

  await store('Satay').click();
  const dialog = timeDialog(page);
  await expect(dialog).toContainText('This store takes orders for now only.');
  await expect(dialog.getByRole('radio')).toHaveCount(1);
  await dialog.getByRole('button', { name: 'Close' }).click();

  // The next store still knows that the guest means later.
  await store('Marina').click();
  await pickTomorrowAt(page, '12:30 PM');
  await dialog.getByRole('button', { name: 'Confirm' }).click();
  await expect(modeBar(page)).toContainText(noon);

  // Only the store changes, and the other one can't keep the time.
  await modeBar(page).getByRole('button', { name: 'Marina' }).click();
  await store('Satay').click();
  await dismiss(page, `This store can't take your order for ${noon}. It has been changed to: Now.`);
  await expect(modeBar(page)).toContainText(/Takeaway:\sNow/);

  await page.goBack();
  await expect(modeBar(page)).toContainText(noon);
  await page.locator('app-item-card').filter({ hasText: 'Salmon Chirashi' }).locator('.add-btn').click();
  await openCheckout(page);
  await payCash(page);
  const order = await page.request.get(`/api/v1/menu/order/${await landedId(page)}.json`);
  expect((await order.json()).data).toMatchObject({ storeId: 101, status: 'scheduled' });
});

test("an order that only the brand's own way lets the guest make ahead is for tomorrow also by the bag of its home", async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  await fillCart(page, `${menuOf(700)}?brandId=70`, ['Nasi Lemak']);
  await modeBar(page).getByRole('button').first().click();
  await page.locator('app-schedule-choice').getByText('Schedule for later').click();
  await button(page, 'Confirm').click();
  await page.getByTestId('select-store').filter({ hasText: 'Bayfront' }).first().click();
  await pickTomorrowAt(page, '12:30 PM');
  await button(timeDialog(page), 'Confirm').click();
  await expect(modeBar(page)).toContainText('12:30');
  // The dialog closes by a step back, which would take back an address that is opened meanwhile.
  await expect(page).not.toHaveURL(/modal/);
  await page.goto('/home/brand/70');
  // An advertisement
  await button(modal(page), 'Close').click();
  await passCart(page);
  await expect(page.locator('app-mode-card')).toContainText('12:30');
});

test('a dish that is not made at another time is asked about at the change, and a time that has passed on the way by the bag', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  await page.clock.install();
  const chooseTime = async (time: string) => {
    await modeBar(page).getByRole('button').first().click();
    await page.locator('app-schedule-choice').getByText('Schedule for later').click();
    await button(page, 'Confirm').click();
    await page.getByTestId('select-store').filter({ hasText: 'Marina' }).first().click();
    await pickTomorrowAt(page, time);
    await button(timeDialog(page), 'Confirm').click();
  };
  await page.goto(menuOf(101));
  await chooseTime('9:00 AM');
  await expect(modeBar(page)).toContainText('9:00 AM');
  await page.getByRole('tab', { name: 'Breakfast & Bakery' }).click();
  await page.locator('app-item-card').filter({ hasText: 'Sunrise Breakfast' }).locator('.add-btn').click();
  await expect(bag(page)).toContainText('1');
  await chooseTime('12:30 PM');
  const question = page.locator('app-clear-invalid-cart-item-confirm-dialog');
  await expect(question).toContainText('Sunrise Breakfast');
  await button(question, 'Stay').click();
  await expect(bag(page)).toContainText('1');

  await goWithin(page, '/home/brand/10');
  await page.clock.fastForward('37:00:00');
  await bag(page).click();
  await expect(page.getByText('The time you have selected has expired')).toBeVisible();
});

test('a delivery for tomorrow keeps its time and dishes whatever address it goes to', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  const addAddress = async (floor: string) => {
    await button(page, 'Add a new address').click();
    await button(page, 'Confirm location').click();
    await page.getByLabel('Floor and unit').fill(floor);
    await button(page, 'Save address').click();
  };
  const time = new RegExp(`Delivery:\\s.*${tomorrow({ day: 'numeric' })}.* 12:35`);
  const isDeliveredTo = async (address: string) => {
    await expect(page).toHaveURL(/mode\/delivery\?/);
    for (const text of [address, time]) await expect(modeBar(page)).toContainText(text);
  };
  const changeAddress = (shown: string) => modeBar(page).getByRole('button', { name: shown }).click();
  await fillCart(page, signedIn(menuOf(101), ownMember()));
  await changeToDelivery(page, 'Schedule for later');
  await addAddress('21-03');
  await expect(timeField(timeDialog(page))).toBeEnabled();
  if (await timeDialog(page).locator('mat-select').count())
    await expect(button(timeDialog(page), 'Confirm')).toBeDisabled();
  await pickTomorrowAt(page, '12:35 PM');
  await button(timeDialog(page), 'Confirm').click();
  await isDeliveredTo('#21-03');

  await changeAddress('#21-03');
  await addAddress('30-01');
  await isDeliveredTo('#30-01');
  await changeAddress('#30-01');
  await savedAddress(page, 'Home').click();
  await isDeliveredTo('Marina Boulevard');
  await page.reload();
  await isDeliveredTo('Marina Boulevard');
  await expect(page.locator('.bag-count')).toHaveText('2');

  await openCheckout(page);
  await expect(page.locator('app-mode-card')).toContainText('12:35');
  await applyPayment(page, 'Cash');
  await placeOrderButton(page).click();
  const order = await page.request.get(`/api/v1/menu/order/${await landedId(page)}.json`);
  expect((await order.json()).data).toMatchObject({ type: 'delivery', status: 'scheduled' });
  await expect(page.locator('app-order-card')).toContainText('12:35');
});

test('who steps back from an address before its times have come is asked for one only at the next', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  const showDialog = await holdTimeDialog(page);
  await page.goto(signedIn(menuOf(101), ownMember()));
  await changeToDelivery(page, 'Schedule for later');
  const isAnswered = page.waitForResponse('**/availability.json*');
  await savedAddress(page, 'Home').click();
  await isAnswered;
  await button(modal(page), 'Back').click();
  await showDialog();
  await page.waitForLoadState('networkidle');

  await savedAddress(page, 'Office').click();
  await pickTomorrowAt(page, '12:35 PM');
  await button(timeDialog(page), 'Confirm').click();
  await expect(modeBar(page)).toContainText('Raffles Place');
  await expect(timeDialog(page)).toHaveCount(0);
});

test('a delivery that only the brand takes for tomorrow stays so for a guest who goes home right after changing the address', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  const deliverTo = async (address: string) => {
    await savedAddress(page, address).click();
    await page.locator('app-store-card').getByText('Forkly City Bayfront').click();
  };
  await page.goto(signedIn(`${menuOf(700)}?brandId=70`, ownMember()));
  await changeToDelivery(page, 'Schedule for later');
  await deliverTo('Home');
  await pickTomorrowAt(page, '12:35 PM');
  await button(timeDialog(page), 'Confirm').click();
  await expect(page).toHaveURL(/mode\/delivery\?/);
  await page.reload();
  await modeBar(page).getByRole('button', { name: 'Marina Boulevard' }).click();
  await deliverTo('Office');
  // The menu comes a moment after the address has closed.
  await page.evaluate(async () => {
    while (location.href.includes('modal')) await new Promise((done) => setTimeout(done));
    history.pushState(null, '', '/home/brand/70');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect(page).toHaveURL(/mode\/delivery\?/);
  await expect(page.locator('app-item-card').first()).toBeVisible();
  await expect(modeBar(page)).toContainText('Raffles Place');
  await expect(modeBar(page)).toContainText('12:35');
});

test("a store in another zone goes by its own clock, also after a reload: the chosen time stays, and so does its hour's price", async ({
  page,
}) => {
  const chirashi = page.locator('app-item-card').filter({ hasText: 'Salmon Chirashi' });
  const zone = farZone();
  const happyHours = { id: 1, name: 'Happy hours', level: 2, openings: hoursFromNow(-180, 240, zone) };
  const priceRules = [happyHours, { id: 2, name: 'All day', level: 1 }];
  const store = await ownStore(page.request, 326, { timezone: `GMT${zone}`, menu: { priceRules } });
  await page.goto(menuOf(store));
  await expect(chirashi).toContainText('15.90');
  await chirashi.locator('.add-btn').click();
  await openCheckout(page);
  await page.locator('app-mode-card').getByRole('button', { name: /time/i }).click();
  await page.getByRole('combobox', { name: 'Select a time' }).click();
  await page.getByRole('option').filter({ hasNotText: 'ASAP' }).first().click();
  await page.getByRole('button', { name: 'Continue' }).click();
  const chosen = page.locator('app-mode-card').getByText(/^\d\d \w+ \d+:\d\d [AP]M$/);
  const time = await chosen.innerText();

  await page.goto(menuOf(store));
  for (const visit of ['a new visit', 'a reload']) {
    await expect(modeBar(page), visit).toContainText(time);
    await expect(chirashi, visit).toContainText('15.90');
    await expect(bag(page), visit).toContainText('15.90');
    await page.reload();
  }
});

test('a catering order waits, with its time and place, for a guest who looks elsewhere; the next one is ordinary', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  const store = (name: string) => page.getByTestId('select-store').filter({ hasText: name });
  const chooseNow = async () => {
    await page.locator('app-schedule-choice').getByText('Now').click();
    await page.getByRole('button', { name: 'Confirm' }).click();
  };
  const orderTakeaway = async () => {
    await page.getByRole('button', { name: 'Order Now' }).first().click();
    await page.locator('app-mode-store-selector-page').getByText('Takeaway', { exact: true }).click();
    await chooseNow();
    await store('Bayfront').click();
    await expect(modeBar(page)).toContainText(/Takeaway:\sNow/);
  };
  await page.goto('/order/store/700/mode/catering?brandId=70');
  await page.locator('app-item-card').filter({ hasText: 'Salmon Chirashi' }).locator('.add-btn').click();
  await modeBar(page).getByRole('button').first().click();
  await chooseNow();
  // Whatever is known of the store has come with the list.
  await page.route('**/store/store/704.json*', (route) => route.abort());
  await store('Tampines').click();
  await pickTomorrowAt(page, '12:00', page.locator('app-time-selection-page'));
  await page.getByRole('button', { name: 'Continue' }).click();
  const noon = `${tomorrow({ day: '2-digit' })} ${tomorrow({ month: 'short' })} 12:00`;
  await expect(modeBar(page)).toContainText(noon);
  await expect(bag(page)).toContainText('1');

  // "Order Now" would lead back to the dishes.
  await page.goto('/order/store/700/mode/takeaway?brandId=70');
  await expect(modeBar(page)).toContainText('Takeaway');
  await expect(bag(page)).toBeHidden();
  await goWithin(page, '/home/brand/70');
  await expect(modeBar(page)).toContainText(noon);
  await page.reload();
  await closePopup(page);
  await bag(page).click();
  await page.getByRole('button', { name: 'Checkout' }).click();
  for (const text of ['4 Tampines Central', noon])
    await expect(page.locator('app-mode-card')).toContainText(text);
  await payCash(page);
  const order = await page.request.get(`/api/v1/menu/order/${await landedId(page)}.json`);
  expect((await order.json()).data).toMatchObject({
    storeId: 700,
    type: 'catering',
    pickupStore: { id: 704 },
  });
  await page.goto('/home/brand/70');
  await orderTakeaway();
});

test('a catering order that is picked up needs no address, also where riders need a complete one', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  await page.goto(menuOf(412, 'catering'));
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
  await bag(page).click();
  await page.getByRole('button', { name: /dining preference/i }).click();
  await page.locator('app-schedule-choice').getByText('Now').click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await page.getByTestId('select-store').click();
  await pickTomorrowAt(page, '12:00', page.locator('app-time-selection-page'));
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Checkout' }).click();
  await payCash(page);
  await landedId(page);
});

test('a delivered catering order asks for another address once its own was deleted, and for another time once that has passed', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  const deliverTo = async (address: string) => {
    const choice = page.locator('app-mode-store-selector-page');
    await choice.getByText('Delivery', { exact: true }).click();
    await choice.getByText('Now').click();
    await button(page, 'Confirm').click();
    await savedAddress(page, address).click();
    await pickTomorrowAt(page, '12:00', page.locator('app-time-selection-page'));
    await button(page, 'Continue').click();
  };
  await page.clock.install();
  await page.goto(signedIn(`${menuOf(700, 'catering')}?brandId=70`, ownMember()));
  await page.locator('app-item-card').filter({ hasText: 'Salmon Chirashi' }).locator('.add-btn').click();
  await modeBar(page).getByRole('button').first().click();
  await deliverTo('Home');
  await modeBar(page).getByRole('button', { name: 'Marina Boulevard' }).click();
  await button(page, 'Delete: Home').click();
  await button(page, 'Delete').click();
  await expect(savedAddress(page, 'Home')).toHaveCount(0);
  await button(page, 'Close').click();

  await bag(page).click();
  await button(page, /dining preference/i).click();
  await deliverTo('Office');
  await button(page, 'Checkout').click();
  await expect(page.locator('app-mode-card')).toContainText('Deliver to:');
  await expect(page.locator('app-mode-card')).not.toContainText('Marina Boulevard');

  await page.clock.fastForward('37:00:00');
  await page.goBack();
  await expect(page.getByText('The time you have selected has expired')).toBeVisible();
});

test('where nobody caters, a link to catering leads to the takeaway of that store', async ({ page }) => {
  await page.goto(menuOf(101, 'catering'));
  await button(page, 'Change dining mode').click();
  await button(page, 'Takeaway').click();
  await expect(page).toHaveURL(/\/order\/store\/101\/mode\/takeaway/);
  await expect(modeBar(page)).toContainText(/Takeaway:\sNow/);
  await expect(page.locator('app-item-card').first()).toBeVisible();
});

test("another store's slots that come late leave the time of the order as it is", async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
  // Orchard rests on Mondays.
  const store = await ownStore(page.request, 102, { openings: { always: true } });
  await openMarinaForTomorrow(page);
  await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).locator('.add-btn').click();
  await expect(bag(page)).toContainText('1');
  let answer = () => {};
  const isHome = new Promise<void>((resolve) => (answer = resolve));
  // It cooks in the evening only.
  const evening = { id: 7, startTime: '17:00', endTime: '17:30', used: 0, quota: 9 };
  await page.route(/slots\.json.*type=time/, (route) =>
    isHome.then(() => route.fulfill({ json: { data: [evening] } })),
  );
  const asked = page.waitForRequest(/slots\.json.*type=time/);
  await goWithin(page, menuOf(store));
  await asked;
  await goWithin(page, '/home/brand/10');
  await expect(bag(page)).toContainText('1');
  const answered = page.waitForResponse(/slots\.json.*type=time/);
  answer();
  await (await answered).finished();
  await page.unroute(/slots\.json.*type=time/);
  await passCart(page);
  await expect(page.locator('app-mode-card')).toContainText('12:30 PM');
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});
