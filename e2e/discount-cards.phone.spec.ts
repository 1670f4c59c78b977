/*
 * Applies senior and PWD cards at checkout and follows the total, from entering a card to the
 * posted order. Each test starts from the same cart of 26.40, so each expected amount follows from
 * the cards and the group size. Cards are edited in a dialog and take effect on confirmation;
 * going back discards the edits. The second test also needs a photo for each card and makes
 * uploads fail in several ways before they succeed.
 */
import type { Page } from '@playwright/test';
import { landedOrder } from './card-steps';
import { applyPayment, fillCart, fillContact, openCheckout, placeOrderButton } from './checkout-steps';
import { checkAccessibility, expect, test } from './shop';
import { button } from './steps';

const widget = (page: Page) => page.locator('app-ph-discount-card');
const dialog = (page: Page) => page.locator('app-ph-discount-dialog');
const prompt = (page: Page) => page.getByRole('button', { name: /^Click here to upload/ });

/** Nasi Lemak and Paella come to $26.40. */
async function startCards(page: Page, store: number, mode: string): Promise<void> {
  await fillCart(page, `/order/store/${store}/mode/${mode}?brandId=73`);
  await openCheckout(page);
  // Waiting for the full price first makes sure that later changes of the total come from the
  // cards.
  await expect(placeOrderButton(page)).toContainText('26.40');
  await button(page, 'Senior Citizen / PWD').click();
}

/**
 * Works on the last section of the dialog, which is the card added most recently, so call it after
 * adding a card and before adding another.
 */
async function fillLastCard(page: Page, name: string, number: string): Promise<void> {
  const fields = dialog(page).locator('section').last().getByRole('textbox');
  await fields.first().fill(name);
  await fields.last().fill(number);
}

/** Noise, so that neither PNG nor JPEG can make it small: 1,000 pixels a side give more than 3 MB. */
async function drawPng(page: Page, side: number): Promise<Buffer> {
  const url = await page.evaluate((width) => {
    const canvas = Object.assign(document.createElement('canvas'), { width, height: width });
    const pixels = new ImageData(width, width);
    // Every fourth byte is the alpha value and stays at 255, so the noise is opaque.
    for (let at = 0; at < pixels.data.length; at++)
      pixels.data[at] = at % 4 === 3 ? 255 : Math.random() * 256;
    canvas.getContext('2d')?.putImageData(pixels, 0, 0);
    return canvas.toDataURL();
  }, side);
  // A data URL holds its base64 content after the first comma.
  return Buffer.from(url.split(',')[1] ?? '', 'base64');
}

/** Without a picture, the guest dismisses the choice. */
async function choosePhoto(page: Page, buffer?: Buffer): Promise<void> {
  // The wait has to start together with the click, or the file chooser could open unnoticed.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), prompt(page).click()]);
  if (buffer) await chooser.setFiles({ name: 'id.png', mimeType: 'image/png', buffer });
  else await chooser.element().dispatchEvent('cancel');
}

test('the total follows two senior cards and the size of the group', async ({ page }) => {
  await startCards(page, 611, 'takeaway');
  await expect(dialog(page)).toContainText('20 % off their own share');
  await page.getByRole('combobox', { name: 'Please select role' }).click();
  await page.getByRole('option', { name: 'Senior Citizen (SC)' }).click();
  await fillLastCard(page, 'Lola Cruz', 'SC-1');
  await button(page, 'Add Another Card').click();
  await expect(dialog(page)).toContainText('Card 02');
  await fillLastCard(page, 'Lolo Cruz', 'SC-2');
  await checkAccessibility(page, 'app-ph-discount-dialog');
  // The double press must confirm once, leaving two cards and not four.
  await button(page, 'Confirm').dblclick({ delay: 60 });
  await expect(widget(page).getByRole('listitem')).toHaveCount(2);
  await expect(placeOrderButton(page)).toContainText('26.05');

  await page.getByRole('combobox', { name: 'Group Size' }).click();
  await page.getByRole('option', { name: '4', exact: true }).click();
  // Two of four people hold a card: half of 26.40 is 13.20, 20 % of that is 2.64, and 23.76
  // remains.
  await expect(placeOrderButton(page)).toContainText('23.76');

  await button(page, 'Edit Card').click();
  await button(page, 'Delete Card').first().click();
  // Leaving by the back button drops the deletion, so both cards and the group size are as before.
  await page.goBack();
  await expect(widget(page).getByRole('listitem')).toHaveCount(2);
  await expect(page.getByRole('combobox', { name: 'Group Size' })).toHaveText('4');

  await button(page, 'Remove Lola Cruz').click();
  // One card among four covers 6.60, which takes off 1.32.
  await expect(placeOrderButton(page)).toContainText('25.08');
  await button(page, 'Remove Lolo Cruz').click();
  await expect(button(page, 'Senior Citizen / PWD')).toBeVisible();
  await expect(placeOrderButton(page)).toContainText('26.40');
});

