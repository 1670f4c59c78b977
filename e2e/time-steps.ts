import type { Locator, Page } from '@playwright/test';
import { expect } from './shop';
import { button, menuOf, modeBar } from './steps';

/** A part of tomorrow's date on the restaurants' clock. */
export function tomorrow(part: Intl.DateTimeFormatOptions): string {
  const date = new Date(Date.now() + 24 * 3_600_000);
  return date.toLocaleDateString('en-US', { timeZone: 'Asia/Singapore', ...part });
}

/** Another tab or app lies in front of the page, or no longer. */
export const turnAway = (page: Page, isHidden: boolean): Promise<void> =>
  page.evaluate((isHidden) => {
    Object.defineProperty(document, 'hidden', { configurable: true, value: isHidden });
    const visibilityState = isHidden ? 'hidden' : 'visible';
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: visibilityState });
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  }, isHidden);

/** The phone was locked for so many minutes. */
export async function sleep(page: Page, minutes: number): Promise<void> {
  await turnAway(page, true);
  await page.clock.fastForward(minutes * 60_000);
  await turnAway(page, false);
}

/** Keeps the code of the time dialog back until the function is called that this gives. It says when the page has got it. */
export async function holdTimeDialog(page: Page): Promise<() => Promise<void>> {
  let goOn = () => {};
  const hasWaited = new Promise<void>((resolve) => (goOn = resolve));
  let arrive = () => {};
  const hasArrived = new Promise<void>((resolve) => (arrive = resolve));
  await page.route('**/*.js', async (route) => {
    const response = await route.fetch();
    const isDialog = (await response.text()).includes('app-time-selection-directory');
    if (isDialog) await hasWaited;
    await route.fulfill({ response });
    if (isDialog) arrive();
  });
  return () => {
    goOn();
    return hasArrived;
  };
}

/** Late in the evening one time alone may be left of today. It stands in a plain field, and is chosen. */
export const timeField = (selection: Locator) => selection.locator('mat-select, #slot-time').first();

/** The first time that the open selection offers. It never is "now". */
export async function pickFirstTime(selection: Locator): Promise<string> {
  await expect(timeField(selection)).toBeEnabled();
  const times = selection.locator('mat-select');
  if (!(await times.count())) return selection.locator('#slot-time').inputValue();
  await times.click();
  const first = selection.page().getByRole('option', { disabled: false }).first();
  await expect(first).toContainText(':');
  const time = await first.innerText();
  await first.click();
  return time.trim();
}

/** Picks a time of tomorrow in the open time dialog, or on the time page, whatever is left of today. */
export async function pickTomorrowAt(
  page: Page,
  time: string | RegExp,
  dialog = page.locator('app-time-selection-directory'),
): Promise<void> {
  await expect(timeField(dialog)).toBeEnabled();
  await dialog.locator('#slot-date').click();
  const dates = page.locator('.mat-calendar-body-cell:not(.mat-calendar-body-disabled)');
  const date = dates.filter({ hasText: new RegExp(`^\\s*${tomorrow({ day: 'numeric' })}\\s*$`) });
  await expect(dates.first()).toBeVisible();
  if (!(await date.count())) await page.locator('.mat-calendar-next-button').click();
  await date.click();
  await expect(page.locator('mat-calendar')).toBeHidden();
  await expect(dialog.locator('#slot-date')).toHaveValue(new RegExp(`^${tomorrow({ day: '2-digit' })} `));
  await dialog.getByRole('combobox', { name: 'Time' }).click();
  await page.getByRole('option', { name: time }).click();
}

/** To Marina's menu, to take something away at 12:30 tomorrow. */
export async function openMarinaForTomorrow(page: Page): Promise<void> {
  await page.goto(menuOf(101));
  await modeBar(page).getByRole('button').first().click();
  await page.locator('app-schedule-choice').getByText('Schedule for later').click();
  await button(page, 'Confirm').click();
  await page.getByTestId('select-store').filter({ hasText: 'Marina' }).first().click();
  await pickTomorrowAt(page, '12:30 PM');
  await button(page.locator('app-time-selection-directory'), 'Confirm').click();
  await expect(modeBar(page)).toContainText('12:30 PM');
}
