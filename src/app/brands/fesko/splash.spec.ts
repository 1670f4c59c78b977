import type { AdRecord } from '../../ui/services/ad-rules';
import { openingHoursLines } from './opening-hours-lines';
import { brandLook } from './splash-look';

const day = (weekday: number, startTime = '09:00', type = 'open') => ({
  weekday,
  startTime,
  type,
  endTime: '12:30',
});

it.each([
  ['no record', undefined, []],
  ['always open', { always: true }, ['24 hrs']],
  ['closed days only', { weekdays: [day(0, '09:00', 'close')] }, []],
  ['a list that lacks days', { weekdays: [day(0), day(6)] }, ['Sat-Sun : 9:00 AM - 12:30 PM']],
  [
    'another time on Wednesday, beside the lines of another screen',
    { weekdays: [day(1), day(2), day(3, '00:00'), day(4), day(5)], _desc: ['09:00'] },
    ['Mon-Tue,Thu-Fri : 9:00 AM - 12:30 PM', 'Wed : 12:00 AM - 12:30 PM'],
  ],
])('writes the hours for %s', (_, openings, lines) => {
  expect(openingHoursLines(openings)).toEqual(lines);
});

describe('the pictures', () => {
  const brand = { images: { logo: { url: 'brand-logo' } }, themes: { byod: { welcome: [{ url: 'hall' }] } } };
  const ad = (url: string, more: object) =>
    ({
      id: url,
      trigger: ['home-banner'],
      images: { banner: { url }, default: { url } },
      ...more,
    }) as AdRecord;
  const [older, newer] = [ad('older', { start: 1 }), ad('newer', { start: 2 })];

  it('come from the brand where the store has none', () => {
    expect(brandLook(brand, { themes: { byod: { logo: [], welcome: [] } } })).toEqual({
      logoUrl: 'brand-logo',
      themeBgUrl: 'hall',
      themeBgUrlnonBrand: 'hall',
    });
  });

  it.each([
    ['newer', [older, newer]],
    ['featured', [newer, ad('featured', { featured: true })]],
    [undefined, [ad('elsewhere', { trigger: ['menu-banner'] })]],
  ])("take the ad '%s' for the brand's background", (url, ads) => {
    expect(brandLook(brand, null, ads).themeBgUrl).toBe(url);
  });
});
