import { MOVES } from '../e2e/soak/moves';
import { BARE, WISHES, addressOf } from '../e2e/soak/places';
import { PHONES } from '../e2e/soak/plan';
import { STAFF_MOVES } from '../e2e/soak/staff';

/** Begins a soak with what may happen, and closes it with the sums of what its visits went through, and the way to repeat those that failed. */
export default class {
  #sums = new Map();
  #failed = [];

  onBegin() {
    const wishes = [...BARE, ...WISHES].map(
      (wish) => `${addressOf(wish)}${wish.hour ? ` tomorrow at ${wish.hour}` : ''}`,
    );
    const phones = new Set(PHONES.map((phone) => `a number like ${phone}`));
    console.log(`Wishes: ${[...wishes, ...phones, ...Object.keys({ ...MOVES, ...STAFF_MOVES })].join('; ')}`);
  }

  onTestEnd(test, { attachments, status }) {
    const counts = attachments.find(({ name }) => name === 'counts')?.body ?? '{}';
    for (const [event, count] of Object.entries(JSON.parse(String(counts))))
      this.#sums.set(event, (this.#sums.get(event) ?? 0) + count);
    if (status !== 'passed') this.#failed.push(/\d+/.exec(test.title)?.[0]);
  }

  onEnd() {
    console.log();
    for (const [event, sum] of [...this.#sums].sort()) console.log(`${String(sum).padStart(6)} ${event}`);
    if (this.#failed.length)
      console.log(
        `\nAgain: npm run soak -- --seed ${process.env['SOAK_SEED']} --only ${this.#failed.join()}`,
      );
  }
}
