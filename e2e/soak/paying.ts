import { DECLINED, PAYS, enterCard } from '../card-steps';
import { applyCode, fillContact, placeOrderButton } from '../checkout-steps';
import { button } from '../steps';
import { takeOut } from './filling';
import type { Acts, Guest } from './guest';
import { GATEWAYS, METHODS } from './plan';
import { type Screen, oneLine } from './screen';
import { ADDITION } from './staff';

async function checkOut(guest: Guest, { buttons, text }: Screen): Promise<boolean | void> {
  const { page, plan, done } = guest;
  // What has changed opens the cart here, in stores without a page for it.
  const ends = buttons.find((label) => /^Confirm Cart$/i.test(label));
  if (ends) return (await takeOut(guest)) || guest.leave(button(page, ends), ends);
  // Where a phone's wallet comes first, its button stands there until the guest has chosen.
  if (!buttons.some((label) => /^(Place Order.*\d|Pay with(?! points))/i.test(label))) {
    // A sum that was refused is asked for again with a tap. One that has come meanwhile is to be read first.
    const isRefused = buttons.includes('Place Order') && Date.now() - guest.waitingSince > 3000;
    const withoutSum = placeOrderButton(page).filter({ hasNotText: /\d/ });
    return isRefused && guest.leave(withoutSum, 'Place Order without a sum', 0);
  }
  if (plan.sale) return payBill(guest);
  // An overlay may go a moment before the page does.
  if (guest.hasJustOrdered && Date.now() - guest.waitingSince < 5000) return false;
  if (await page.locator('app-contact-fields input.ng-invalid').count()) return enterContact(guest);
  if (plan.code && !plan.onlyTypesCode && !done.has('code')) {
    done.add('code');
    guest.diary.note('enters the code');
    if (!text.includes(plan.code)) return applyCode(page, plan.code);
  }
  if (plan.writesNote && !guest.people.said.note) await writeNote(guest);
  if (guest.place.benefit && !done.has('benefit')) {
    done.add('benefit');
    return BENEFITS[guest.place.benefit](guest);
  }
  const payment = page.locator('#section-payment').getByRole('button', { name: /payment method/i });
  // A member's wallet goes with the session.
  if (buttons.some((label) => /^Pay with .*Pay$/i.test(label))) done.delete('payment');
  // The guests of a table pay when they leave.
  if (!done.has('payment') && guest.place.mode !== 'byod') return payment.click();
  if (guest.line.isBusy) return false;
  await placeOrderButton(page).click({ trial: true });
  const sum = Number(/\d+\.\d\d/.exec(await placeOrderButton(page).innerText())?.[0]);
  // A new one is on its way.
  if (Number.isNaN(sum)) return false;
  await guest.people.searchPhone(page);
  if (guest.isOver) guest.books.complain('OLD CART: it was ordered in another tab, and is still there');
  const { place: wish } = guest;
  // Some stores let the cart be changed here.
  const cart = page.locator('app-cart-checkout, app-checkout-cart-items').first();
  const rows = await cart.locator('app-line-items').allInnerTexts();
  const lines = rows.map((row) =>
    oneLine(row)
      .replace(`${wish.sign ?? '$'} `, '$ ')
      .replace(/ info .*/, '')
      .replace(/ \+\S* [\d.]+/g, '')
      .replace(/(^| )(x\d|\dx( \+)?|1 x) /g, '$1')
      .replace(/\$ [\d.]+ (?=\$)/, '')
      .replaceAll(ADDITION, ''),
  );
  // Whoever taps the button has just read the screen.
  await guest.look();
  guest.checkTold(rows);
  const { soldOut, taken } = guest.staff;
  // While the end of an earlier try is unknown, only the backend's refusal tells.
  if (soldOut && lines.some((line) => line.includes(soldOut)))
    // On a wide screen no arrow leads back to the cart.
    return buttons.includes('Back') ? guest.stepOut() : guest.leave(button(page, 'Edit').first(), 'Edit');
  if (taken && !lines.some((line) => line.includes(taken))) guest.missTaken();
  if (guest.isAdding && !countLines(guest, lines)) return false;
  const { portions } = guest;
  const where = await page.locator('app-mode-card').first().innerText();
  const gateway = done.has('payment') ? GATEWAYS[guest.method] : undefined;
  const said = { ...guest.people.said, gateway, code: await typeCode(guest, text) };
  guest.books.guestOrders({ sum, portions, lines, place: oneLine(where), wish, said });
  await guest.leave(placeOrderButton(page), `Place Order ${sum}`, 0.5);
  guest.hasJustOrdered = true;
  done.delete('scanned');
  await guest.followWhim('ordering', 0.3);
}

/** Whoever has hurried past the menu is asked here whether the previous order is to come along. False while it is on its way. */
function countLines(guest: Guest, lines: string[]): boolean {
  const portions = lines.reduce((sum, line) => sum + Number(/^(\d+) x /.exec(line)?.[1] ?? 1), 0);
  if (portions > guest.portions) guest.count(portions);
  else if (Date.now() - guest.waitingSince < 3000) return false;
  guest.isAdding = false;
  return true;
}

