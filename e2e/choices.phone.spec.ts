import type { Page } from '@playwright/test';
import { watchSettling } from './settling';
import { checkAccessibility, expect, test } from './shop';
import { bag, menuOf, modal } from './steps';

const button = (page: Page, name: string | RegExp) => modal(page).getByRole('button', { name });
const searchField = (page: Page) => page.getByRole('combobox', { name: 'Search for your favourite item' });

async function tapDish(page: Page, category: string, name: string): Promise<void> {
  await page.getByRole('tab', { name: category }).click();
  await page.locator('app-item-card').getByRole('button', { name, exact: true }).click();
}

/** Types as a guest does, and moves the clock over the pause that the search waits for. */
async function search(page: Page, text: string): Promise<void> {
  await searchField(page).fill(text);
  await page.clock.runFor(600);
}

test('variations and modifiers each end as one line at the right price', async ({ page }) => {
  await page.goto(menuOf(414));
  await tapDish(page, 'Drinks', 'Kopi');
  await button(page, 'Large').click();
  await expect(button(page, 'Confirm')).toBeDisabled();
  await button(page, 'Iced').click();
  await expect(modal(page)).toContainText('$ 5.20');
  await checkAccessibility(page, '.aux-container');
  await button(page, 'Confirm').click();
  await expect(modal(page)).toBeHidden();

  await tapDish(page, 'Small Plates', 'Sea Salt Fries');
  await checkAccessibility(page, '.aux-container');
  await button(page, /to share/).dblclick({ delay: 60 });
  await expect(modal(page)).toBeHidden();

  await tapDish(page, 'Rice Bowls', 'Chicken Katsu Curry');
  await checkAccessibility(page, '.aux-container');
  await button(page, 'ADD TO MY CART').press('Enter');
  await expect(modal(page).getByRole('group', { name: 'How spicy?' })).toBeFocused();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Space');
  await button(page, 'Avocado').click();
  await button(page, 'Confirm').dblclick({ delay: 60 });
  await expect(modal(page)).toBeHidden();
  await expect(page).toHaveURL(menuOf(414));
  await expect(bag(page)).toContainText('3');

  // Nothing carries over, and a reload inside the dialog loses nothing.
  await tapDish(page, 'Rice Bowls', 'Chicken Katsu Curry');
  await expect(button(page, 'Mild')).toHaveAttribute('aria-pressed', 'false');
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.reload();
  await expect(page.getByRole('button', { name: /^Cart 3\b.*29\.60/ })).toBeVisible();
  await expect(modal(page)).toBeHidden();
  await page.goBack();
  await expect(page).not.toHaveURL(menuOf(414));
  await page.goForward();
  await expect(page).toHaveURL(menuOf(414));
  await expect(modal(page)).toBeHidden();
});

test('the search keeps its text and results behind a dish, and its history to the store', async ({
  page,
}) => {
  await page.clock.install();
  await page.goto(menuOf(349));
  await page.locator('.search-btn').click();
  await search(page, 'c');
  await expect(modal(page)).toContainText(/\d{3} result\(s\) - "c"/);
  await search(page, 'chi');
  await expect(page.getByRole('option').first()).toContainText('Chicken');
  await searchField(page).press('Enter');
  await expect(page.getByRole('option')).toHaveCount(0);
  await checkAccessibility(page, '.aux-container');

  const cards = modal(page).locator('app-item-card');
  const drawn = await cards.count();
  await cards.last().scrollIntoViewIfNeeded();
  await cards.nth(drawn).click();
  await expect(page).toHaveURL(/dialog\/alacarte/);
  await page.goBack();
  await expect(searchField(page)).toHaveValue('chi');
  await expect(cards.nth(drawn)).toBeInViewport();

  await search(page, 'pizza');
  await expect(modal(page)).toContainText('We are unable to find any items matching "pizza"');
  await page.goto(`${menuOf(349)}?openSearchItemDialog`);
  await modal(page).getByRole('button', { name: 'chi', exact: true }).click();
  await expect(cards.first()).toBeVisible();

  await page.goto(`${menuOf(330)}?openSearchItemDialog`);
  await search(page, 'feast');
  await page.getByRole('option', { name: 'Family Feast' }).click();
  await button(page, 'Clear search').click();
  await expect(modal(page).locator('.ui-chip')).toHaveText(['Family Feast']);
});

test('wine from the search asks what the menu asks before it can be ordered', async ({ page }) => {
  await page.clock.install();
  await page.goto(menuOf(310));
  await button(page, 'Close').click();
  await page.locator('.search-btn').click();
  await search(page, 'orange wine');
  await searchField(page).press('Enter');
  const question = page.locator('.confirm-dialog');
  const answer = async (asked: RegExp, name: string) => {
    await expect(question).toHaveText([asked]);
    await question.getByRole('button', { name }).click();
  };
  await button(page, 'Orange Wine').click();
  await answer(/with food only/, 'Ok');
  await answer(/18 or older/, 'Cancel');
  await expect(question).toHaveCount(0);
  await button(page, 'Orange Wine').click();
  await answer(/18 or older/, 'Ok');
  await button(page, 'Orange Wine').dblclick({ delay: 60 });
  await expect(modal(page)).toBeHidden();
  await expect(bag(page)).toContainText('1');
});

test('a set at a table asks for the table first', async ({ page }) => {
  await page.goto(menuOf(101, 'byod'));
  await expect(page).toHaveURL(/input-table-no/);
  await page.goBack();
  await tapDish(page, 'Sets & Sharing', 'Forkly Bento');
  await expect(page).toHaveURL(/input-table-no/);
});

test('without a line the dialogs of dishes still add, and the search opens once it is back', async ({
  page,
  context,
  problems,
}) => {
  problems.allow('ERR_INTERNET_DISCONNECTED');
  problems.allow('dynamically imported module');
  const settled = await watchSettling(page);
  await page.goto(menuOf(310));
  await button(page, 'Close').click();
  await page.getByRole('tab', { name: 'Rice Bowls' }).click();
  await settled();
  await context.setOffline(true);
  await tapDish(page, 'Rice Bowls', 'Chicken Katsu Curry');
  await button(page, 'Fiery').click();
  await button(page, 'Confirm').click();
  await expect(bag(page)).toContainText('1');

  await page.locator('.search-btn').click();
  await expect(page.getByText("We can't reach the server")).toBeVisible();
  await context.setOffline(false);
  await page.locator('.search-btn').click();
  await expect(searchField(page)).toBeFocused();
});
