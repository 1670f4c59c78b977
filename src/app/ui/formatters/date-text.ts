// Angular's `formatDate` lies in a file of the first download: one use on any page would make every guest wait for it.
import { type Moment, dayFromText, MINUTE } from '../../model/time-texts';
import { writtenIn } from '../../model/written-times';

type Locale = 'en' | 'zh';

/** The CLDR patterns of the named formats. */
const NAMED: Record<string, Record<Locale, string> | undefined> = {
  shortDate: { en: 'M/d/yy', zh: 'y/M/d' },
  mediumDate: { en: 'MMM d, y', zh: 'y年M月d日' },
  longDate: { en: 'MMMM d, y', zh: 'y年M月d日' },
  fullDate: { en: 'EEEE, MMMM d, y', zh: 'y年M月d日EEEE' },
  shortTime: { en: 'h:mm a', zh: 'HH:mm' },
  mediumTime: { en: 'h:mm:ss a', zh: 'HH:mm:ss' },
  short: { en: 'M/d/yy, h:mm a', zh: 'y/M/d HH:mm' },
  medium: { en: 'MMM d, y, h:mm:ss a', zh: 'y年M月d日 HH:mm:ss' },
};
/** Long and short. Asked for a name, the browser sets up a whole formatter, which a list with dates can't afford. */
const NAMES: Record<'month' | 'weekday', Record<Locale, [string, string]>> = {
  month: {
    en: [
      'January February March April May June July August September October November December',
      'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec',
    ],
    zh: [
      '一月 二月 三月 四月 五月 六月 七月 八月 九月 十月 十一月 十二月',
      '1月 2月 3月 4月 5月 6月 7月 8月 9月 10月 11月 12月',
    ],
  },
  weekday: {
    en: ['Sunday Monday Tuesday Wednesday Thursday Friday Saturday', 'Sun Mon Tue Wed Thu Fri Sat'],
    zh: ['星期日 星期一 星期二 星期三 星期四 星期五 星期六', '周日 周一 周二 周三 周四 周五 周六'],
  },
};
const DAY_HALVES = { en: ['AM', 'PM'], zh: ['上午', '下午'] };

/**
 * A date in a named format or a Unicode pattern of y, M, d, E, H, h, m, s, a and quoted text.
 * @param zone such as "GMT+8"; without a readable one the device's
 */
export function dateText(
  value: string | Moment,
  format: string,
  language: string | null = 'en',
  zone?: string | null,
): string {
  const moment = momentOf(value);
  if (Number.isNaN(+moment)) return '';
  const locale = language?.startsWith('zh') ? 'zh' : 'en';
  const behind = zone ? Date.parse(`Jan 01, 1970 00:00:00 ${zone.replace(':', '')}`) : NaN;
  const clock = new Date(+moment - (Number.isNaN(behind) ? moment.getTimezoneOffset() * MINUTE : behind));
  if (NAMED[format] && language && locale === 'en' && language !== 'en')
    return namedText(clock, format, language);
  return (NAMED[format]?.[locale] ?? format).replace(
    /'([^']*)'|([yMdEHhmsa])\2*/g,
    (field, quoted?: string) => quoted ?? fieldText(clock, field, locale),
  );
}

/** By a pattern in English. In other languages as people write a day or a time there: some take 3/1 for the first of March. */
export function ownDateText(value: string | Moment, pattern: string, language = 'en'): string {
  const [hasDay, hasClock] = [/[yMd]/.test(pattern), /[Hh]/.test(pattern)];
  const named = hasDay ? (hasClock ? 'short' : 'mediumDate') : 'shortTime';
  return dateText(value, language === 'en' ? pattern : named, language);
}

/** Such as "medium", which has day and time, or "longDate". */
function namedText(clock: Date, format: string, language: string): string {
  const dateStyle = format.replace(/Date$/, '') as 'medium';
  const day = !format.endsWith('Time') && writtenIn(language, clock, { dateStyle });
  const time = !format.endsWith('Date') && writtenIn(language, clock, { timeStyle: 'short' });
  return [day, time].filter(Boolean).join(' ');
}

function momentOf(value: string | number | Date): Date {
  if (typeof value !== 'string') return new Date(value);
  // A day without a time is the device's; `Date` would read it as UTC.
  if (/^\d{4}-\d\d?-\d\d?$/.test(value)) return new Date(dayFromText(value));
  return new Date(/^\d+$/.test(value) ? +value : value);
}

/** @param clock holds the wanted reading as UTC */
function fieldText(clock: Date, field: string, locale: Locale): string {
  const digits = (value: number) => String(value).padStart(field.length, '0');
  const name = (of: keyof typeof NAMES, at: number) =>
    NAMES[of][locale][field.length > 3 ? 0 : 1].split(' ')[at];
  const hours = clock.getUTCHours();
  switch (field[0]) {
    case 'y':
      return digits(field === 'yy' ? clock.getUTCFullYear() % 100 : clock.getUTCFullYear());
    case 'M':
      return field.length > 2 ? name('month', clock.getUTCMonth()) : digits(clock.getUTCMonth() + 1);
    case 'd':
      return digits(clock.getUTCDate());
    case 'E':
      return name('weekday', clock.getUTCDay());
    case 'H':
      return digits(hours);
    case 'h':
      return digits(hours % 12 || 12);
    case 'm':
      return digits(clock.getUTCMinutes());
    case 's':
      return digits(clock.getUTCSeconds());
    default:
      return DAY_HALVES[locale][hours < 12 ? 0 : 1];
  }
}
