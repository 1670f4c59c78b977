import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { StrayTaps } from './stray-taps';

const MENU = '/order/store/1/mode/takeaway';
const DIALOG = `${MENU}(modal:order/dialog/alacarte)`;

it.each([
  ['a double click through a dialog that has closed', DIALOG, MENU, { detail: 2 }, 1],
  ['a double tap into a dialog that has opened', MENU, DIALOG, { pointerType: 'touch' }, 1],
  ['a double tap on a store', `${MENU}(modal:directory/store-list)`, MENU, { pointerType: 'touch' }, 1],
  ['quick taps on a plus button', DIALOG, DIALOG, { detail: 2, pointerType: 'touch' }, 2],
  ['a quick tap elsewhere', DIALOG, MENU, { pointerType: 'touch', clientY: 200 }, 2],
  ['a later tap at the same place', DIALOG, MENU, { pointerType: 'touch', timeStamp: 400 }, 2],
  ['a key press', DIALOG, MENU, { pointerType: 'touch', detail: 0 }, 2],
])('%s', (_case, before, after, second, heard) => {
  const router = { url: before };
  TestBed.configureTestingModule({ providers: [{ provide: Router, useValue: router }] });
  TestBed.inject(StrayTaps);
  const button = document.body.appendChild(document.createElement('button'));
  const clicked = vi.fn();
  button.addEventListener('click', clicked);
  const tap = (fields: object) => {
    for (const type of ['pointerdown', 'click']) {
      const event = new MouseEvent(type, { bubbles: true });
      for (const [name, value] of Object.entries({ detail: 1, timeStamp: 150, ...fields }))
        Object.defineProperty(event, name, { value });
      button.dispatchEvent(event);
    }
  };
  tap({ timeStamp: 0 });
  router.url = after;
  tap(second);
  expect(clicked).toHaveBeenCalledTimes(heard);
});
