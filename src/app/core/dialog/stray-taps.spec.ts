import { TestBed } from '@angular/core/testing';
import { StrayTaps } from './stray-taps';

/** What lies under a finger, and beside it. */
let view: { at: Element; right?: Element };
let moving: Animation[];

beforeEach(() => {
  moving = [];
  vi.useFakeTimers({ toFake: ['setTimeout', 'requestAnimationFrame', 'performance'] });
  vi.spyOn(Event.prototype, 'timeStamp', 'get').mockImplementation(() => performance.now());
  document.elementFromPoint = (x) => (x > 110 && view.right) || view.at;
  document.getAnimations = () => moving;
  TestBed.inject(StrayTaps);
});
afterEach(() => vi.useRealTimers());

it.each([
  ['a second tap on what has come up', { after: 300 }, 0],
  ['a tap on it after a look', { after: 450 }, 1],
  ['a second tap on a button that takes money', { after: 500, pays: true }, 0],
  ['a tap on it after a look at it', { after: 650, pays: true }, 1],
  ['a slow double tap on one that has come at once', { shown: 30, after: 650, pays: true }, 0],
  ['a tap on that one when no double tap is as slow', { shown: 30, after: 750, pays: true }, 1],
  ['a second tap beside the first', { after: 300, x: 120 }, 0],
  ['a tap elsewhere', { after: 100, x: 150 }, 1],
  ['a tap that fell before the page had changed, and is handled later', { after: 10, fell: -300 }, 0],
  ['a double click', { after: 300, pointerType: 'mouse', detail: 2 }, 0],
  ['a click that follows another', { after: 300, pointerType: 'mouse' }, 1],
  ['a key or a screen reader', { after: 100, pointerType: null }, 1],
  ['a tap after scrolling', { after: 100, between: 'pointercancel' }, 1],
  ['a tap on what has come up while the guest types', { after: 100, between: 'keydown' }, 1],
])('%s', async (_case, { shown = 1000, after, fell = after, pays, between, ...second }: Second, heard) => {
  const below = add('button');
  below.element.toggleAttribute('data-pays', !!pays);
  const above = add('button');
  view = { at: above.element };
  tap(above.element);
  await wait(shown);
  view = { at: below.element };
  above.element.remove();
  await wait(20);
  if (between) dispatchEvent(new Event(between));
  await wait(after);
  // It looks as it is.
  expect(below.element.matches('[data-unseen]')).toBe(!!pays && !heard);
  tap(below.element, { fell: performance.now() - after + fell, ...second });
  expect(above.clicked).toHaveBeenCalledTimes(1);
  expect(below.clicked).toHaveBeenCalledTimes(heard);
});

it('counts quick taps on one button and on its neighbour, whatever the page does meanwhile', async () => {
  const [plus, minus] = [add('button'), add('button')];
  view = { at: plus.element, right: minus.element };
  tap(plus.element);
  add('p');
  await wait(50);
  tap(plus.element);
  tap(minus.element, { x: 115 });
  expect([plus, minus].map(({ clicked }) => clicked.mock.calls.length)).toEqual([2, 1]);
});

it('takes no second tap for another sum than the first was for, before the guest has seen it', async () => {
  const { element, clicked } = add('button');
  element.dataset['pays'] = '41.80';
  view = { at: element };
  tap(element);
  element.dataset['pays'] = '38.02';
  await wait(400);
  tap(element);
  expect(clicked).toHaveBeenCalledTimes(1);
  await wait(400);
  tap(element);
  expect(clicked).toHaveBeenCalledTimes(2);
});

it('takes no second tap on what has just slid in', async () => {
  const [above, sheet] = [add('button'), add('button')];
  view = { at: above.element };
  tap(above.element);
  moving = [{ effect: { getComputedTiming: () => ({ endTime: 250 }) } } as unknown as Animation];
  add('p');
  await wait(240);
  view = { at: sheet.element };
  moving = [];
  await wait(250);
  tap(sheet.element);
  expect(sheet.clicked).not.toHaveBeenCalled();
  await wait(250);
  tap(sheet.element);
  expect(sheet.clicked).toHaveBeenCalledTimes(1);
});

it('takes no second tap on what the looks at a new page have missed', async () => {
  const [above, between] = [add('button'), add('div')];
  view = { at: above.element };
  tap(above.element);
  add('p');
  await wait(250);
  view = { at: between.element };
  tap(between.element);
  expect(between.clicked).not.toHaveBeenCalled();
  await wait(250);
  tap(between.element);
  expect(between.clicked).toHaveBeenCalledTimes(1);
});

it('counts quick taps along a row of tabs that scrolls on with each', async () => {
  const [first, next] = [add('button'), add('button')];
  const row = document.body.appendChild(document.createElement('div'));
  row.role = 'tablist';
  row.append(first.element, next.element);
  view = { at: first.element };
  tap(first.element);
  view = { at: next.element };
  await wait(300);
  tap(next.element);
  expect(next.clicked).toHaveBeenCalledTimes(1);
});

it('keeps a message that nobody can have read, wherever the tap beside it falls', async () => {
  const { element, clicked } = add('dialog');
  view = { at: element };
  await wait(500);
  tap(element, { x: 10 });
  expect(clicked).not.toHaveBeenCalled();
  await wait(300);
  tap(element, { x: 10 });
  expect(clicked).toHaveBeenCalledTimes(1);
});

interface Second {
  shown?: number;
  after: number;
  fell?: number;
  pays?: boolean;
  between?: string;
  x?: number;
  pointerType?: string | null;
  detail?: number;
}

async function wait(duration: number): Promise<void> {
  // Changes are told first.
  await Promise.resolve();
  vi.advanceTimersByTime(duration);
}

function add(name: string) {
  const element = document.body.appendChild(document.createElement(name));
  const clicked = vi.fn();
  element.addEventListener('click', clicked);
  return { element, clicked };
}

function tap(
  target: Element,
  { fell = performance.now(), x = 100, pointerType = 'touch', detail = 1 }: Partial<Second> = {},
): void {
  for (const type of pointerType ? ['pointerdown', 'click'] : ['click']) {
    const event = new MouseEvent(type, { bubbles: true, clientX: x, clientY: 100, detail });
    Object.defineProperties(event, { timeStamp: { value: fell }, pointerType: { value: pointerType } });
    target.dispatchEvent(event);
  }
}
