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
