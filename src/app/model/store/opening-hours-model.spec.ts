import { OpeningHours, type SlotRecord } from './opening-hours';

// The hours once more, in whole hours since the first day. Whatever week, holidays and moment: both must say the same.

/** From and to; the end may lie after midnight. */
type Span = [from: number, to: number] | null;

interface Plan {
  week: Span[];
  /** By the number of the day. */
  dated: Record<number, Span>;
  added: Record<number, Span>;
  publicDays: number[];
  publicHours?: Span;
}

const spanOf = ({ week, dated, publicDays, publicHours }: Plan, day: number): Span =>
  day in dated
    ? dated[day]
    : publicDays.includes(day) && publicHours !== undefined
      ? publicHours
      : week[day % 7];

const isOpen = (plan: Plan, hour: number): boolean =>
  [Math.floor(hour / 24), Math.floor(hour / 24) - 1].some((day) =>
    [spanOf(plan, day), plan.added[day]].some((span) => {
      const [from, to] = span ?? [0, 0];
      return day * 24 + from <= hour && hour < day * 24 + (to < from ? to + 24 : to);
    }),
  );

// Day 0 is a Sunday, and the year ends between the days 4 and 5.
const dateOf = (day: number) => new Date(Date.UTC(2026, 11, 27 + day)).toISOString().slice(0, 10);
const clock = (hour: number) => `${String(hour).padStart(2, '0')}:00`;
const slot = (span: Span): SlotRecord =>
  span ? { startTime: clock(span[0]), endTime: clock(span[1]), type: 'open' } : { type: 'close' };
const range = (day: number) => ({ startDate: dateOf(day), endDate: dateOf(day) });
const datedSlots = (spans: Record<number, Span>) =>
  Object.entries(spans).map(([day, span]) => ({ ...range(+day), ...slot(span) }));

/** Numbers below a limit, the same in each run. */
function dice(seed: number): (limit: number) => number {
  return (limit) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % limit;
  };
}

it('are those of a plain model', () => {
  const roll = dice(7);
  const hours: Span[] = [null, [10, 21], [18, 2], [20, 4], [12, 18], [0, 6], [6, 5]];
  const anyHours = () => hours[roll(hours.length)];
  const someDays = () => Object.fromEntries(roll(3) ? [] : [[3 + roll(4), anyHours()]]) as Plan['dated'];
  const differing = Array.from({ length: 5000 }, () => {
    const usual = anyHours();
    const plan: Plan = {
      week: Array.from({ length: 7 }, () => (roll(3) ? usual : anyHours())),
      dated: someDays(),
      added: someDays(),
      publicDays: [3 + roll(4)],
      publicHours: roll(2) ? anyHours() : undefined,
    };
    const { week, dated, added, publicDays, publicHours } = plan;
    const openings = {
      weekdays: week.map((span, weekday) => ({ weekday, ...slot(span) })),
      holidays: [
        ...(publicHours === undefined ? [] : [{ weekday: 101, ...slot(publicHours) }]),
        ...datedSlots(dated),
      ],
      overwrites: datedSlots(added),
    };
    const hour = 24 * 2 + roll(24 * 6);
    const time = new Date(2026, 11, 27, hour, 30);
    const answer = OpeningHours.isTimeOpen({ ph1: publicDays.map(range) }, openings, time);
    return answer === isOpen(plan, hour) ? null : { ...plan, time };
  });
  expect(differing.filter(Boolean)).toEqual([]);
});
