import { button, modal } from '../steps';
import type { Acts, Guest } from './guest';
import { ALL_METHODS } from './plan';
import { EMPTY_CART, RETRY, type Screen } from './screen';

const TO_MENU = 'Go to the menu';
const TO_LOGIN = /^(Go to login|Log in \/ Sign up)$/;
const USE_REWARD = 'Use Now';
const TO_HISTORY = 'Order History';
const TO_ORDER = 'Order Details';
const ADDS_PREVIOUS = 'previous order to your cart';
/** The moves after which somebody else, or nobody, is signed in. */
const LEAVING = /logs out|another member/;
/** The answers to an alert or a question that lead on to the order. */
const GO_ON = [
  /^Order as Guest$/i,
  /^(Continue|Pay$)/i,
  RETRY,
  /^OK$/i,
  /^Change time$/,
  /^Edit in Cart$/i,
  /^Close$/i,
  /^Back$/i,
];

async function readReceipt(guest: Guest, { address, text }: Screen): Promise<boolean | void> {
  const isCode = address.includes('prekiosk');
  const id = isCode ? guest.books.latest : Number(/\/order\/(\d+)/.exec(address)?.[1]);
  // On the way back the address changes before the page does.
  if (!id) return false;
  if (guest.books.closed.has(id)) return beginNextRound(guest, isCode);
  // The app asks in a moment, and leads back to the code.
  if (text.includes('Payment in progress')) return false;
  await guest.books.checkReceipt(id, text);
  guest.isServed = !(await guest.followWhim('receipt', 0.25));
  if (!guest.isServed) return;
  guest.diary.count('ended at the receipt');
  await guest.orderOnceMore();
}

/** Whoever sits at a table still does so, whichever way leads back to the menu. */
function beginNextRound(guest: Guest, isCode: boolean): Promise<void> {
  const ways = guest.place.spot ? ['Order Again', 'Menu', 'Home'] : ['Order Again'];
  const way = isCode ? 'Home' : guest.dice.pick('next round', ways);
  const isInFooter = !isCode && way !== 'Order Again';
  const place = isInFooter ? guest.page.locator('app-footer-directory') : guest.page;
  const ends = button(place, way);
  return guest.leave(isInFooter ? ends.first() : ends.last(), way);
}

/** Whoever sits at none has come by a way that isn't theirs, and opens the link again. */
async function sayTable(guest: Guest): Promise<void> {
  const { page, place, address } = guest;
  if (!place.spot) return void (await page.goto(address, { waitUntil: 'commit' }));
  await modal(page).getByRole('textbox').fill(place.spot);
  await guest.leave(button(modal(page), 'Confirm'), 'Confirm the table');
}

async function answerAlert(guest: Guest, screen: Screen): Promise<boolean | void> {
  if (screen.text.includes('your table no.')) return sayTable(guest);
  const [next] = GO_ON.flatMap((wanted) => screen.buttons.filter((text) => wanted.test(text)));
  // A dialog may still be loading what it is for.
  if (next === 'Close' && Date.now() - guest.waitingSince < 2000) return false;
  // Whoever has paid doesn't begin anew as another member, and looks it up when asked whether this is one more order.
  const hasPaid = (await guest.books.placed()).length > 0;
  const login = screen.buttons.find((label) => TO_LOGIN.test(label));
  const logsIn = !hasPaid && login && guest.dice.chance('logs in', 0.5);
  const usesReward = screen.buttons.includes(USE_REWARD) && guest.dice.chance('uses a reward', 0.5);
  const looksUp = hasPaid && screen.buttons.includes(TO_HISTORY);
  const label =
    (await answerWhereOrWhich(guest, screen)) ??
    (looksUp ? TO_HISTORY : logsIn ? login : usesReward ? USE_REWARD : next);
  if (!label) return false;
  if (label === 'Change time') await guest.staff.awaitOpening(guest);
  await guest.answer(screen, label);
  // The phone sleeps once.
  if (screen.text.includes('Page timed out') && guest.timeOuts++)
    guest.books.complain('NO WAY ON: "Page timed out" comes again');
  // The bag counts them a moment later, as it does a dish that was tapped.
  if (screen.text.includes(ADDS_PREVIOUS) && label === 'OK') {
    guest.isAdding = true;
    guest.hasAllDishes = false;
  }
  // One that was paid before a reload: whoever reads it buys no other.
  guest.books.isKnownPaid ||= screen.text.includes('Top-up successful');
  guest.hasJustOrdered = /^(Continue|Pay$|Order as Guest$)/.test(label);
  if (guest.hasJustOrdered) return;
  if (screen.text.includes('declined')) {
    guest.isRefused = false;
    guest.done.delete('payment');
  } else if (label === 'Back') {
    // The e-wallet lacks the money.
    if (guest.method !== 'e-wallet')
      guest.books.complain(`NOT AS SAID: the e-wallet is to pay, and ${guest.method} was chosen`);
    guest.method = guest.plan.method;
    guest.done.delete('payment');
  } else if (guest.books.hasPosted && guest.dice.chance('other method', 0.25)) {
    guest.method = guest.dice.pick('method', ALL_METHODS);
    guest.done.delete('payment');
  }
  // The app takes no order for three seconds after an answer.
  if (!guest.line.isBusy) await guest.page.clock.fastForward(3000);
}

/** Whether the guest still sits at a table, and looks at an order that waits. */
async function answerWhereOrWhich(guest: Guest, { text, buttons }: Screen): Promise<string | undefined> {
  const table = /still at table (.+)\?/.exec(text)?.[1];
  if (table) return table === guest.place.spot ? 'Yes' : 'No';
  // Dishes with a remark go with the member who has made it.
  if (text.includes(ADDS_PREVIOUS) && guest.moves.some((move) => LEAVING.test(move))) return 'Cancel';
  // The next tap that orders tries it again.
  if (text.includes("promo code can't be checked")) return 'Cancel';
  const own = buttons.includes(TO_ORDER) && (await guest.books.findOrderIn(text));
  if (!own || !guest.dice.chance('looks at the order', 0.7)) return undefined;
  guest.books.turnTo(own);
  return TO_ORDER;
}

/** What the app asks or tells, and the orders that it shows. */
export const ANSWERING: Acts = {
  async other(guest, screen) {
    // A member has been looking at their own pages. A home may still be loading.
    if (!guest.plan.sale && /^\/crm\/(?!.*\/home\b)/.test(screen.address))
      return screen.buttons.includes('Back')
        ? guest.stepOut()
        : void (await guest.page.goBack({ waitUntil: 'commit' }));
    if (EMPTY_CART.test(screen.text)) {
      // Who has only stepped back, before the first dish, misses nothing there.
      const isRight = guest.isForgotten || !guest.portions;
      return (await guest.findsOrdered()) || (isRight && guest.stepOut());
    }
    return screen.buttons.includes(TO_MENU) && guest.answer(screen, TO_MENU);
  },
  history: (guest, { buttons }) =>
    guest.plan.sale && buttons.includes('Pay Now')
      ? guest.leave(button(guest.page, 'Pay Now'), 'Pay Now')
      : guest.findsOrdered(),
  receipt: readReceipt,
  alert: answerAlert,
  dialog: answerAlert,
};
