import { setTimeout } from 'node:timers/promises';
import { ownMember, signedIn } from '../shop';
import { button, modeBar } from '../steps';
import { pickTomorrowAt } from '../time-steps';
import type { Acts, Guest } from './guest';
import type { Place } from './places';
import { type Screen, readScreen } from './screen';

async function chooseMode(guest: Guest): Promise<void> {
  const mode = guest.page.getByRole('dialog').getByRole('button', { name: modeNameOf(guest.place) });
  // It may be about the time alone.
  if (await mode.count()) await mode.click();
  if (guest.place.hour) await guest.page.getByText('Schedule for later').click();
  await guest.leave(button(guest.page, 'Confirm'), 'Confirm');
  guest.hasChosen = true;
  guest.awaitsQuestion = false;
}

async function chooseStore(guest: Guest): Promise<void> {
  const { page, place } = guest;
  const name = place.pickup ?? place.store ?? /Marina|Bayfront/;
  await guest.leave(page.getByTestId('select-store').filter({ hasText: name }), 'the store');
  // A late second tap on "Checkout" has confirmed the mode that stood there: the guest looks at it in the menu.
  if (guest.awaitsQuestion) guest.hasChosen = guest.awaitsQuestion = false;
  // A home page or the former menu may be in view until the new one is there: whoever has just chosen looks where that leads first.
  const isOnTheWay = (now?: Screen) =>
    now?.name === 'home' || (now?.name === 'menu' && !now.address.includes(`/store/${place.storeId}/`));
  for (let looks = 0; looks < 24 && isOnTheWay(await readScreen(page)); looks++) await setTimeout(80);
  // The app still takes over what was chosen: no finger is at the next page as soon as an address that a move sets.
  await setTimeout(500);
}

const modeNameOf = ({ mode }: Place) => ({ dinein: 'Dine-in', delivery: 'Delivery' })[mode] ?? 'Takeaway';

/** A member has it at hand; it can be looked for, or typed in. */
async function chooseAddress(guest: Guest): Promise<void> {
  const { page } = guest;
  const street = guest.place.street!;
  const saved = page.locator('app-delivery .ui-row').filter({ hasText: street });
  if (await saved.count()) return guest.leave(saved.first(), 'the saved address');
  if (guest.dice.chance('new address', 0.5))
    return guest.leave(button(page, /Add a new address/), 'Add a new address');
  await page.getByRole('combobox', { name: 'Search delivery address' }).fill(street);
  await guest.leave(page.getByRole('option', { name: street }).first(), 'the found address');
}

async function enterAddress(guest: Guest): Promise<void> {
  const street = guest.page.getByRole('textbox', { name: 'Street' });
  if (!(await street.inputValue())) await street.fill(guest.place.street!);
  await guest.page.getByLabel('Floor and unit').fill('21-03');
  await guest.leave(button(guest.page, 'Save address'), 'Save address');
}

/** The bar over the menu says it. */
export async function isAsWished(guest: Guest): Promise<boolean> {
  const { store, street, hour, courtId } = guest.place;
  // The link has said it all.
  if (!store && (!hour || hour === 'later')) return true;
  const text = await modeBar(guest.page).innerText();
  const parts = [store, street, hour && `${hour}:0`, !courtId && store && modeNameOf(guest.place)];
  return parts.every((part) => !part || text.includes(part));
}

/** Some brands' home is the menu of one store. */
export function isAtOtherStore(guest: Guest, { address }: Screen): boolean {
  const { sign, storeId } = guest.place;
  return !!sign && !address.startsWith(`/order/store/${storeId}/`);
}

/** The brand's home leads to Marina; anything else is opened by its link again. */
export async function startOrder(guest: Guest): Promise<void> {
  const { page, plan, place } = guest;
  // Whoever is back here has chosen in vain, be it that the session has ended.
  guest.hasChosen = guest.awaitsQuestion = guest.isAskedAtCart;
  guest.isAskedAtCart = false;
  // Whoever has read a table's code sits there.
  if ((place.storeId === 101 || place.store || place.spot || place.home) && !plan.sale)
    return guest.leave(button(page, /^Order now$/i).first(), 'Order Now');
  guest.diary.note('opens the link again');
  // Only members buy these.
  const signsIn = plan.sale && !guest.people.member;
  await page.goto(signsIn ? signedIn(guest.address, ownMember()) : guest.address, { waitUntil: 'commit' });
}

async function signInToRoom(guest: Guest): Promise<void> {
  await guest.page.getByLabel('Room number').fill(guest.place.room!);
  await guest.page.getByLabel('Last name').fill('Rahman');
  await guest.leave(button(guest.page, 'Confirm'), 'Confirm the room');
}

async function chooseTime(guest: Guest): Promise<void> {
  const dialog = guest.page.locator('app-time-selection-directory, app-time-selection-page');
  const { hour = 12 } = guest.place;
  if (guest.staff.opensAt && !guest.place.hour) {
    await guest.staff.awaitOpening(guest);
    const now = dialog.getByText('Now', { exact: true });
    const ends = button(dialog, /^(Confirm|Continue)$/);
    if (await now.count()) await now.click();
    // The checkout's page may have been there before the store opened. Without an answer, the order is for now.
    else if (await ends.isDisabled()) return guest.stepOut();
    return guest.leave(ends, 'now');
  }
  if (hour === 'later') {
    // A single time stands in a plain field, chosen already.
    if (!(await dialog.locator('#slot-time:not(mat-select)').count())) {
      await dialog.getByRole('combobox', { name: /time/i }).click();
      await guest.page.getByRole('option').filter({ hasText: ':' }).first().click();
    }
    return guest.leave(button(dialog, /^(Confirm|Continue)$/), 'the first time');
  }
  // A delivery takes its way beside.
  const time = new RegExp(`^${hour}:0[05]( ${hour < 12 ? 'A' : 'P'}M)?$`);
  await pickTomorrowAt(guest.page, time, dialog);
  await guest.leave(button(dialog, /^(Confirm|Continue)$/), 'the time');
}

/** Where, when and how the guest orders. */
export const CHOOSING: Acts = {
  // The bag may hold what the guest has left at another place, whose way back leads here, not to the menu. Whoever has paid leaves it alone.
  home: (guest, { portions }) =>
    portions && guest.portions && guest.hasChosen && !guest.books.isKnownPaid
      ? guest.leave(guest.page.locator('.bag-btn').last(), 'the bag')
      : startOrder(guest),
  reorder: (guest) => guest.leave(button(guest.page, /^Order (Again|Now)$/).first(), 'Order Again'),
  storeHome: (guest) => guest.leave(button(guest.page, 'Order Now').first(), 'Order Now'),
  orderPage(guest) {
    const name = modeNameOf(guest.place);
    return guest.leave(guest.page.locator('app-ordering-page').getByRole('button', { name }), name);
  },
  modes: chooseMode,
  options(guest) {
    const name = modeNameOf(guest.place);
    return guest.leave(guest.page.getByRole('dialog').getByRole('button', { name }), name);
  },
  room: signInToRoom,
  stores: chooseStore,
  addresses: chooseAddress,
  map: (guest) => guest.leave(button(guest.page, 'Enter it yourself'), 'Enter it yourself'),
  newAddress: enterAddress,
  time: chooseTime,
};
