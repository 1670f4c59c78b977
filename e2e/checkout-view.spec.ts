import {
  applyCode,
  applyPayment,
  fillCart,
  fillContact,
  openCheckout,
  placeOrderButton,
} from './checkout-steps';
import { checkAccessibility, expect, test } from './shop';

test.beforeEach(async ({ page }) => {
  await fillCart(page, '/order/store/414/mode/takeaway');
  await openCheckout(page);
  await expect(placeOrderButton(page)).toContainText('$ 26.40');
});

test('the payment step covers the checkout and gives it back as it was', async ({ page, isMobile }) => {
  const form = page.locator('app-contact-fields');
  const step = page.locator('app-payment-step');
  const row = page.locator('#section-payment').getByRole('button', { name: /payment method/i });
  await fillContact(page);
  await checkAccessibility(page);

  await row.click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Payment Method');
  await expect(step.getByRole('heading', { name: 'Select Payment Method' })).toBeFocused();
  await expect(step.getByLabel('Email *')).toHaveValue('maya@example.com');
  await checkAccessibility(page);

  await page.getByRole('button', { name: isMobile ? 'Back' : 'Back to Checkout', exact: true }).click();
  await expect(step).toBeHidden();
  await expect(row).toBeFocused();
  await expect(form.getByLabel('Name')).toHaveValue("Maya O'Brien");
  await expect(placeOrderButton(page)).toHaveClass(/ui-btn-muted/);

  await applyPayment(page, 'Cash');
  await expect(row).toContainText('Cash');
  await expect(placeOrderButton(page)).not.toHaveClass(/ui-btn-muted/);
});

test('a wrong entry is told at its field once the guest moves on', { tag: '@phone' }, async ({ page }) => {
  const form = page.locator('app-contact-fields');
  await form.getByLabel('Name').fill('R2D2');
  await expect(form.locator('mat-error')).toHaveCount(0);
  await form.getByLabel('Mobile Number').fill('8123');
  await form.getByLabel('Email').fill('maya@');
  await form.getByLabel('Email').blur();
  await expect(form.locator('mat-error')).toHaveText([
    'Please enter a valid name',
    'Please enter a valid mobile number',
    'Please enter a valid email',
  ]);
  await fillContact(page);
  await expect(form.locator('mat-error')).toHaveCount(0);
});

test(
  'a phone offers the way to the button while that is out of view',
  { tag: '@phone' },
  async ({ page }) => {
    const shortcut = page.getByRole('button', { name: 'View Price Details' });
    await shortcut.click();
    await expect(placeOrderButton(page)).toBeInViewport({ ratio: 1 });
    await expect(shortcut).toBeHidden();

    await page.getByRole('button', { name: 'View Cart' }).click();
    await expect(page.locator('app-view-cart-panel').getByText('Total', { exact: true })).toBeInViewport();

    await page.getByRole('heading', { name: 'Order Details' }).first().scrollIntoViewIfNeeded();
    await expect(shortcut).toBeVisible();
  },
);

test(
  'a desktop keeps sum and button in view, also in a narrowed window',
  { tag: '@desktop' },
  async ({ page }) => {
    const total = page.getByText('Total', { exact: true }).filter({ visible: true });
    await fillContact(page);
    await expect(total).toBeInViewport();
    await expect(placeOrderButton(page)).toBeInViewport({ ratio: 1 });

    await page.setViewportSize({ width: 600, height: 800 });
    await expect(page.locator('app-action-bar').getByText('Total', { exact: true })).toBeInViewport();
    await expect(total).toHaveCount(1);
    await expect(page.locator('app-cart-checkout')).toContainText('Paella for One');
    await expect(placeOrderButton(page)).toBeInViewport({ ratio: 1 });
  },
);

test(
  'a pinned bar leaves a wrong code its message, and a phone held sideways its room',
  { tag: '@phone' },
  async ({ page }) => {
    await fillCart(page, '/order/store/101/mode/takeaway');
    await openCheckout(page);
    const code = page.getByLabel('Promo Code');
    const bar = page.locator('app-action-bar');
    await expect(bar).toContainText('Total');
    // To the last line above the bar.
    await code.evaluate((field) => field.scrollIntoView({ block: 'end' }));
    await applyCode(page, 'NOPE');
    await expect(page.getByText('Invalid promo code')).toBeInViewport({ ratio: 1 });

    await page.setViewportSize({ width: 667, height: 375 });
    await expect(bar).not.toBeInViewport();
    await bar.scrollIntoViewIfNeeded();
    await expect(bar).toBeInViewport({ ratio: 1 });
  },
);

test('the form stays where it is when the sum arrives', { tag: '@phone' }, async ({ page }) => {
  await page.goBack();
  await expect(page.locator('app-item-card').first()).toBeVisible();
  let answer = () => {};
  const held = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/calculate.json*', async (route) => {
    await held;
    await route.continue();
  });
  await openCheckout(page);
  const place = async () => Math.round((await page.locator('app-details-block').boundingBox())!.y);
  await expect(page.locator('app-cart-checkout')).toContainText('Paella for One');
  const before = await place();
  const calculated = page.waitForResponse('**/calculate.json*');
  answer();
  await calculated;
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  expect(await place()).toBe(before);
});
