const noted = new Set<string>();

/**
 * Tells whoever writes the backend, once and on the console, what is wrong with an answer: the guest can't mend it, and reads a text of
 * their own or sees something missing.
 */
export function noteAnswer(request: string, field: string, expected: string): void {
  const line = `${request}: "${field}" ${expected}`;
  if (noted.has(line)) return;
  noted.add(line);
  console.warn(line);
}

/** Only its place tells which stamp, or which day, an entry belongs to. Most stamps bring nothing, and a null among the days is a day off. */
const BY_PLACE = /\b(stampSlots|weekdays)$/;

/** Takes the nulls out of all lists of an answer, which some backends leave where a record was: one would take the whole page away. */
export function leaveOutNulls(request: string, answer: unknown, field = ''): void {
  if (Array.isArray(answer)) {
    if (answer.includes(null) && !BY_PLACE.test(field)) {
      noteAnswer(request, field, 'has null in its list, which is left out');
      answer.splice(0, answer.length, ...answer.filter((element) => element !== null));
    }
    for (const element of answer) leaveOutNulls(request, element, field);
  } else if (answer && typeof answer === 'object') {
    for (const name in answer) {
      const value = (answer as Record<string, unknown>)[name];
      if (typeof value === 'object') leaveOutNulls(request, value, field ? `${field}.${name}` : name);
    }
  }
}
