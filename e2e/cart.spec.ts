/*
 * Changes the cart as a guest or member would, and checks that it reaches the checkout intact and
 * outlasts reloads, full storage and visits to other menus. Tests start at a store's menu, add
 * dishes, open the cart and read its text, where the sums also prove the quantities. Where the
 * order goes to the backend, the body of the calculation request is checked too. Dishes belong to
 * the store they were added at, and the last tests follow the bag between menus and homes to show
 * it.
 */
import type { Locator, Page } from '@playwright/test';
import { checkAccessibility, expect, signedIn, test } from './shop';
import { goWithin } from './steps';

const menuOf = (store: number) => `/order/store/${store}/mode/takeaway`;
/**
 * Leaves out a cart that is in the document but not shown, so that the text is read from the one
 * the guest sees.
 */
const cart = (page: Page) => page.locator('app-cart:visible');
const line = (page: Page, name: string) => cart(page).locator('.cart-line').filter({ hasText: name });
const button = (place: Page | Locator, name: string | RegExp) => place.getByRole('button', { name });
/**
 * Matches a Material dialog as well as a native one, since either may ask the guest.
 */
const question = (page: Page) => page.locator('mat-dialog-container, dialog');

async function addDish(page: Page, category: string, name: string): Promise<void> {
  await page.getByRole('tab', { name: category }).click();
  // The exact name keeps a dish from being mistaken for one whose longer name contains it.
  await page.locator('app-item-card').getByRole('button', { name, exact: true }).click();
}

async function openCart(page: Page): Promise<void> {
  await page.locator('.bag-btn').click();
  await expect(cart(page)).toBeVisible();
}

test('a guest changes the cart, and takes it to the checkout', async ({ page }) => {
  // What an earlier table bill and a repayment leave in the address
  await page.goto(`${menuOf(101)}?overrideMode=true&repayment=6012`);
  await addDish(page, 'Small Plates', 'Pan-fried Gyoza');
  await addDish(page, 'Small Plates', 'Charred Corn');
  await openCart(page);

  // Both clicks count here: one portion becomes three, and "One fewer" leaves two. At 7.80 each
  // that is 15.60, and the corn at 5.80 brings the total to 21.40. "Items 2" thus counts lines,
  // not portions.
  await button(line(page, 'Gyoza'), 'One more').dblclick();
  await button(line(page, 'Gyoza'), 'One fewer').click();
  await expect(line(page, 'Gyoza')).toContainText('$ 15.60');
  await expect(cart(page)).toContainText(/Items 2\s*Total\s*\$ 21\.40/);
  await checkAccessibility(page, 'app-cart');

  // Taking away the last portion asks first, and "Cancel" must keep the line. The question has to
  // be gone before "Delete" asks again, or the next tap could meet the old dialog.
  await button(line(page, 'Corn'), 'One fewer').click();
  await button(question(page), 'Cancel').click();
  await expect(question(page)).toBeHidden();
  await button(line(page, 'Corn'), 'Delete').click();
  await button(question(page), 'OK').click();
  await expect(line(page, 'Corn')).toBeHidden();

  const calculation = page.waitForRequest(/menu\/calculate\.json/);
  await button(cart(page), 'Checkout').dblclick({ delay: 60 });
  // The full address is compared, so overrideMode and repayment from the opening address must not
  // have come along.
  await expect(page).toHaveURL('/order/store/101/checkout?back=true');
  // Two portions at 7.80 make 15.6. The list must have exactly one entry, which shows that the
  // deleted corn isn't sent.
  expect((await calculation).postDataJSON()).toMatchObject({ total: 15.6, orderitems: [{ quantity: 2 }] });
});

test('a long cart opens with all its lines', async ({ page }) => {
  await page.goto(menuOf(900));
  // Three styles of four foods give twelve different dishes, hence the twelve lines expected
  // below.
  for (const style of ['Grilled', 'Steamed', 'Crispy'])
    for (const food of ['Aubergine', 'Salmon', 'Prawn', 'Chicken'])
      await page
        .locator('app-item-card')
        .getByRole('button', { name: `${style} ${food}`, exact: true })
        .first()
        .click();
  await openCart(page);
  await expect(cart(page).locator('.cart-line')).toHaveCount(12);
});

