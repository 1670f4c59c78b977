import { enterCard } from '../card-steps';
import { PASSWORD, submitByEnter } from '../login-steps';
import { emailOf, ownMember } from '../shop';
import { button } from '../steps';
import type { Acts, Guest } from './guest';
import { payByCode } from './paying';
import { METHODS } from './plan';
import type { Screen } from './screen';

async function logIn(guest: Guest): Promise<void> {
  const { page, people, dice } = guest;
  const mayBeSame = dice.chance('the same member', 0.6);
  // Who has paid for credit or a tier wants to see it. Another member would buy one of their own.
  const isSame = people.lapsed && (mayBeSame || (guest.plan.sale && guest.books.hasPosted));
  const email = isSame ? people.lapsed!.email : emailOf(ownMember());
  // A bill's page beneath has one, too.
  await page.getByLabel('Email', { exact: true }).last().fill(email);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  guest.diary.count(isSame ? 'logs in again' : 'logs in', email);
  if (isSame) people.comeBack();
  await submitByEnter(page);
  await guest.awaitChange();
}

/** Starts with $25. The credit can be there although the page that says so has not come. */
async function topUp(guest: Guest, { text }: Screen): Promise<boolean | void> {
  if (guest.books.hasPosted) {
    // Nobody has one before they have logged in again.
    guest.isServed = Number(/balance SGD \$ ?([\d.]+)/.exec(text)?.[1]) > 25;
    if (guest.isServed || Date.now() - guest.waitingSince < 2000) return guest.isServed;
  }
  guest.knowsBalance = true;
  await guest.leave(button(guest.page, 'Top up'), 'Top up');
}

async function buy(guest: Guest, { text }: Screen): Promise<boolean | void> {
  const { page } = guest;
  if (guest.line.isBusy) return false;
  // Gone back from the page that says so: another purchase would be another wish.
  if (guest.books.isKnownPaid) return void (guest.isServed = true);
  if (text.includes('save this code')) return payByCode(guest);
  const method = page.getByRole('radio', { name: METHODS[guest.method], exact: true });
  if (await method.count()) await method.click();
  // Without saved cards
  const card = page.frameLocator('iframe[title="Card details"]').getByLabel('Card number');
  if ((await card.isVisible()) && !(await card.inputValue())) await enterCard(page);
  const pay = page.getByRole('button', { name: /^(Pay and top up|Purchase \()/ });
  // The figures come after the page.
  const sum = Number(/Total\D*(\d+(\.\d\d)?)(?!.*Total)/.exec(text)?.[1]);
  if (!sum) return false;
  guest.books.guestOrders({ sum, portions: 0, lines: [], place: '' });
  guest.done.delete('scanned');
  guest.knowsBalance = false;
  await guest.leave(pay, `Place the sale of ${sum}`, 0.5);
}

/** What only members have: credit and tiers. */
export const BUYING: Acts = {
  login: logIn,
  wallet: topUp,
  amounts: (guest) =>
    guest.plan.sale && guest.knowsBalance
      ? guest.leave(button(guest.page, 'Continue'), 'Continue')
      : guest.stepOut(),
  sale: (guest, screen) => (guest.plan.sale ? buy(guest, screen) : guest.stepOut()),
  async sold(guest) {
    guest.isServed = true;
  },
};