test('two PWD cards get their photos past every mishap, and the order carries them', async ({
  page,
  problems,
}) => {
  problems.expect('identify/image.json');
  problems.expect('The guest is told about');
  await startCards(page, 721, 'dinein');
  // Dining in asks for the number of people first and does not go on without it.
  await expect(button(page, 'PROCEED')).toBeDisabled();
  await page.getByLabel('Enter Quantity').fill('2');
  await checkAccessibility(page, 'app-ph-discount-dining-in-dialog');
  await button(page, 'PROCEED').click();

  await page.getByRole('radiogroup', { name: 'SC/PWD Discount' }).getByRole('radio', { name: /PWD/ }).click();
  await fillLastCard(page, 'Ben Reyes', 'P100');
  // Dismissing the file chooser must leave the prompt usable for the next attempt.
  await choosePhoto(page);
  const large = await drawPng(page, 1000);
  expect(large.length).toBeGreaterThan(3_000_000);
  await choosePhoto(page, large);
  // The upload of more than 3 MB gets a longer limit than the default.
  await expect(dialog(page)).toContainText('Image uploaded', { timeout: 20_000 });

  await expect(dialog(page)).toContainText("Forkly Manila's Discount Terms , Privacy Notice & Photo Consent");
  await button(page, 'Privacy Notice').click();
  await expect(page.getByText('Name and number are printed')).toBeVisible();
  await button(page, 'Close').click();

  await button(page, 'Add Another Card').click();
  await expect(button(page, 'PWD 2')).toBeVisible();
  // The number alone decides what counts as the same card: another name with P100 is still
  // refused.
  await fillLastCard(page, 'Ana Reyes', 'P100');
  await expect(dialog(page)).toContainText('You cannot enter the same card twice.');
  await fillLastCard(page, 'Ana Reyes', 'P200');
  const small = await drawPng(page, 50);
  // This handler never answers, so the upload hangs until the guest cancels it.
  await page.route('**/identify/image.json*', () => undefined, { times: 1 });
  await choosePhoto(page, small);
  await button(page, 'CANCEL').click();
  // The next upload gets a server error. Both routes apply once, so the third attempt reaches the
  // real endpoint.
  await page.route('**/identify/image.json*', (route) => route.fulfill({ status: 500, body: 'Not now' }), {
    times: 1,
  });
  await choosePhoto(page, small);
  await page.getByRole('alertdialog').getByRole('button').click();
  await expect(prompt(page)).toBeVisible();
  // A card without its photo cannot be confirmed.
  await expect(button(page, 'Confirm')).toBeDisabled();
  await checkAccessibility(page, 'app-ph-discount-dialog');
  await choosePhoto(page, small);
  await button(page, 'Confirm').click();
  // Both people in the group of two hold a card, so 20 % comes off the whole 26.40: 5.28, leaving
  // 21.12.
  await expect(placeOrderButton(page)).toContainText('21.12');

  await button(page, 'Edit Card').click();
  await page.getByRole('radio', { name: /Senior/ }).click();
  await expect(page.getByText('Are you sure you want to remove PWD discount/s?')).toBeVisible();
  await button(page, 'PROCEED').click();
  await expect(button(page, 'Senior Citizen 1')).toBeVisible();
  // The switch to senior cards was never confirmed, so going back restores both PWD cards, as the
  // posted order shows.
  await page.goBack();
  await expect(widget(page).getByRole('listitem')).toHaveCount(2);

  await fillContact(page);
  await applyPayment(page, 'Cash');
  const posted = page.waitForResponse(/menu\/order\.json/);
  await placeOrderButton(page).click();
  const response = await posted;
  // What both cards share. The image id differs each time, so it only has to contain a word
  // character.
  const card = { role: 'disability', imageId: expect.stringMatching(/\w/), uploadStatus: 'uploaded' };
  expect(response.request().postDataJSON()).toMatchObject({
    groupSize: 2,
    identifications: [
      { ...card, name: 'Ben Reyes', number: 'P100' },
      { ...card, name: 'Ana Reyes', number: 'P200' },
    ],
  });
  // The server's own charge must equal the total shown on the button.
  expect(await response.json()).toMatchObject({ data: { chargeAmount: 21.12 } });
  await landedOrder(page);
  await expect(page.locator('app-order-card')).toContainText(/5\.28.*21\.12/);
});
