import { setTimeout } from 'node:timers/promises';
import type { Locator, Page } from '@playwright/test';
import { button, modeBar } from '../steps';
import { isAsWished, isAtOtherStore, startOrder } from './choosing';
import type { Acts, Guest } from './guest';
import type { Screen } from './screen';

/** The menu draws only what is near the screen: without a card the guest scrolls on, and has to look again. */
export async function findCard(page: Page, dish: string): Promise<Locator | undefined> {
  const cards = page.locator('app-item-card');
  const card = cards.filter({ hasText: dish }).first();
  const isThere = (await card.count()) > 0;
  const hasMoved = await (isThere ? card : cards.last()).evaluate((near) => {
    const { top } = near.getBoundingClientRect();
    near.scrollIntoView({ block: 'center' });
    return near.getBoundingClientRect().top !== top;
  });
  // At the end of a menu that was renewed meanwhile, it may be further up.
  if (!isThere && !hasMoved)
    await cards.first().evaluate((first) => first.scrollIntoView({ block: 'center' }));
  return isThere ? card : undefined;
}

/** Where the store has forgotten the cart. */
function beginAnew(guest: Guest, portions: number): boolean {
  const isDue = !portions && guest.isForgotten && Date.now() - guest.waitingSince > 3000;
  if (isDue) {
    guest.diary.count('carts forgotten by their store');
    guest.beginCart();
  }
  return isDue;
}

async function fillCart(guest: Guest, { portions, buttons }: Screen): Promise<boolean | void> {
  // A question has come before the log-out. A tap beside the account's menu closes it.
  if (buttons.includes('Log out')) return guest.page.mouse.click(20, 600);
  // Where a catering order is picked up is said over the filled cart. The bag may have gone ahead to the menu that is chosen.
  const maySay = !guest.hasChosen && !guest.isAdding && (guest.hasAllDishes || !guest.place.pickup);
  if (maySay && !(guest.hasChosen = await isAsWished(guest)))
    return guest.leave(modeBar(guest.page).getByRole('button').first(), 'the bar');
  if (portions <= guest.portions - guest.takenPortions) guest.missTaken();
  if (portions < guest.portions) return (await guest.findsOrdered()) || beginAnew(guest, portions);
  if (guest.isAdding && portions > guest.portions) guest.dishes.shift();
  else if (guest.isAdding && Date.now() - guest.waitingSince < 3000) return false;
  const hasChanged = !guest.hasAllDishes && portions !== guest.portions;
  if (hasChanged) guest.count(portions);
  guest.dishes = guest.dishes.filter((dish) => dish !== guest.staff.taken);
  const [dish] = guest.dishes;
  guest.isAdding = false;
  if (guest.books.hasPosted && (await guest.followWhim('menu after a post', 0.3))) return;
  if (!dish && hasChanged) {
    // The second halves of double taps may still be on their way to the bag.
    await setTimeout(300);
    return false;
  }
  guest.hasAllDishes ||= !dish;
  if (!dish) return openCart(guest);
  const card = await findCard(guest.page, dish);
  guest.isAdding = !!card;
  if (!card) return false;
  guest.lastDish = dish;
  // Where dishes are taken away, each portion counts.
  await guest.tap(card.locator('.add-btn'), dish, guest.plan.hasOwnStore ? 0 : undefined);
}

/** Some stores have a second button, which may lead past the cart. */
async function openCart(guest: Guest): Promise<void> {
  const second = guest.page.locator('.shopping-cart-btn');
  const takesSecond = (await second.count()) > 0 && guest.dice.chance('second button', 0.6);
  await guest.leave(takesSecond ? second : guest.page.locator('.bag-btn'), 'the cart');
}

const OTHER_TIME = 'Change time';

/** One of each group that a dish may ask about. */
const CHOICES = [/^Regular/, /^(Mild|Medium)/, /^Miso salmon/, /^Edamame/, /^Rolled omelette/, /^Green tea/];

async function choose(guest: Guest): Promise<void> {
  const { page } = guest;
  const ends = button(page, /^(Add to my cart|Confirm|Update|Next|Continue)/i).last();
  await ends.waitFor();
  for (const name of CHOICES) {
    const choice = button(page, name).first();
    if ((await choice.count()) && (await choice.getAttribute('aria-pressed')) !== 'true')
      await choice.click();
  }
  await guest.leave(ends, 'what is chosen');
}

/** What is sold out. Some checkouts let the cart be changed, too. */
export async function takeOut(guest: Guest): Promise<boolean> {
  const { soldOut } = guest.staff;
  const line = guest.page.locator('.cart-line').filter({ hasText: soldOut }).first();
  if (!soldOut || !(await line.count())) return false;
  await guest.leave(button(line, /^(Delete|One fewer)$/).first(), 'Delete');
  return true;
}

async function leaveCart(guest: Guest): Promise<void> {
  const { page, place, portions } = guest;
  if (await takeOut(guest)) return;
  const asking = page.locator('.cart-line').filter({ hasText: 'Please choose' }).first();
  // The way to the checkout leads there, too.
  if ((await asking.count()) && guest.dice.chance('edits', 0.5))
    return guest.leave(button(asking, 'Edit'), 'Edit');
  // At a table it says "Confirm".
  if (place.mode !== 'prekiosk') return guest.leave(button(page, /^(Checkout|Confirm)$/).first(), 'Checkout');
  guest.books.guestOrders({ sum: 0, portions, lines: [], place: '', wish: place });
  await guest.leave(button(page, 'Save Order'), 'Save Order', 0.5);
}

/** From the first dish to the way out of the cart. */
export const FILLING: Acts = {
  menu: (guest, screen) =>
    guest.plan.sale || isAtOtherStore(guest, screen) ? startOrder(guest) : fillCart(guest, screen),
  choices: choose,
  // Staff may go on after a pause, but not the kitchen.
  paused: (guest, { buttons }) =>
    guest.isKitchenClosed && buttons.includes(OTHER_TIME)
      ? guest.leave(button(guest.page, OTHER_TIME), OTHER_TIME)
      : guest.staff.resume(guest),
  cart(guest, screen) {
    // On a wide screen it stands beside the menu.
    if (screen.portions && !(guest.hasChosen && guest.hasAllDishes)) return fillCart(guest, screen);
    // Only the menu tells where and when, and how many dishes have come.
    return guest.hasChosen && !guest.isAdding ? leaveCart(guest) : guest.stepOut();
  },
};
