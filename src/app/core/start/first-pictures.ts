import type { Menu } from '../../model/store/store';
import { PICTURE_WIDTH, patchUrl, pictureOf } from '../config/picture-address';
import { probeWebp } from '../platform/webp';
import type { EarlyAnswer } from './early-requests';

declare global {
  interface Window {
    /** On its way since before the app's script. */
    earlyMenu?: Promise<EarlyAnswer>;
  }
}

const IN_VIEW = 3;
/** In milliseconds: who waits longer for the app's script has a slow line. */
const QUICK_START = 1000;

/**
 * Asks for what the first dishes most likely show while the app still builds itself, and the line is free. On a quick line the pictures
 * come in time by themselves, and unpacking them early would hold up the dishes.
 */
export async function askFirstPictures(): Promise<void> {
  if (performance.now() < QUICK_START) return;
  const answer = await window.earlyMenu;
  const menu = (answer?.body as { data?: { menu?: Menu } } | null | undefined)?.data?.menu;
  const first = menu?.categories?.[0];
  // Whether one with hours is shown now, only the app can tell.
  if (!first || first.periods || first.openings) return;
  // Their addresses say it.
  await probeWebp();
  const dishes = menu.groups?.find((group) => group?.id === first.groupIds?.[0])?.items ?? [];
  for (const dish of dishes.slice(0, IN_VIEW)) {
    const address = patchUrl(pictureOf(dish?.images, 'default') ?? '', PICTURE_WIDTH);
    if (address)
      document.head.append(
        Object.assign(document.createElement('link'), { rel: 'preload', as: 'image', href: address }),
      );
  }
}
