import type { Page, Request } from '@playwright/test';
import { expect } from './shop';

/** The app fetches code in the background until this long after its start. */
const BACKGROUND_WORK = 3000;

/**
 * Call it before the page opens; what it gives waits until the app has fetched all that it fetches unasked. "networkidle" won't do:
 * it comes once, at the first lull.
 */
export async function watchSettling(page: Page): Promise<() => Promise<void>> {
  const open = new Set<Request>();
  let started = 0;
  page.on('request', (request) => {
    if (request.resourceType() !== 'script') return;
    open.add(request);
    started++;
  });
  page.on('requestfinished', (request) => open.delete(request));
  page.on('requestfailed', (request) => open.delete(request));
  await page.clock.install();

  return async () => {
    let seen = -1;
    const isQuiet = async () => {
      const wasQuiet = !open.size && seen === started;
      seen = started;
      await page.clock.runFor(BACKGROUND_WORK);
      return wasQuiet && seen === started;
    };
    await expect.poll(isQuiet, { intervals: [300] }).toBe(true);
  };
}
