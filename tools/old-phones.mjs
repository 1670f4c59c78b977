// Before iOS 16.4 browsers skip a media query such as `(width < 600px)`, and with it what makes a page fit a phone.
import { readFileSync, readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Containers have known such conditions from the start. */
const RANGE = /\((?:[\d.]+[a-z]+ ?<=? ?)?(?:width|height) ?[<>]=? ?[\d.]+[a-z]+\)(?<!@container[^{]*)/g;

/** @param {string} folder of the built pages */
export function checkMediaQueries(folder) {
  const files = readdirSync(folder).filter((name) => /\.(?:css|html|js)$/.test(name));
  const found = files.flatMap((name) => readFileSync(join(folder, name), 'utf8').match(RANGE) ?? []);
  if (found.length)
    throw new Error(`Old phones can't read ${found.join(', ')}: write (max-width: …) or (min-width: …)`);
}
