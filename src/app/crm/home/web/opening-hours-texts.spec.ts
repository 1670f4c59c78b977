import { getOpeningHoursDescription, hoursInLanguage } from './opening-hours-texts';

/** From Sunday on; an empty text is a closed day. */
const week = (...days: string[]) => ({
  weekdays: days.map((hours, weekday) => {
    const [startTime, endTime] = (hours || '09:00 10:00').split(' ');
    return { weekday, startTime, endTime, type: hours ? 'open' : 'close' };
  }),
});
const [long, short] = ['09:00 21:00', '00:30 12:00'];

describe('opening hours on a home page', () => {
  it.each([
    ['no record', undefined, []],
    ['no weekdays', {}, []],
    ['always', { always: true }, ['24 hrs']],
    ['closed all week', week('', '', '', '', '', '', ''), []],
    ['days apart', week('', long, long, long, '', long, ''), [['Mon-Wed,Fri', '09:00 - 21:00']]],
    ['a run into Sunday', week(long, '', '', '', '', long, long), [['Fri-Sun', '09:00 - 21:00']]],
    [
      'no run from Sunday to Monday',
      week(short, short, long, long, long, long, long),
      [
        ['Mon,Sun', '00:30 - 12:00'],
        ['Tue-Sat', '09:00 - 21:00'],
      ],
    ],
  ])('groups the days: %s', (_, openings, lines) => {
    expect(getOpeningHoursDescription(openings)).toEqual(lines);
  });

  it('tells midnight from noon on a 12-hour clock', () => {
    expect(getOpeningHoursDescription(week(short, long), true)).toEqual([
      ['Mon', '9:00 AM - 9:00 PM'],
      ['Sun', '12:30 AM - 12:00 PM'],
    ]);
  });

  it.each([
    ['Mon-Fri,Sun', 'en', 'weeks', 'Mon-Fri,Sun'],
    ['Mon-Fri,Sun', 'ja', 'weeks', '<MON><to><FRI>, <SUN>'],
    ['9:00 AM - 10:00 PM', 'ja', 'hours', '<AM9:00 ><to><PM 10:00 >'],
    ['12:30 PM', 'ja', 'hours', '<PM0:30 >'],
    ['12:30 PM', 'ko', 'hours', '<PM12:30 >'],
    ['09:00 - 22:00', 'ja', 'hours', '09:00 <to> 22:00'],
    ['09:00', 'ja', 'hours', '09:00'],
  ])('words %s in %s', (value, language, kind, text) => {
    const instant = (key: string, { timeStr = '' } = {}) => `<${key.replace('day.', '')}${timeStr}>`;
    expect(hoursInLanguage(value, language, kind, { instant })).toBe(text);
  });
});
