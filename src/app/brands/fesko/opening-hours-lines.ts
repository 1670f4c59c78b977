import { ALWAYS_OPEN, getOpeningHoursDescription } from '../../crm/home/web/opening-hours-texts';
import type { OpeningHoursRecord } from '../../model/store/opening-hours';

/** Not `_desc`: other screens keep lines of another form there. */
type Described = OpeningHoursRecord & { _splashLines?: string[] };

/** Such as "Mon-Fri : 9:00 AM - 6:00 PM". */
export function openingHoursLines(openings: Described | null | undefined): string[] {
  if (!openings) return [];
  if (openings._splashLines) return openings._splashLines;
  if (openings.always) return [ALWAYS_OPEN];
  const lines = getOpeningHoursDescription(openings, true);
  return (openings._splashLines = lines.map((line) => [line].flat().join(' : ')));
}
