import type { Page } from '@playwright/test';

const CONTROLS =
  'a[href], button, input, select, textarea, summary, [role=button], [role=menuitem], [role=menuitemradio], [role=tab]';

/** The controls in view that no finger gets at, also after scrolling: something lies over their middle, or they stay outside. */
export const outOfReach = (page: Page): Promise<string[]> =>
  page.evaluate((controls) => {
    const isInView = (control: Element) => {
      const { left, top, right, bottom, width, height } = control.getBoundingClientRect();
      return width > 1 && height > 1 && left < innerWidth && right > 0 && top < innerHeight && bottom > 0;
    };
    const isOn = (control: Element) =>
      control.checkVisibility({ visibilityProperty: true, opacityProperty: true }) &&
      !control.matches(':disabled') &&
      !control.closest('[inert], [aria-hidden=true]');
    /** What takes the tap in the control's place; the window's edge has no name. */
    const findCover = (control: Element) => {
      const { x, y, width, height } = control.getBoundingClientRect();
      const hit = document.elementFromPoint(x + width / 2, y + height / 2);
      // The arrow of a row of pictures brings on what it covers. A notice goes by itself or with a tap, and a request ends.
      const takesTap =
        control.contains(hit) ||
        hit?.closest('label')?.control === control ||
        !!hit?.closest('.swiper-arrow, app-line-notice, app-toast, app-progress-layer');
      return takesTap ? undefined : `${hit?.localName ?? 'the edge'} ${hit?.className ?? ''}`;
    };
    const layers = document.querySelectorAll('dialog:modal, [role=dialog], [role=alertdialog], [role=menu]');
    const top = [...layers].filter((layer) => layer.checkVisibility()).at(-1) ?? document.body;
    const found: string[] = [];
    for (const control of [...top.querySelectorAll<HTMLElement>(controls)].filter(isOn).filter(isInView)) {
      if (!findCover(control)) continue;
      const before: [Element, number, number][] = [];
      for (let box = control.parentElement; box; box = box.parentElement)
        before.push([box, box.scrollLeft, box.scrollTop]);
      control.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
      const cover = control.isConnected && findCover(control);
      for (const [box, left, top] of before) box.scrollTo({ left, top, behavior: 'instant' });
      const name = (control.ariaLabel ?? control.textContent).replace(/\s+/g, ' ').trim();
      if (cover) found.push(`${name || control.outerHTML.slice(0, 80)} lies under ${cover}`);
    }
    return found;
  }, CONTROLS);
