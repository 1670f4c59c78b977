/*
 * Builds set meals in the dialog of the menu as a guest on a phone would, and checks what reaches
 * the cart. openMenu installs a clock and opens a store, openDish opens the dialog from an item's
 * card, and tap presses buttons in it by name. The order matters: tap moves the page's clock on,
 * so the clock has to be installed first. Prices in buttons and cart lines show whether the
 * choices were counted right.
 */
import type { Page } from '@playwright/test';
import { checkAccessibility, expect, test } from './shop';
import { button, modal } from './steps';

const group = (page: Page, name: string) => modal(page).getByRole('group', { name });
const lines = (page: Page) => page.locator('app-cart:visible .cart-line');

/**
 * The clock goes in before the page opens, so that timers started during loading run on it too.
 */
async function openMenu(page: Page, store: number, mode = 'takeaway'): Promise<void> {
  await page.clock.install();
  await page.goto(`/order/store/${store}/mode/${mode}`);
}

async function openDish(page: Page, name: string | RegExp): Promise<void> {
  await button(page.locator('app-item-card'), name).click();
}

/** With a pause after each, or the next would count as half of a double tap. */
async function tap(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  // Each name is looked up only after the button before it has been pressed, so one call can walk
  // through several steps of a dialog. The 500 ms pass on the page's clock, and the test hardly
  // waits for them.
  for (const name of names) {
    await button(modal(page), name).click();
    await page.clock.runFor(500);
  }
}

test('a feast is led to what it lacks, survives a step back, and is edited from the cart', async ({
  page,
}) => {
  await openMenu(page, 330);
  await openDish(page, 'Family Feast');
  // Pressed with nothing chosen, the button adds nothing but moves the focus to the first group
  // that lacks a choice: Dishes now, Drink once three dishes are chosen.
  await tap(page, 'ADD TO MY CART');
  await expect(group(page, 'Dishes')).toBeFocused();
  await tap(page, 'Pepper steak', 'Soy eggs', 'Jasmine rice', 'ADD TO MY CART');
  await expect(group(page, 'Drink')).toBeFocused();
  // The modifiers have an address of their own, so going back leaves them and not the whole
  // dialog, with the choices so far still counted.
  await tap(page, 'Lime juice', /^Modifier/);
  await expect(page).toHaveURL(/segment-modifiers/);
  await page.goBack();
  await expect(button(modal(page), /^Modifier/)).toBeInViewport();
  await expect(modal(page).locator('output')).toHaveText('$ 49.00');
  // Wherever the list has come to rest, a button may lie half under the heading of its group, and count as too small.
  await group(page, 'Dishes').evaluate((section) => section.scrollIntoView());
  await checkAccessibility(page, '.aux-container');
  // The first press doesn't add the feast yet: it leads to the modifier that is still open, and
  // "Well done" answers it.
  await tap(page, 'ADD TO MY CART', 'Well done', 'Confirm');
  // Two clicks 60 ms apart may add the feast only once. The list of a single pattern at the end of
  // the test holds the cart to exactly one line.
  await button(modal(page), 'ADD TO MY CART').dblclick({ delay: 60 });
  await expect(modal(page)).toBeHidden();

  await page.locator('.bag-btn').click();
  await button(lines(page), /^edit$/i).click();
  // Nobody pressed "No Need": a group that was passed over comes back from the cart as declined.
  await expect(button(modal(page), 'No Need')).toHaveAttribute('aria-pressed', 'true');
  await tap(page, 'Mango pudding', 'UPDATE');
  await expect(lines(page)).toHaveText([/\$ 52\.50.*Well done.*Mango pudding/s]);
});

test('a list that folds stays under the finger while it is chosen from', async ({ page }) => {
  await openMenu(page, 331);
  await openDish(page, 'Family Feast');
  const dishes = ['Stir-fried greens', 'Soy eggs', 'Chilli prawns'].map((name) => button(modal(page), name));
  // All places are measured before the first tap. Clicking the buttons themselves would follow
  // them wherever they move; a tap at a fixed point misses if the list shifts. A button at x 16, y
  // 200 and 60 high is tapped at 56, 230.
  const places = await Promise.all(dishes.map(async (dish) => (await dish.boundingBox())!));
  for (const { x, y, height } of places) await page.touchscreen.tap(x + 40, y + height / 2);
  for (const dish of dishes) await expect(dish).toHaveAttribute('aria-pressed', 'true');
});