/** The first tap on the button takes it, and the next one orders. */
async function typeCode({ page, plan, done, diary }: Guest, text: string): Promise<string | undefined> {
  if (!plan.code || !plan.onlyTypesCode || done.has('code') || text.includes(plan.code)) return undefined;
  done.add('code');
  diary.count('types a code without applying it');
  await page.getByLabel('Promo Code').fill(plan.code);
  return plan.code;
}

/** Not every store takes one. */
async function writeNote({ page, people, diary }: Guest): Promise<void> {
  const field = page.getByLabel('Additional Details');
  if (!(await field.count())) return;
  const note = `Please call ${people.email}`;
  await field.fill(note);
  people.said.note = note;
  diary.count('notes on orders', note);
}

async function enterContact(guest: Guest): Promise<void> {
  const { page, plan, people } = guest;
  const contact = { email: people.email, phone: plan.phone };
  await fillContact(page, contact.email, contact.phone);
  people.said = { ...people.said, ...contact };
  guest.diary.note(`says ${Object.values(contact).join()}`);
}

const BENEFITS = {
  'senior card': async (guest: Guest) => {
    const { page, people } = guest;
    const open = button(page, 'Senior Citizen / PWD');
    // The card of an earlier stay is still there.
    if (!(await open.count())) return;
    await open.click();
    const dialog = page.locator('app-ph-discount-dialog');
    await dialog.getByRole('combobox').click();
    await page.getByRole('option', { name: 'Senior Citizen (SC)' }).click();
    await dialog.getByRole('textbox').first().fill('Lola Cruz');
    await dialog.getByRole('textbox').last().fill(people.cardNumber);
    await guest.leave(button(page, 'Confirm'), 'Confirm the card');
  },
  points: async (guest: Guest) => {
    const points = guest.page.locator('app-pay-with-point');
    const balance = points.getByRole('button', { name: /Balance: [1-9]/ });
    if (!(await balance.count())) return;
    await balance.click();
    await guest.tap(points.getByRole('button', { name: 'Confirm' }), 'Confirm the points');
  },
};

/** The ways to pay stand in the page itself. */
async function payBill(guest: Guest): Promise<boolean | void> {
  const { page, line } = guest;
  if (line.isBusy) return false;
  await page.getByRole('radio', { name: METHODS['hosted page'] }).click();
  await page.getByRole('textbox', { name: 'Email' }).fill(guest.people.email);
  // The sum of a bill that others add to may still be on its way.
  await placeOrderButton(page).click({ trial: true });
  const sum = Number(/\d+\.\d\d/.exec(await placeOrderButton(page).innerText())?.[0]);
  guest.books.guestOrders({ sum, portions: 0, lines: [], place: '' });
  await guest.leave(placeOrderButton(page), `Place Order ${sum}`, 0.5);
}

async function choosePayment(guest: Guest): Promise<void> {
  const step = guest.page.locator('app-payment-step');
  // The way that the cart has asked for stands there alone.
  const others = step.locator('button[aria-expanded=false]');
  if (await others.count()) return others.click();
  const wallet = step.getByRole('radio', { name: METHODS['e-wallet'] });
  if ((await wallet.count()) && guest.dice.chance('e-wallet', 0.3)) guest.method = 'e-wallet';
  else if (guest.method === 'e-wallet') guest.method = guest.plan.method;
  const radio = () => step.getByRole('radio', { name: METHODS[guest.method], exact: true });
  // Marina has no hosted page, and the store with pesos no card.
  for (const method of ['card', 'cash'] as const) if (!(await radio().count())) guest.method = method;
  // A single way stands there chosen.
  if (await radio().count()) await radio().click();
  if (guest.method === 'card') {
    const newCard = step.getByText('Use a new card');
    if (await newCard.isVisible()) await newCard.click();
    await enterCard(guest.page, guest.isRefused ? DECLINED : PAYS);
  }
  const email = step.getByRole('textbox', { name: /^Email/ });
  if (guest.correctsContact && (await email.count())) {
    const corrected = `new.${guest.people.email}`;
    await email.fill(corrected);
    guest.people.said = { ...guest.people.said, email: corrected };
    guest.diary.note(`corrects the email: ${corrected}`);
  }
  const again = step.getByLabel('Confirm email');
  if (await again.count()) await again.fill(await email.inputValue());
  await guest.leave(step.getByRole('button', { name: 'Apply' }), `Apply ${guest.method}`);
  guest.done.add('payment');
}

async function payAtBank(guest: Guest, { buttons }: Screen): Promise<void> {
  const refusal = guest.isRefused && guest.dice.pick('refusal', ['Decline', 'Cancel']);
  const decision = buttons.includes('Pay') ? refusal || 'Pay' : 'Continue';
  guest.diary.note(`at the bank: ${decision}`);
  guest.isRefused = false;
  await button(guest.page, decision).click();
  await guest.followWhim('back from the bank', 0.25);
}

export async function payByCode(guest: Guest): Promise<boolean | void> {
  if (guest.done.has('scanned')) {
    // To the app's next question
    if (!guest.line.isBusy) await guest.page.clock.fastForward(10_000);
    return false;
  }
  // The code is still there after a reload.
  if (await guest.followWhim('code', 0.2)) return;
  guest.done.add('scanned');
  guest.diary.note('pays the code');
  await guest.books.payCode();
  await guest.followWhim('paid code', 0.2);
}

export const PAYING: Acts = { checkout: checkOut, payment: choosePayment, bank: payAtBank, code: payByCode };
