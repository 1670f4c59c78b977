import type { Locator, Page } from '@playwright/test';
import { expect } from './shop';

export const menuOf = (store: number, mode = 'takeaway') => `/order/store/${store}/mode/${mode}`;

/** What the network of a café answers to everything until its terms are accepted. */
export const LOGIN_PAGE = { contentType: 'text/html', body: '<!doctype html><title>Free Wi-Fi</title>' };

export const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true });
export const field = (page: Page, name: string) => page.getByLabel(name, { exact: true });
export const alert = (page: Page) => page.getByRole('alertdialog');
export const modal = (page: Page) => page.locator('.aux-container');
export const bag = (page: Page) => page.locator('.bag-btn');
export const modeBar = (page: Page) => page.locator('app-mode-selector-directory:visible');

export const savedAddress = (page: Page, name: string) =>
  page.locator('app-delivery').getByRole('button', { name: new RegExp(`^${name}`) });

/** From a menu to the page that asks where to deliver. */
export async function changeToDelivery(page: Page, time?: 'Schedule for later'): Promise<void> {
  await modeBar(page).getByRole('button').first().click();
  const modes = page.locator('app-mode-store-selector-page');
  await modes.getByText('Delivery', { exact: true }).click();
  if (time) await modes.getByText(time).click();
  await modes.getByRole('button', { name: 'Confirm' }).click();
}

/** Without a reload, as a link in the app does. */
export async function goWithin(page: Page, address: string): Promise<void> {
  await page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);
}

/** For a look at what has just come or moved, before a key, a step back or a tap answers it. */
export const takeMoment = (page: Page): Promise<void> => page.waitForTimeout(300);

/** Nothing may stay over the page. */
export async function dismiss(page: Page, text: string | RegExp): Promise<void> {
  await expect(alert(page)).toContainText(text);
  await takeMoment(page);
  await button(page, 'OK').press('Enter');
  await expect(page.locator('mat-dialog-container')).toHaveCount(0);
}

/** With a finger, which notes its own time: the page gets the second tap as soon as it has dealt with the first. */
export async function tapTwice(control: Locator, gap: number): Promise<void> {
  const page = control.page();
  await control.click({ trial: true });
  const { x, y, width, height } = (await control.boundingBox())!;
  const client = await page.context().newCDPSession(page);
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  for (const timestamp of [Date.now(), Date.now() + gap].map((time) => time / 1000)) {
    await client.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp });
    await client.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp });
  }
}
