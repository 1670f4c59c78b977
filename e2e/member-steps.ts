import type { Page } from '@playwright/test';
import { loginInBar } from './login-steps';
import { expect, signedIn } from './shop';
import { button } from './steps';

/** The brand as its owner might have set it up. */
// The page's own record, of any brand.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export async function changeContext(page: Page, change: (context: any) => void): Promise<void> {
  await page.route('**/asset/init.json*', async (route) => {
    const json = await (await route.fetch()).json();
    change(json.data.context);
    await route.fulfill({ json });
  });
}

/** Opens a member page over the menu, by a link in the brand's bar: a modal can't be the first address of a visit. */
export async function openInModal(page: Page, path: string, token?: string): Promise<void> {
  await changeContext(page, ({ config }) => {
    config.data.nav['navbar-menu'] = [{ title: 'Members', route: `modal:crm/brand/10/${path}` }];
  });
  const menu = '/order/store/101/mode/takeaway';
  await page.goto(token ? signedIn(menu, token) : menu);
  await expect(token ? button(page, 'My account') : loginInBar(page)).toBeVisible();
  // Phones hide these links.
  await page.locator('.navbar-menu-btn', { hasText: 'Members' }).dispatchEvent('click');
}
