import type { Page } from '@playwright/test';
import { loginInBar } from './login-steps';
import { expect, signedIn } from './shop';
import { button } from './steps';

/** Opens a member page over the menu, by a link in the brand's bar: a modal can't be the first address of a visit. */
export async function openInModal(page: Page, path: string, token?: string): Promise<void> {
  await page.route('**/asset/init.json*', async (route) => {
    const json = await (await route.fetch()).json();
    json.data.context.config.data.nav['navbar-menu'] = [
      { title: 'Members', route: `modal:crm/brand/10/${path}` },
    ];
    await route.fulfill({ json });
  });
  const menu = '/order/store/101/mode/takeaway';
  await page.goto(token ? signedIn(menu, token) : menu);
  await expect(token ? button(page, 'My account') : loginInBar(page)).toBeVisible();
  // Phones hide these links.
  await page.locator('.navbar-menu-btn', { hasText: 'Members' }).dispatchEvent('click');
}
