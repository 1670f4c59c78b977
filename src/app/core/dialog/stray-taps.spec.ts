import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { StrayTaps } from './stray-taps';

const MENU = '/order/store/1/mode/takeaway';
const DIALOG = `${MENU}(modal:order/dialog/alacarte)`;
const ORDER = '/order/store/1/order/7';

it.each([
  ['a double click through a dialog that has closed', DIALOG, MENU, { detail: 2 }, 1],
  ['a double tap into a dialog that has opened', MENU, DIALOG, { pointerType: 'touch' }, 1],
  ['a double tap on a button of a page that has gone', ORDER, MENU, { pointerType: 'touch' }, 1],
  ['a nervous tap on a slow page', ORDER, MENU, { pointerType: 'touch', timeStamp: 900, shownAt: 800 }, 1],
  ['quick taps on a plus button', DIALOG, DIALOG, { detail: 2, pointerType: 'touch' }, 2],
  ['quick taps while the query changes', MENU, `${MENU}?catId=2`, { pointerType: 'touch' }, 2],
  ['a quick tap elsewhere', DIALOG, MENU, { pointerType: 'touch', clientY: 200 }, 2],
  ['a later tap at the same place', DIALOG, MENU, { pointerType: 'touch', timeStamp: 400 }, 2],
  ['a key press', DIALOG, MENU, { pointerType: 'touch', detail: 0 }, 2],
])('%s', (_case, before, after, second, heard) => {
  const { button, clicked, router, tap } = start(before);
  tap(button, { timeStamp: 0 });
  router.url = after;
  router.arrive('shownAt' in second ? second.shownAt : 50);
  tap(button, second);
  expect(clicked).toHaveBeenCalledTimes(heard);
});

it.each([
  ['at once', 0, 150, 0],
  ['after its request', 900, 1000, 0],
  ['long before', 900, 1400, 1],
])('a dialog that closes %s covers what lies below for a moment', async (_case, closedAt, time, heard) => {
  const { button, clicked, tap } = start(MENU);
  const holder = document.body.appendChild(document.createElement('div'));
  holder.className = 'cdk-overlay-container';
  const box = holder.appendChild(document.createElement('div'));
  box.className = 'cdk-overlay-pane';
  tap(box.appendChild(document.createElement('button')), { timeStamp: 0, pointerType: 'touch' });
  vi.spyOn(performance, 'now').mockReturnValue(closedAt);
  box.remove();
  await Promise.resolve();
  tap(button, { timeStamp: time, pointerType: 'touch' });
  expect(clicked).toHaveBeenCalledTimes(heard);
});

function start(url: string) {
  const events = new Subject<unknown>();
  const arrive = (time: number) => {
    vi.spyOn(performance, 'now').mockReturnValueOnce(time);
    events.next(new NavigationEnd(1, url, url));
  };
  const router = { url, events, arrive };
  TestBed.configureTestingModule({ providers: [{ provide: Router, useValue: router }] });
  TestBed.inject(StrayTaps);
  const button = document.body.appendChild(document.createElement('button'));
  const clicked = vi.fn();
  button.addEventListener('click', clicked);
  const tap = (target: Element, fields: object) => {
    for (const type of ['pointerdown', 'click']) {
      const event = new MouseEvent(type, { bubbles: true });
      for (const [name, value] of Object.entries({ detail: 1, timeStamp: 150, ...fields }))
        Object.defineProperty(event, name, { value });
      target.dispatchEvent(event);
    }
  };
  return { button, clicked, router, tap };
}
