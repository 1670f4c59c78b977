import type { Page } from '@playwright/test';
import { expect, signedIn, test } from './shop';
import { menuOf } from './steps';

/** Amounts and buttons of the cards that the card's edge cuts, and names and buttons that lie under another button. */
const hiddenParts = (page: Page) =>
  page.locator('app-item-grid section.category .item-container').evaluateAll((cards) =>
    cards.flatMap((card) => {
      const parts = [
        ...card.querySelectorAll('.item-name, .special-amount, .add-btn, .minus-btn, [aria-pressed]'),
      ]
        .map((part) => ({ name: part.className, box: part.getBoundingClientRect() }))
        .filter(({ box }) => box.width);
      const edge = card.getBoundingClientRect();
      const isCut = (box: DOMRect) =>
        box.left < edge.left || box.right > edge.right || box.bottom > edge.bottom;
      const overlap = (a: DOMRect, b: DOMRect) =>
        a !== b && a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
      return parts
        .filter(({ box }) => isCut(box) || parts.some((other) => overlap(box, other.box)))
        .map(({ name }) => `${card.querySelector('.item-name')?.textContent}: ${name}`);
    }),
  );

test.describe('on a phone', { tag: '@phone' }, () => {
  for (const store of [101, 302, 304, 307]) {
    test(`the narrow cards of store ${store} show prices and buttons whole`, async ({ page }) => {
      await page.setViewportSize({ width: 320, height: 700 });
      await page.goto(signedIn(menuOf(store)));
      if (store === 302) await page.locator('.div-one-cat').first().click();
      await page.locator('section.category .item-name', { hasText: 'Salmon Chirashi' }).click();
      await expect(page.locator('section.category .minus-btn')).toBeVisible();
      await expect(page.locator('section.category .special-amount').first()).toContainText('$ 13.90');
      expect(await hiddenParts(page)).toEqual([]);
    });
  }

  test('the way back from the cart leads to the same place in a long menu', async ({ page }) => {
    await page.goto(menuOf(900));
    await page.getByRole('tab').last().click();
    const dish = page.locator('section.category').nth(39).locator('.item-name').first();
    await dish.click();
    await page.locator('.bag-btn').click();
    await expect(page).toHaveURL(/cart/);
    await page.goBack();
    await expect(dish).toBeInViewport();
  });

  test('turning it keeps the place in the menu', async ({ page }) => {
    await page.setViewportSize({ width: 390, height: 844 });
    await page.goto(menuOf(301));
    await page.locator('app-category-grid-select').getByText('Small Plates').click();
    const title = page.getByRole('heading', { name: 'Small Plates' });
    const distance = async () =>
      Math.abs((await title.boundingBox())!.y - (await page.locator('.vscroll').boundingBox())!.y);
    await expect.poll(distance).toBeLessThan(1);
    for (const [width, height, row] of [
      [844, 390, '180px'],
      [390, 844, '280px'],
    ] as const) {
      await page.setViewportSize({ width, height });
      await expect(page.locator('section.category .items').first()).toHaveCSS('--row', row);
      await expect.poll(distance).toBeLessThan(2);
    }
    await expect(page.locator('app-category-grid-select')).toHaveCount(0);
  });
});

test("the restaurant's header does not move the first dishes", { tag: '@desktop' }, async ({ page }) => {
  await page.addInitScript(() => {
    const tops = new Set<number>();
    const look = (): void => {
      const top = document.querySelector('app-item-grid')?.getBoundingClientRect().top;
      if (top) document.body.dataset['tops'] = [...tops.add(top)].join();
      requestAnimationFrame(look);
    };
    look();
  });
  await page.goto(`${menuOf(101)}?groupId=1`);
  await expect(page.locator('app-order-store-info .switch')).toBeVisible();
  const { y } = (await page.locator('app-item-grid').boundingBox())!;
  await expect(page.locator('body')).toHaveAttribute('data-tops', `${y}`);
});