test('equal hotpots share a line, and an edit keeps its quantity', async ({ page }) => {
  // The sum is part of the last button's name, so a wrong price already fails here.
  const addHotpot = async (...dishes: string[]) => {
    await openDish(page, /^Hotpot/);
    await tap(page, /^Hotpot for four/, 'Close', /^Continue/, /^Mala broth/, /^Continue/, ...dishes);
    await tap(
      page,
      /^Modify/,
      /^Large bowl/,
      'Confirm',
      /^Continue/,
      /^Continue/,
      'ADD TO MY CART - $ 67.00',
    );
    await expect(modal(page)).toBeHidden();
  };
  await openMenu(page, 332);
  // The first two hotpots differ only in the order of their dishes and become one line of 2 ×
  // 67.00 = 134.00. The third has soy eggs twice, so it stays a line of its own at 67.00.
  await addHotpot('Soy eggs', 'Stir-fried greens');
  await addHotpot('Stir-fried greens', 'Soy eggs');
  await addHotpot('Soy eggs', 'Soy eggs', 'Stir-fried greens');
  await page.locator('.bag-btn').click();
  await expect(lines(page)).toHaveCount(2);

  await button(lines(page).filter({ hasText: '$ 134.00' }), /^edit$/i).click();
  await tap(page, /^Continue/, /^Continue/);
  await checkAccessibility(page, '.aux-container');
  await tap(page, /^Continue/, /^Continue/, 'Mango pudding');
  await checkAccessibility(page, '.aux-container');
  // The pudding adds 3.50 to each of the two: 2 × 70.50 = 141.00. With the other hotpot the cart
  // comes to 141.00 + 67.00 = 208.00. Had the edit lost the quantity, the button would say 70.50.
  await tap(page, 'ADD TO MY CART - $ 141.00');
  await expect(page.locator('.bag-btn:visible, app-cart:visible').first()).toContainText('208.00');
});

test("a cake's message is edited, and a reload inside the dialog leaves the cart as it was", async ({
  page,
}) => {
  const line = (number: number) => modal(page).getByRole('textbox', { name: `line ${number}` });
  await openMenu(page, 330);
  await openDish(page, 'Celebration Cake');
  await tap(page, 'Chocolate', 'Message plaque');
  await line(1).fill('Happy birthday');
  await line(2).fill('Ann');
  await tap(page, 'Confirm', 'Edit Message');
  await expect(line(1)).toHaveValue('Happy birthday');
  await line(2).fill('Anne');
  await tap(page, 'Confirm', 'ADD TO MY CART');
  await expect(modal(page)).toBeHidden();

  await openDish(page, 'Celebration Cake');
  // A second cake starts empty; nothing of the one just added may show in it.
  await expect(button(modal(page), 'Chocolate')).toHaveAttribute('aria-pressed', 'false');
  await tap(page, 'Message plaque');
  await expect(line(1)).toBeEmpty();
  await page.goBack();
  await expect(button(modal(page), 'Chocolate')).toBeVisible();
  await page.reload();
  await expect(page.locator('.bag-btn')).toBeVisible();
  // The reload has dropped the half-made cake, so a step forward in the history must not open its
  // dialog again.
  await page.goForward();
  await expect(modal(page)).toBeHidden();
  await page.locator('.bag-btn').click();
  await expect(lines(page)).toHaveText([/\$ 40\.00.*Happy birthday.*Anne/s]);
});

test('a guest who only browses can read sets, and add nothing', async ({ page }) => {
  await openMenu(page, 330, 'view');
  // Each dish comes with the steps to its pepper steak: the feast shows it at once, the hotpot
  // only after a size and its third part.
  for (const [name, steps] of [
    ['Family Feast', []],
    [/^Hotpot/, [/^Hotpot for two/, '3. Dishes']],
  ] as const) {
    await openDish(page, name);
    await tap(page, ...steps, 'Modifier: Pepper steak');
    await expect(modal(page)).toContainText('Medium rare');
    // The first Close leaves the modifiers, the second the dish, which frees the menu for the next
    // round.
    await tap(page, 'Close');
    await expect(modal(page)).toContainText('Soy eggs');
    // A count of none would also hold for a dialog still empty, hence the wait for "Soy eggs" as
    // text before it.
    await expect(button(modal(page), /ADD TO|Continue|Soy eggs/)).toHaveCount(0);
    await tap(page, 'Close');
  }
});

test('a set can be put together in a window as low as page zoom leaves it', async ({ page }) => {
  // A window of 1280 by 1024 at a zoom of 400 % leaves 320 by 256.
  await page.setViewportSize({ width: 320, height: 256 });
  await openMenu(page, 330);
  await openDish(page, 'Celebration Cake');
  const [flavour, add] = [button(modal(page), /Strawberry/), button(modal(page), 'ADD TO MY CART')];
  for (const control of [flavour, add]) {
    await control.scrollIntoViewIfNeeded();
    // The ratio of 1 asks for the whole control within the window, and the click then fails if
    // something lies over it.
    await expect(control).toBeInViewport({ ratio: 1 });
    await control.click();
    await page.clock.runFor(500);
  }
  await expect(page.locator('.bag-btn')).toContainText('1');
});
