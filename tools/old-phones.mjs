// What browsers before iOS 16.4 skip, and with it what makes a page fit a phone, or its texts readable.
import { readFileSync, readdirSync } from 'node:fs';
import { join } from 'node:path';

/** A media query such as `(width < 600px)`. Containers have known such conditions from the start. */
const RANGE = /\((?:[\d.]+[a-z]+ ?<=? ?)?(?:width|height) ?[<>]=? ?[\d.]+[a-z]+\)(?<!@container[^{]*)/g;
/** The ground that stands in for a mix of colours, which is the first of them, in the colour of a text. */
const TEXT_AS_GROUND =
  /(?<=background-color: ?)(?:currentcolor|var\(--(?:good|bad|ink[\w-]*)\))(?=\}@supports ?\(color: ?color-mix)/gi;

/** @param {string} folder of the built pages */
export function checkForOldPhones(folder) {
  const texts = readdirSync(folder)
    .filter((name) => /\.(?:css|html|js)$/.test(name))
    .map((name) => readFileSync(join(folder, name), 'utf8'));
  const find = (pattern) => texts.flatMap((text) => text.match(pattern) ?? []).join(', ');
  const ranges = find(RANGE);
  if (ranges) throw new Error(`Old phones can't read ${ranges}: write (max-width: …) or (min-width: …)`);
  const grounds = find(TEXT_AS_GROUND);
  if (grounds)
    throw new Error(
      `Old phones can't mix ${grounds} into a ground: take bg-bad-tint or bg-hovered, or mix the ground first`,
    );
}
