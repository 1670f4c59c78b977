import type { APIRequestContext, Response } from '@playwright/test';
import { changeStore } from '../staff-steps';
import { sleep } from '../time-steps';
import type { Books } from './books';
import type { Guest } from './guest';
import type { Move } from './moves';
import type { Screen } from './screen';

/** What a renamed dish has behind its name. */
export const ADDITION = ' with Egg';
const NOT_TO_HAVE = /sold out|not available|no longer available|exceeds the current stock/i;

interface Work {
  dish: string;
  change(request: APIRequestContext, storeId: number): Promise<unknown>;
  /** What a screen has to say of it. */
  told?: RegExp;
}

const changeDish =
  (name: string, change: object | null): Work['change'] =>
  (request, storeId) =>
    changeStore(request, storeId, { items: { [name]: change } });

/** To the end of the next category. */
async function moveDish(request: APIRequestContext, storeId: number, name: string): Promise<void> {
  const { data } = await (await request.get(`/api/v1/menu/store/${storeId}.json`)).json();
  const groups = data.menu.groups as { name: string; items: { name: string }[] }[];
  const [from, to] = ['Rice Bowls', 'Noodles & Soups'].map(
    (name) => groups.find((group) => group.name === name)!.items,
  );
  const at = from.findIndex((item) => item.name === name);
  to.push(...from.splice(at, 1));
  await changeStore(request, storeId, { menu: { groups } });
}

/** Each has a dish of its own, so that one is always left. */
const WORK: Record<string, Work> = {
  'staff rename a dish': {
    dish: 'Nasi Lemak',
    change: changeDish('Nasi Lemak', { name: `Nasi Lemak${ADDITION}` }),
    told: /“Nasi Lemak” is now “Nasi Lemak with Egg”/,
  },
  'staff move a dish to another category': {
    dish: 'Charcoal Beef Gyudon',
    change: (request, storeId) => moveDish(request, storeId, 'Charcoal Beef Gyudon'),
  },
  'staff sell out a dish': {
    dish: 'Paella for One',
    change: changeDish('Paella for One', { inventory: 0 }),
    told: NOT_TO_HAVE,
  },
  'staff take a dish off the menu': {
    dish: 'Paella for One',
    change: changeDish('Paella for One', null),
    told: NOT_TO_HAVE,
  },
};

/** Of the phone that has just had a menu, to show what it says. */
const TO_READ = 3000;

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

  async work({ page, place }: Guest, work: Work): Promise<void> {
    await work.change(page.request, place.storeId);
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
    for (const done of this.done) done.isTold ||= all.includes(done.dish) && !!done.told?.test(all);
  }

  /** The next cart begins with the menu as it is. */
  beginCart(): void {
    for (const done of this.done) done.isTold = true;
  }

  /** Called with the dishes that go to the kitchen. */
  checkTold(lines: string[]): void {
    for (const { dish, told, knownAt, isTold } of this.done) {
      const isOrdered = lines.some((line) => line.includes(dish));
      // The kitchen refuses what it hasn't got. A new name counts from when the phone has had the menu.
      const isLeft = isOrdered && (told === NOT_TO_HAVE || Date.now() < knownAt + TO_READ);
      if (!told || isTold || isLeft) continue;
      const what = isOrdered ? 'is ordered under a new name' : 'was taken out';
      this.books.complain(`NOT TOLD: ${dish} ${what}, and no screen has said so`);
    }
  }
}

/** The guest has it in the cart, and something else. */
const canWork = ({ books, chosen, place, plan, staff }: Guest, { dish }: Work) =>
  !books.hasPosted &&
  place.storeId === plan.place.storeId &&
  chosen.has(dish) &&
  chosen.size > 1 &&
  staff.taken !== dish;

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
