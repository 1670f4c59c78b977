import { button } from '../steps';
import type { Acts, Guest } from './guest';
import { METHODS } from './plan';
import type { Screen } from './screen';

/** As the payment step would, which it saves; only a card's number is still asked for there. */
async function chooseWayToPay(guest: Guest): Promise<void> {
  const ways = guest.page.locator('app-payment-selector-dialog .method');
  const way = () => ways.getByText(METHODS[guest.method], { exact: true });
  for (const method of ['card', 'cash'] as const) if (!(await way().count())) guest.method = method;
  await guest.leave(way().first(), `the way to pay: ${guest.method}`);
  // The cart is in view for a moment more.
  await guest.page.waitForURL(/checkout/, { timeout: 3000 });
  if (guest.method !== 'card') guest.done.add('payment');
}

async function sayPickup(guest: Guest): Promise<void> {
  const dialog = guest.page.locator('app-pickup-method-dialog');
  const plate = dialog.locator('input').first();
  if (!(await plate.count())) {
    const ways = dialog.locator('.ui-body button');
    return guest.leave(ways.nth(guest.dice.pick('pickup', [0, 1])), 'the way to pick up');
  }
  for (const field of await dialog.locator('input').all()) await field.fill('SGX1234A');
  await guest.leave(button(dialog, 'Confirm'), 'Confirm the car');
}

/** The last look at the order before it goes out. */
async function confirmOrder(guest: Guest, { text }: Screen): Promise<boolean | void> {
  // It is still fading in.
  if (!text) return false;
  guest.books.checkSummary(text);
  await guest.leave(button(guest.page, 'Confirm'), 'Confirm the order', 0.5);
  guest.hasJustOrdered = true;
}

async function useReward(guest: Guest): Promise<void> {
  const dialog = guest.page.locator('app-use-reward-dialog');
  const confirm = button(dialog, 'Confirm');
  if (await confirm.isDisabled()) await button(dialog, 'Select').first().click();
  await guest.leave(confirm, 'Confirm the reward');
}

/** What only some brands ask on the way to an order. */
export const ASKING: Acts = {
  categories: (guest) => guest.leave(button(guest.page, 'Rice Bowls').last(), 'Rice Bowls'),
  suggestions: (guest) =>
    guest.leave(guest.page.locator('app-upsell-item-dialog .pay-btn'), 'Checkout past the suggestions'),
  wayToPay: chooseWayToPay,
  pickup: sayPickup,
  summary: confirmOrder,
  rewards: useReward,
};
