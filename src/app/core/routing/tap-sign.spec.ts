import { TestBed } from '@angular/core/testing';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { TapSign } from './tap-sign';

const events = new Subject<object>();
const router = { events, currentNavigation: () => isLeaving || null };
let isLeaving = false;

beforeEach(() => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [{ provide: Router, useValue: router }] });
});
afterEach(() => vi.useRealTimers());

const steps = {
  start: () => {
    isLeaving = true;
    events.next(new NavigationStart(1, '/'));
  },
  end: () => {
    isLeaving = false;
    events.next(new NavigationEnd(1, '/', '/'));
  },
};

it('marks what was tapped until its code and its page are there, and nothing else', async () => {
  const sign = TestBed.inject(TapSign);
  const [plus, tab] = ['+', 'Soups'].map((text) => {
    const button = document.body.appendChild(document.createElement('button'));
    button.innerHTML = `<span>${text}</span>`;
    return button;
  });
  const marked = async () => {
    await vi.advanceTimersByTimeAsync(1);
    return [...document.querySelectorAll('[data-awaited]')].map(({ textContent }) => textContent);
  };
  const tap = (button: Element) =>
    button.firstElementChild!.dispatchEvent(new Event('click', { bubbles: true }));

  let arrive = () => {};
  const code = new Promise<void>((resolve) => (arrive = resolve));
  plus.addEventListener('click', () => void sign.during(code).then(steps.start), { once: true });
  tap(plus);
  expect(await marked()).toEqual(['+']);
  tap(tab);
  expect(await marked()).toEqual(['+']);
  arrive();
  expect(await marked()).toEqual(['+']);
  steps.end();
  expect(await marked()).toEqual([]);
  // What the page does by itself is no answer to a tap.
  steps.start();
  expect(await marked()).toEqual([]);
});

it('lets a second tap on a button open nothing while its dialog is on the way, and any other count', async () => {
  const sign = TestBed.inject(TapSign);
  const [help, other] = [0, 1].map(() => document.body.appendChild(document.createElement('button')));
  let arrive = () => {};
  const open = vi.fn(() => void sign.duringDialog(new Promise<void>((resolve) => (arrive = resolve))));
  const tapped = vi.fn();
  help.addEventListener('click', open);
  other.addEventListener('click', tapped);
  const tap = async (button: Element) => {
    button.dispatchEvent(new Event('click', { bubbles: true, cancelable: true }));
    await vi.advanceTimersByTimeAsync(1);
  };
  for (const button of [help, help, other, help]) await tap(button);
  expect([open, tapped].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  arrive();
  await vi.advanceTimersByTimeAsync(1);
  await tap(help);
  expect(open).toHaveBeenCalledTimes(2);
});
