import { setTimeout } from 'node:timers/promises';
import { stripVTControlCharacters } from 'node:util';
import { errors, type Locator, type Page } from '@playwright/test';
import { DECLINED, PAYS, enterCard } from '../card-steps';
import { applyCode, fillContact, placeOrderButton } from '../checkout-steps';
import { ownMember, signedIn } from '../shop';
import { button } from '../steps';
import type { BadLine } from './bad-line';
import type { Books } from './books';
import type { Diary } from './diary';
import { ALL_METHODS, METHODS, type Dice, type Method, type Plan } from './plan';
import { readScreen, type Screen } from './screen';

/** Long enough for a busy machine; a visit that goes well never waits for it. */
const PATIENCE = 30_000;
const MOST_STEPS = 120;
const MOST_WHIMS = 3;
const RETRY = /^(Try again|Reload|Retry)$/i;
const TO_MENU = 'Go to the menu';
/** The answers to an alert or a question that lead on to the order. */
const GO_ON = [/^Continue/i, RETRY, /^OK$/i, /^Close$/i];

/** A step gives false when the screen offers nothing to do yet. */
type Step = (screen: Screen) => Promise<boolean | void>;

/**
 * Wants one order, and does what each screen offers until it is confirmed. Whims aside, the guest never helps the app out: a screen
 * that needs the browser's own buttons is a dead end.
 */
export class Guest {
  /** What the guest has seen in the cart. */
  portions = 0;
  private readonly dishes: string[];
  private method: Method;
  private isRefused: boolean;
  /** Of this stay at the checkout. */
  private done = new Set<'code' | 'payment' | 'scanned'>();
  private seen?: Screen['name'];
  private hasJustOrdered = false;
  private isAdding = false;
  private whims = 0;
  private isServed = false;
  private waitingSince = Date.now();

  constructor(
    private readonly page: Page,
    private readonly plan: Plan,
    private readonly dice: Dice,
    private readonly line: BadLine,
    private readonly books: Books,
    private readonly diary: Diary,
  ) {
    this.dishes = [...plan.dishes];
    this.method = plan.method;
    this.isRefused = plan.isRefusedOnce;
  }

  async visit(): Promise<void> {
    const { page, plan } = this;
    const start = plan.fromHome ? '/home/brand/10' : `/order/store/${plan.storeId}/mode/${plan.mode}`;
    await page.goto(plan.isMember ? signedIn(start, ownMember()) : start, { waitUntil: 'commit' });
    page.setDefaultNavigationTimeout(PATIENCE);
    for (let steps = 0; !this.isServed;) {
      this.books.checkSoFar();
      const screen = await readScreen(page);
      if (screen && (await this.tryStep(screen))) {
        this.waitingSince = Date.now();
        if (++steps > MOST_STEPS) throw new Error(`NO WAY ON: in circles at ${JSON.stringify(screen)}`);
      } else await this.wait(screen);
    }
  }

  private async tryStep(screen: Screen): Promise<boolean> {
    this.seen = screen.name;
    this.hasJustOrdered &&= ['busy', 'checkout'].includes(screen.name);
    if (['menu', 'cart'].includes(screen.name)) this.done.clear();
    // Gone back beyond the first page
    if (screen.address === 'about:blank')
      return this.page.goForward({ waitUntil: 'commit' }).then(() => true);
    // A control that is covered or gone sends the guest back to looking; each further try gets more time.
    this.page.setDefaultTimeout(Math.min(2000 + Date.now() - this.waitingSince, PATIENCE / 3));
    const retry = screen.name !== 'receipt' && screen.buttons.find((label) => RETRY.test(label));
    try {
      if (retry) await this.answer(screen, retry);
      else if ((await this.steps[screen.name](screen)) === false) return false;
    } catch (error) {
      if (!(error instanceof errors.TimeoutError) && !/detached|destroyed|navigat/.test(String(error)))
        throw error;
      this.diary.note(
        `could not act on ${screen.name}: ${stripVTControlCharacters(String(error)).replace(/\s+/g, ' ').slice(0, 600)}`,
      );
      return false;
    }
    if (!this.isServed && !this.isAdding) await this.followWhim(screen.name, 0.06);
    return true;
  }

