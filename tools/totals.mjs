import { appendFileSync } from 'node:fs';

/**
 * Closes a run with one plain line; `npm test` collects the lines of its runs in a file and prints their sum.
 * @param {number} passed
 * @param {number} failed
 */
export function reportTotals(passed, failed) {
  const file = process.env.TOTALS_FILE;
  if (file) appendFileSync(file, `${passed} ${failed}\n`);
  else console.log(`\n${passed} passed, ${failed} failed`);
}
