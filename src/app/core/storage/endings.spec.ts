import { hasLeftSince, noteLeave } from './endings';

const DAY = 86_400_000;

afterEach(() => vi.useRealTimers());

it('takes a member who has left by a clock that was a day fast for gone since it was set right, and not for another day', () => {
  vi.useFakeTimers({ now: 10 * DAY });
  const [before, ahead] = [Date.now() - DAY, Date.now() + DAY];
  vi.setSystemTime(ahead);
  noteLeave(ahead);
  vi.setSystemTime(ahead - DAY);
  expect([before, ahead - 1000].map(hasLeftSince)).toEqual([true, true]);
  vi.advanceTimersByTime(1000);
  expect(hasLeftSince(Date.now())).toBe(false);
});
