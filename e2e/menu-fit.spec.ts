import type { Page } from '@playwright/test';
import { expect, signedIn, test } from './shop';
import { button, menuOf } from './steps';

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

const doubleLetters = (page: Page) =>
  page.addInitScript(() => {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync('html { font-size: 200% }');
    document.adoptedStyleSheets = [sheet];
  });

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

  test('with text at 200 % prices and categories are whole, and no line is cut through', async ({ page }) => {
    await doubleLetters(page);
    const cutTexts = () =>
      page.locator('.price-box, .cat-name, .cat-grp-name, .item-desc p').evaluateAll((texts) =>
        texts
          .filter((text) => {
            const { scrollWidth, scrollHeight, clientWidth, clientHeight, parentElement } = text;
            if (text.matches('.item-desc p')) return clientHeight > parentElement!.clientHeight;
            return scrollWidth > clientWidth + 1 || scrollHeight > clientHeight + 1;
          })
          .map(({ textContent }) => textContent),
      );
    for (const store of [101, 302, 304, 307]) {
      await page.goto(menuOf(store));
      if (store === 302) {
        await expect(page.locator('.div-one-cat').first()).toBeVisible();
        expect(await cutTexts()).toEqual([]);
        await page.locator('.div-one-cat').first().click();
      }
      await expect(page.locator('.price-box').first()).toContainText('$');
      expect(await cutTexts(), `store ${store}`).toEqual([]);
    }
  });

  test('with text at 200 % members reach their bag, and what is recommended keeps its price', async ({
    page,
  }) => {
    await page.setViewportSize({ width: 360, height: 800 });
    await doubleLetters(page);
    await page.goto(signedIn(menuOf(101)));
    // The last to come of what stands before it.
    await expect(button(page, 'My account')).toBeVisible();
    await expect(page.locator('.bag-btn')).toBeInViewport({ ratio: 1 });
    const price = page.locator('app-recommendation-grid-section .item-price').first();
    await price.scrollIntoViewIfNeeded();
    await expect(price).toBeInViewport({ ratio: 1 });
  });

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
    const distance = async () => {
      const bars = (await page.locator('.nav-area').boundingBox())!;
      return Math.abs((await title.boundingBox())!.y - bars.y - bars.height);
    };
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

test(
  'the cart can be ordered after a closed restaurant, and in a smaller window',
  { tag: '@desktop' },
  async ({ page, context }) => {
    await context.grantPermissions(['geolocation']);
    await context.setGeolocation({ latitude: 1.2834, longitude: 103.8607 });
    await page.clock.install();
    await page.goto(menuOf(103));
    await expect(page.getByText('closed for now')).toBeVisible();
    await page.clock.fastForward(13_000);
    await page.getByRole('button', { name: 'Store: Katong' }).click();
    await page.getByTestId('select-store').filter({ hasText: 'Marina' }).click();
    await page.locator('app-item-card').filter({ hasText: 'Nasi Lemak' }).first().locator('.add-btn').click();
    await page.locator('.bag-btn').click();
    const checkout = button(page, 'Checkout');
    await expect(checkout).toBeInViewport({ ratio: 1 });
    await page.setViewportSize({ width: 900, height: 700 });
    await expect(checkout).toBeInViewport({ ratio: 1 });
  },
);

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

test(
  'a phone held sideways and a tablet keep the menu clear of their edges',
  { tag: '@desktop' },
  async ({ page }) => {
    const devTools = await page.context().newCDPSession(page);
    const setEdges = (insets: object) => devTools.send('Emulation.setSafeAreaInsetsOverride', { insets });
    await page.setViewportSize({ width: 844, height: 390 });
    await setEdges({ left: 59, right: 59 });
    await page.goto(menuOf(414));
    await page.locator('app-item-card', { hasText: 'Nasi Lemak' }).locator('.add-btn').click();
    await page.locator('.bag-btn').click();
    await expect(page.locator('app-cart').getByRole('button', { name: 'Checkout' })).toBeInViewport({
      ratio: 1,
    });
    const cutPrices = page
      .locator('.price-box')
      .evaluateAll((prices) => prices.filter((price) => price.scrollWidth > price.clientWidth).length);
    expect(await cutPrices).toBe(0);

    await page.setViewportSize({ width: 1024, height: 768 });
    await setEdges({ top: 24 });
    await page.getByRole('tab', { name: 'Desserts' }).click();
    await expect(page.getByRole('heading', { name: 'Desserts' })).toBeInViewport({ ratio: 1 });
    const { y } = (await page.getByRole('banner').boundingBox()) ?? { y: 0 };
    expect(y).toBe(24);
  },
);