  private async wait(screen: Screen | undefined): Promise<void> {
    if (Date.now() - this.waitingSince > PATIENCE) {
      const isLost = screen?.name === 'menu' && screen.portions < this.portions;
      throw new Error(`${isLost ? 'CART LOST' : 'NO WAY ON'}: ${JSON.stringify(screen)}`);
    }
    await setTimeout(80);
  }

  private readonly steps: Record<Screen['name'], Step> = {
    busy: async () => false,
    other: async (screen) => screen.buttons.includes(TO_MENU) && this.answer(screen, TO_MENU),
    home: () => this.leave(button(this.page, 'Order Now').first(), 'Order Now'),
    modes: () => this.chooseMode(),
    stores: () => this.leave(this.page.getByTestId('select-store').filter({ hasText: 'Marina' }), 'Marina'),
    menu: (screen) => this.fillCart(screen),
    cart: () => this.leave(button(this.page, 'Checkout'), 'Checkout'),
    checkout: (screen) => this.checkOut(screen),
    payment: () => this.choosePayment(),
    bank: (screen) => this.payAtBank(screen),
    code: () => this.payByCode(),
    receipt: (screen) => this.readReceipt(screen),
    alert: (screen) => this.answerAlert(screen),
    dialog: (screen) => this.answerAlert(screen),
  };

  private async chooseMode(): Promise<void> {
    const name = this.plan.mode === 'dinein' ? 'Dine-in' : 'Takeaway';
    await this.page.getByRole('dialog').getByRole('button', { name }).click();
    await this.leave(button(this.page, 'Confirm'), 'Confirm');
  }

  private async fillCart({ portions }: Screen): Promise<boolean | void> {
    if (portions < this.portions) return this.findsCartOrdered();
    if (this.isAdding && portions > this.portions) this.dishes.shift();
    else if (this.isAdding && Date.now() - this.waitingSince < 3000) return false;
    this.portions = portions;
    const [dish] = this.dishes;
    this.isAdding = false;
    if (this.books.hasPosted && (await this.followWhim('menu after a post', 0.3))) return;
    if (!dish) return this.leave(this.page.locator('.bag-btn'), 'the cart');
    const cards = this.page.locator('app-item-card');
    const card = cards.filter({ hasText: dish }).first();
    // The menu draws only what is near the screen.
    this.isAdding = (await card.count()) > 0;
    await (this.isAdding ? card : cards.last()).evaluate((near) => near.scrollIntoView({ block: 'center' }));
    if (!this.isAdding) return false;
    await this.tap(card.locator('.add-btn'), dish);
  }

  /** The cart comes a moment after the menu, unless the app has seen it ordered. */
  private async findsCartOrdered(): Promise<boolean> {
    this.isServed = Date.now() - this.waitingSince > 3000 && (await this.books.placed()).length > 0;
    if (this.isServed) this.diary.count('ended at an emptied cart');
    return this.isServed;
  }

  private async checkOut({ buttons, text }: Screen): Promise<boolean | void> {
    const { page, plan, done } = this;
    if (!buttons.some((label) => /^Place Order.*\d/i.test(label))) return false;
    // An overlay may go a moment before the page does.
    if (this.hasJustOrdered && Date.now() - this.waitingSince < 5000) return false;
    if (await page.locator('app-contact-fields input.ng-invalid').count()) return fillContact(page);
    if (plan.code && !done.has('code')) {
      done.add('code');
      this.diary.note('enters the code');
      if (!text.includes(plan.code)) return applyCode(page, plan.code);
    }
    if (!done.has('payment'))
      return page
        .locator('#section-payment')
        .getByRole('button', { name: /payment method/i })
        .click();
    if (this.line.isBusy) return false;
    await placeOrderButton(page).click({ trial: true });
    const sum = Number(/\d+\.\d\d/.exec(await placeOrderButton(page).innerText())?.[0]);
    this.books.guestOrders(sum);
    await this.leave(placeOrderButton(page), `Place Order ${sum}`, 0.5);
    this.hasJustOrdered = true;
    done.delete('scanned');
    await this.followWhim('ordering', 0.3);
  }

