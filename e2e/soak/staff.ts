import { setTimeout } from 'node:timers/promises';
import type { Response } from '@playwright/test';
import { changeStore, hoursFromNow } from '../staff-steps';
import { sleep } from '../time-steps';
import type { Books } from './books';
import type { Guest } from './guest';
import type { Move } from './moves';
import { GATEWAYS } from './plan';
import type { Screen } from './screen';

/** What a renamed dish or choice has behind its name. */
export const ADDITION = ' with Egg';
const NOT_TO_HAVE = /sold out|not available|no longer available|exceeds the current stock/i;

interface Work {
  /** The guest has it in the cart. */
  dish?: string;
  /** What has changed of it, where it isn't the whole dish. */
  choice?: string;
  change(guest: Guest): Promise<unknown>;
  fits?(guest: Guest): boolean;
  /** What a screen has to say of it. */
  told?: RegExp;
  /** Nobody can order here until staff go on, or the hours of the store begin. */
  pausesUntil?: 'staff go on' | 'it opens';
}

const changeItem =
  (name: string, change: object | null): Work['change'] =>
  ({ page, place }) =>
    changeStore(page.request, place.storeId, { items: { [name]: change } });

async function readStore({ page, place }: Guest) {
  return (await (await page.request.get(`/api/v1/menu/store/${place.storeId}.json`)).json()).data;
}

async function readGroups(guest: Guest) {
  const groups = (await readStore(guest)).menu.groups as {
    id: number;
    name: string;
    items: { name: string }[];
  }[];
  return { groups, find: (name: string) => groups.find((group) => group.name === name)! };
}

/** To the end of the next category. */
const moveDish =
  (name: string): Work['change'] =>
  async (guest) => {
    const { groups, find } = await readGroups(guest);
    const { items } = find('Rice Bowls');
    const at = items.findIndex((item) => item.name === name);
    find('Noodles & Soups').items.push(...items.splice(at, 1));
    await changeStore(guest.page.request, guest.place.storeId, { menu: { groups } });
  };

const askWith =
  (name: string, question: string): Work['change'] =>
  async (guest) => {
    const { find } = await readGroups(guest);
    await changeItem(name, { mgroupIds: [find(question).id] })(guest);
  };

async function takeAwayPayment(guest: Guest): Promise<void> {
  const { brand } = await readStore(guest);
  const payments = (brand.payments as { gateway: string }[]).filter(
    ({ gateway }) => gateway !== GATEWAYS[guest.method],
  );
  await changeStore(guest.page.request, guest.place.storeId, { brand: { payments } });
}

const LAST = 'Charcoal Beef Gyudon';
/** The moves that lead to another order. */
const MORE = /^(loses an answer|adds a dish after all)$/;

/** What makes a dish go has one of its own, so that others are left. */
const WORK: Record<string, Work> = {
  'staff rename a dish': {
    dish: 'Nasi Lemak',
    change: changeItem('Nasi Lemak', { name: `Nasi Lemak${ADDITION}` }),
    told: /“Nasi Lemak” is now “Nasi Lemak with Egg”/,
  },
  'staff move a dish to another category': {
    dish: 'Charcoal Beef Gyudon',
    change: moveDish('Charcoal Beef Gyudon'),
  },
  'staff add a question to a dish': {
    dish: 'Charcoal Beef Gyudon',
    change: askWith('Charcoal Beef Gyudon', 'How spicy?'),
    told: /How spicy\?/,
  },
  'staff sell out a dish': {
    dish: 'Paella for One',
    change: changeItem('Paella for One', { inventory: 0 }),
    told: NOT_TO_HAVE,
  },
  'staff take a dish off the menu': {
    dish: 'Paella for One',
    change: changeItem('Paella for One', null),
    told: NOT_TO_HAVE,
  },
  'staff rename a choice': {
    dish: 'Mushroom Mapo Tofu',
    choice: 'Mild',
    change: changeItem('Mild', { name: `Mild${ADDITION}` }),
    told: /“Mild” is now “Mild with Egg”/,
  },
  'staff take a choice off the menu': {
    dish: 'Mushroom Mapo Tofu',
    choice: 'Mild',
    change: changeItem('Mild', null),
    told: /“Mild” is no longer available/,
  },
  'others buy all of a dish that is not in the cart': {
    dish: LAST,
    // Another order would lack it, also one with a dish more: the first keeps its portion until it is paid or given up.
    fits: ({ plan, moves }) => !plan.ordersAgain && !moves.some((move) => MORE.test(move)),
    async change(guest) {
      await changeItem(LAST, { inventory: guest.chosen.get(LAST) })(guest);
      guest.method = 'QR code';
      guest.done.delete('payment');
      guest.moves.push('gives up a payment, and pays in another way');
    },
  },
  'staff take away the chosen way to pay': {
    fits: ({ done }) => done.has('payment'),
    change: takeAwayPayment,
  },
  'staff pause the mode': {
    pausesUntil: 'staff go on',
    change: ({ page, place }) => changeStore(page.request, place.storeId, { suspended: [place.mode] }),
  },
  'the store is closed for a minute': {
    pausesUntil: 'it opens',
    // Doors and kitchen would never be open at the same time.
    fits: ({ plan }) => !plan.hours,
    change: ({ page, place }) =>
      changeStore(page.request, place.storeId, { openings: hoursFromNow(1, 1439) }),
  },
};

