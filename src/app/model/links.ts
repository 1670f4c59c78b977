/** Pages and pictures come over a secure connection, except from a developer's own machine. */
export function secureUrl(url: string): string {
  return url.startsWith('http://') && !url.includes('localhost') ? url.replace('http:', 'https:') : url;
}

/** The page with the terms that a record links to under a name. */
export function getTandCUrl(
  record: { links?: Record<string, { url?: string } | undefined> } | null | undefined,
  key: string,
): string | undefined {
  const url = record?.links?.[key]?.url;
  return url && secureUrl(url);
}

/** An address as it may be kept or sent on: without what tells who is signed in, and without the keys that match `also`. */
export function withoutSession(address: string, also?: RegExp): string {
  const [, page, query, fragment = ''] = /^([^?#]*)(?:\?([^#]*))?(#.*)?$/s.exec(address) ?? [];
  // Elsewhere a code is a promotion's.
  const hasLoginCode = page?.includes('auth/verify');
  const kept = query
    ?.split('&')
    .filter((pair) => !/^(sessionToken|sessionId|session|sid|memberId)(=|$)/.test(pair) && !also?.test(pair))
    .filter((pair) => !hasLoginCode || !pair.startsWith('code='));
  return `${page ?? ''}${kept?.length ? `?${kept.join('&')}` : ''}${fragment}`;
}

/** An address to come back to. What a payment page has brought along is told once. */
export function toComeBackTo(address: string): string {
  return withoutSession(address, /^(cancel|error|msgHash)=/);
}

/** A text that cannot be decoded, such as "50% off", is read as it stands. */
export function decodeOrKeep(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