test.describe('on a phone', { tag: '@phone' }, () => {
  test('a suggestion lifts the cart over the minimum, and a loyalty id goes with the order', async ({
    page,
  }) => {
    await page.goto(menuOf(400));
    await addDish(page, 'Small Plates', 'Prawn Tempura');
    await openCart(page);
    await button(page, 'Checkout').click();
    await expect(question(page)).toContainText('Your order is below $15.');
    await button(question(page), 'OK').click();
    // The double tap must add the suggestion once; a second portion would lift the total above
    // 15.70.
    await button(page, /Three Dango/).dblclick({ delay: 60 });
    await expect(cart(page)).toContainText(/Items 2\s*Total\s*\$ 15\.70/);

    await button(page, 'Link zeppa ID').click();
    const field = page.getByLabel('Enter your zeppa ID');
    // The first id has 14 digits and fails on its length. The second has the full 15 and is still
    // refused, with another message, so the two checks can be told apart.
    for (const [id, error] of [
      ['91234000001234', 'should contain 15 numbers'],
      ['912340000000000', 'your zeppa ID is incorrect'],
    ] as const) {
      await field.fill(id);
      await field.press('Enter');
      await expect(cart(page)).toContainText(error);
    }
    await checkAccessibility(page);
    await field.fill('912340000012345');
    await field.press('Enter');
    await expect(cart(page)).toContainText('ID: 912340000012345');

    const calculation = page.waitForRequest(/menu\/calculate\.json/);
    await button(page, 'Checkout').click();
    expect((await calculation).postDataJSON()).toMatchObject({ total: 15.7, memberCode: '912340000012345' });
  });

  test('a device that fills up between two dishes loses neither on the way home and back', async ({
    page,
  }) => {
    const count = page.locator('.bag-count');
    await page.goto(menuOf(101));
    await addDish(page, 'Small Plates', 'Pan-fried Gyoza');
    await expect(count).toHaveText('1');
    await page.evaluate(() => {
      // Both storages inherit this method, so from here on neither can be written, while the first
      // dish was added before. The change lasts as long as the document does; a page load would
      // undo it, so the test moves with goWithin.
      Storage.prototype.setItem = () => {
        throw new DOMException('Full', 'QuotaExceededError');
      };
    });
    await addDish(page, 'Small Plates', 'Charred Corn');
    await expect(count).toHaveText('2');
    await goWithin(page, '/home/brand/10');
    await button(page, 'Order Now').click();
    await expect(page).toHaveURL(/store\/101\/mode/);
    await openCart(page);
    // A list of patterns demands exactly these two lines in this order.
    await expect(page.locator('.cart-line')).toHaveText([/Gyoza/, /Corn/]);
  });

  test('a swipe uncovers the button that deletes a whole line, and a reload keeps the rest', async ({
    page,
  }) => {
    await page.goto(menuOf(101));
    await addDish(page, 'Small Plates', 'Pan-fried Gyoza');
    await addDish(page, 'Small Plates', 'Charred Corn');
    await openCart(page);
    const gyoza = line(page, 'Gyoza');
    await button(gyoza, 'One more').click();

    // From the plus button, which the swipe must not press
    const { x, y } = (await button(gyoza, 'One more').boundingBox())!;
    // The swipe is sent as raw touch events over the DevTools protocol, which works in Chromium
    // alone.
    const finger = await page.context().newCDPSession(page);
    // The finger goes down on the plus button and moves 30, then 150 pixels to the left. touchEnd
    // has no distance and so sends an empty list of points, as no finger is left on the screen.
    for (const [type, left] of [
      ['touchStart', 0],
      ['touchMove', 30],
      ['touchMove', 150],
      ['touchEnd'],
    ] as const)
      await finger.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: left === undefined ? [] : [{ x: x + 16 - left, y: y + 16 }],
      });
    // Still two portions: had the swipe pressed the plus button, three would cost 23.40.
    await expect(gyoza).toContainText('$ 15.60');
    await gyoza.locator('.swipe-delete').click();
    await button(question(page), 'OK').click();
    await expect(gyoza).toBeHidden();

    // By way of the menu, back to the cart.
    await page.reload();
    await expect(cart(page)).toContainText(/Items 1\s*Total\s*\$ 5\.80/);
  });
});