/** All that staff may change. */
export const STAFF_DISHES = [...new Set(Object.values(WORK).flatMap(({ dish }) => dish ?? []))];

/** Of the phone that has just had a menu, to show what it says. */
const TO_READ = 3000;
const MINUTE = 60_000;

interface Done extends Work {
  at: number;
  /** When the phone has had a menu that says so. */
  knownAt: number;
  isTold: boolean;
}

/** What staff have done at their store while the guest was choosing, and whether a screen has said so. */
export class Staff {
  private readonly done: Done[] = [];

  constructor(private readonly books: Books) {}

  /** The dish that nobody can have any more. */
  get taken(): string | undefined {
    return this.done.find(({ told }) => told === NOT_TO_HAVE)?.dish;
  }

  /** The same, once the guest has read it. */
  get soldOut(): string | undefined {
    return this.done.find(({ told, isTold }) => told === NOT_TO_HAVE && isTold)?.dish;
  }

  /** When the hours of the store begin; 0 where it has never been closed. */
  get opensAt(): number {
    const closing = this.done.find(({ pausesUntil }) => pausesUntil === 'it opens');
    return closing ? Math.ceil(closing.at / MINUTE) * MINUTE : 0;
  }

  /** The second time there would be nothing of that name. */
  hasChanged({ change, dish, choice }: Work): boolean {
    return this.done.some(
      (done) => done.change === change || (!!dish && done.dish === dish && done.choice === choice),
    );
  }

  async work(guest: Guest, work: Work): Promise<void> {
    const { page, place } = guest;
    await work.change(guest);
    const done: Done = { ...work, at: Date.now(), knownAt: Infinity, isTold: false };
    this.done.push(done);
    const menu = `/menu/store/${place.storeId}.json`;
    page.context().on('response', (response: Response) => {
      const isNew = response.ok() && response.request().timing().startTime > done.at;
      if (isNew && response.url().includes(menu)) done.knownAt = Math.min(done.knownAt, Date.now());
    });
  }

  /** Called with each look at the screen. */
  see({ text, news }: Screen): void {
    const all = `${text} ${news}`;
    for (const done of this.done) done.isTold ||= all.includes(done.dish ?? '') && !!done.told?.test(all);
  }

  /** The next cart begins with the menu as it is. */
  beginCart(): void {
    for (const done of this.done) done.isTold = true;
  }

  /** Called with the dishes that go to the kitchen, and what is chosen for them. */
  checkTold(rows: string[]): void {
    for (const { dish = '', choice = dish, told, knownAt, isTold } of this.done) {
      const isOrdered = rows.some((row) => row.includes(dish) && row.includes(choice));
      // The kitchen refuses what it hasn't got. Anything else counts from when the phone has had the menu.
      const isLeft = isOrdered && (told === NOT_TO_HAVE || Date.now() < knownAt + TO_READ);
      if (!told || isTold || isLeft) continue;
      const what = isOrdered ? 'is no longer what was chosen' : 'was taken out';
      this.books.complain(`NOT TOLD: ${choice} ${what}, and no screen has said so`);
    }
  }

  /** The guest looks again when staff have gone on, or the store has opened. */
  async resume(guest: Guest): Promise<boolean> {
    const { page, plan, diary } = guest;
    if (this.opensAt < Date.now() && this.done.some(({ pausesUntil }) => pausesUntil === 'staff go on')) {
      diary.count('staff go on after a pause');
      await changeStore(page.request, plan.place.storeId, { suspended: [] });
      await sleep(page, 10);
      return true;
    }
    if (await this.awaitOpening(guest)) return true;
    // From then on the menu has to come by itself: the page looks once a minute.
    const isDue = Date.now() > this.opensAt + MINUTE;
    if (!isDue) await setTimeout(5000);
    return !isDue;
  }

  /** False where nobody has to wait. */
  async awaitOpening(guest: Guest): Promise<boolean> {
    if (this.opensAt < Date.now()) return false;
    guest.diary.count('waits until the store opens');
    // What has changed may be told above the closed menu.
    for (; Date.now() < this.opensAt + 1000; await setTimeout(500)) await guest.look();
    await sleep(guest.page, 0);
    return true;
  }
}

/** The guest has the dish in the cart, and something else. */
const canWork = (guest: Guest, work: Work) => {
  const { books, chosen, place, plan, staff } = guest;
  return (
    !books.hasPosted &&
    place.storeId === plan.place.storeId &&
    chosen.size > 1 &&
    (!work.dish || chosen.has(work.dish)) &&
    !staff.hasChanged(work) &&
    work.fits?.(guest) !== false
  );
};

export const STAFF_MOVES = Object.fromEntries(
  Object.entries(WORK).map(([name, work]): [string, Move] => [
    name,
    {
      on: ['menu', 'cart', 'checkout'],
      fits: (guest) => canWork(guest, work),
      async make(guest) {
        await guest.staff.work(guest, work);
        // A phone that wakes up looks what is new.
        if (guest.dice.chance('sleeps meanwhile', 0.5)) await sleep(guest.page, 10);
      },
    },
  ]),
);