  private async choosePayment(): Promise<void> {
    const step = this.page.locator('app-payment-step');
    await step.getByRole('radio', { name: METHODS[this.method], exact: true }).click();
    if (this.method === 'card') {
      const newCard = step.getByText('Use a new card');
      if (await newCard.isVisible()) await newCard.click();
      await enterCard(this.page, this.isRefused ? DECLINED : PAYS);
    }
    await this.leave(step.getByRole('button', { name: 'Apply' }), `Apply ${this.method}`);
    this.done.add('payment');
  }

  private async payAtBank({ buttons }: Screen): Promise<void> {
    const refusal = this.isRefused && this.dice.pick('refusal', ['Decline', 'Cancel']);
    const decision = buttons.includes('Pay') ? refusal || 'Pay' : 'Continue';
    this.diary.note(`at the bank: ${decision}`);
    this.isRefused = false;
    await button(this.page, decision).click();
    await this.followWhim('back from the bank', 0.25);
  }

  private async payByCode(): Promise<boolean | void> {
    if (this.done.has('scanned')) {
      // To the app's next question
      if (!this.line.isBusy) await this.page.clock.fastForward(10_000);
      return false;
    }
    this.done.add('scanned');
    if (await this.followWhim('code', 0.2)) return;
    this.diary.note('pays the code');
    await this.books.payCode();
    await this.followWhim('paid code', 0.2);
  }

  private async readReceipt({ address, text }: Screen): Promise<boolean | void> {
    const id = Number(/\/order\/(\d+)/.exec(address)?.[1]);
    // On the way back the address changes before the page does.
    if (!id) return false;
    await this.books.checkReceipt(id, text);
    this.isServed = !(await this.followWhim('receipt', 0.25));
    if (this.isServed) this.diary.count('ended at the receipt');
  }

  private async answerAlert(screen: Screen): Promise<boolean | void> {
    const [label] = GO_ON.flatMap((wanted) => screen.buttons.filter((text) => wanted.test(text)));
    if (!label) return false;
    await this.answer(screen, label);
    this.hasJustOrdered = /^Continue/.test(label);
    if (this.hasJustOrdered) return;
    if (screen.text.includes('declined')) {
      this.isRefused = false;
      this.done.delete('payment');
    } else if (this.books.hasPosted && this.dice.chance('other method', 0.25)) {
      this.method = this.dice.pick('method', ALL_METHODS);
      this.done.delete('payment');
    }
    // The app takes no order for three seconds after an answer.
    if (!this.line.isBusy) await this.page.clock.fastForward(3000);
  }

  private async answer({ name, text }: Screen, label: string): Promise<void> {
    this.diary.note(`${label} on ${name}: ${text.slice(0, 110)}`);
    await button(this.page, label).last().click();
    await this.awaitChange();
  }

  private async leave(control: Locator, name: string, twiceShare?: number): Promise<void> {
    await this.tap(control, name, twiceShare);
    await this.awaitChange();
  }

  private async tap(control: Locator, name: string, twiceShare = 0.25): Promise<void> {
    if (this.dice.chance(`twice ${name.split(' ')[0]}`, twiceShare)) {
      // A quick one, and for the order also one that outlasts the button's own pause
      const delay = this.dice.pick('gap', name.startsWith('Place') ? [10, 60, 200] : [10, 60]);
      this.diary.count('double taps', `${name}, ${2 * delay} ms apart`);
      await control.dblclick({ delay });
    } else {
      this.diary.note(`taps ${name}`);
      await control.click();
    }
  }

  /** Gives a tap a moment to show, so that it is not made again. */
  private async awaitChange(): Promise<void> {
    for (let looks = 0; looks < 12 && (await readScreen(this.page))?.name === this.seen; looks++)
      await setTimeout(50);
  }

  private async followWhim(moment: string, share: number): Promise<boolean> {
    if (this.whims >= MOST_WHIMS || !this.dice.chance(`whim at ${moment}`, share)) return false;
    this.whims++;
    await setTimeout(this.dice.pick('hesitation', [0, 150, 500]));
    const whim = this.dice.pick('whim', ['reloads', 'steps back']);
    this.diary.count(whim, `at ${this.page.url().replace(/^http:..[^/]+/, '')}`);
    const options = { waitUntil: 'commit', timeout: 5000 } as const;
    // The app may be leaving the page at this very moment.
    await (whim === 'reloads' ? this.page.reload(options) : this.page.goBack(options)).catch(() => undefined);
    await setTimeout(200);
    return true;
  }
}
