import { setTimeout } from 'node:timers/promises';
import type { Locator } from '@playwright/test';

/** A finger doesn't wait, as `dblclick` does, until a busy page has dealt with the first half. */
export async function tapTwice(control: Locator, gap: number): Promise<void> {
  const page = control.page();
  await control.click({ trial: true });
  const box = await control.boundingBox();
  // The page has gone on.
  if (!box) return;
  const client = await page.context().newCDPSession(page);
  const [x, y, now] = [box.x + box.width / 2, box.y + box.height / 2, Date.now()];
  // It notes its own time: on a busy machine the second half would come later than any guest's.
  const tap = (clickCount: number, time: number) =>
    Promise.all(
      (['mousePressed', 'mouseReleased'] as const).map((type) =>
        client.send('Input.dispatchMouseEvent', {
          ...{ type, x, y, button: 'left', clickCount, timestamp: time / 1000 },
        }),
      ),
    );
  await Promise.all([tap(1, now), setTimeout(gap).then(() => tap(2, now + gap))]);
  await client.detach();
}