test(
  'a look at another menu keeps the bag with its cart, and each dish with its store',
  { tag: '@desktop' },
  async ({ page }) => {
    const bag = page.locator('.bag-btn');
    const add = (name: string) =>
      page.locator('app-item-card').filter({ hasText: name }).first().locator('.add-btn').click();
    const goHome = async () => {
      await page.locator('.navbar-menu-btn').filter({ hasText: 'Home' }).click();
      await expect(page).toHaveURL(/\/home\/brand\/10/);
    };
    await page.goto(`${menuOf(414)}?brandId=10`);
    await add('Nasi Lemak');
    await expect(bag).toContainText('1');
    await goWithin(page, `${menuOf(510)}?brandId=10`);
    // The dish belongs to store 414, so the bag is hidden at 510 and shows again on the home.
    await expect(bag).toBeHidden();
    await goHome();
    await expect(bag).toContainText('1');

    await page.goBack();
    await expect(bag).toBeHidden();
    await add('Paella for One');
    // This is the paella alone; with the Nasi Lemak from the other store, at 8.90, the sum would
    // be 26.40.
    await expect(bag).toContainText('17.50');
    await goHome();
    await bag.click();
    // The bag on the home now leads to 510, where the latest dish was added, and no longer to 414.
    await expect(page).toHaveURL(new RegExp(menuOf(510)));
    await expect(line(page, 'Paella for One')).toBeVisible();
    await expect(line(page, 'Nasi Lemak')).toBeHidden();
  },
);

test(
  'every home has the same bag after a look at another menu, and "Menu" leads to its dishes',
  { tag: '@desktop' },
  async ({ page }) => {
    // The brand asks how and where before it shows a menu.
    await page.route('**/asset/init.json*', async (route) => {
      // Fetches the real answer and changes one setting in it, so the rest of the page's context
      // stays as the backend gives it.
      const json = await (await route.fetch()).json();
      json.data.context.brand.orderModeSelection = 'beforeMenu';
      await route.fulfill({ json });
    });
    const bag = page.locator('.bag-btn');
    await page.goto(menuOf(414));
    await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
    await expect(bag).toContainText('1');
    for (const home of [
      '/home/store/101',
      '/home/brand/10',
      '/crm/brand/10/home',
      '/app/ordering/brand/10',
    ]) {
      // Each round looks at the other menu again, so that the latest menu seen is never the one
      // with the dishes when a home is opened.
      await goWithin(page, menuOf(510));
      await expect(bag).toBeHidden();
      await goWithin(page, home);
      // The address is passed as the message, so a failure tells which home it was.
      await expect(bag, home).toContainText('1');
      await page.locator('.navbar-menu-btn').filter({ hasText: 'Menu' }).click();
      await expect(page, home).toHaveURL(new RegExp(menuOf(414)));
      await expect(bag, home).toContainText('1');
    }
    await bag.click();
    await expect(line(page, 'Nasi Lemak')).toBeVisible();
  },
);

test("a member's bag has no sum of the dishes at another menu", { tag: '@desktop' }, async ({ page }) => {
  const bag = page.locator('.bag-btn');
  await page.goto(signedIn(menuOf(407)));
  await expect(bag).toContainText('$ 0.00');
  await goWithin(page, menuOf(414));
  await addDish(page, 'Rice Bowls', 'Nasi Lemak');
  await expect(bag).toContainText('$ 8.90');
  await page.goBack();
  await expect(page).toHaveURL(menuOf(407));
  // The bag stays visible for a member even when empty, so it must return to zero here and not
  // carry the 8.90 over from store 414.
  await expect(bag).toContainText('$ 0.00');
});
