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

/** Whoever has one of these is signed in as the member. */
const SIGN_IN_KEYS = ['sid', 'sessionId', 'sessionToken', 'memberId'];
/** What payment pages add to the way back, and all that calls itself a secret: the next one's names too. */
const SECRETS =
  /^(session|payment_intent|setup_intent|redirect_status|redirectResult)$|secret|token|password/i;

/** An address without its secrets, and those of them that sign in. Pages read keys behind "#" as well. */
export function separateKeys(
  address: string,
  also?: RegExp,
): { address: string; keys: Record<string, string> } {
  const [, page = '', query = '', fragment = ''] = /^([^?#]*)\??([^#]*)#?(.*)$/s.exec(address) ?? [];
  const keys: Record<string, string> = {};
  const clean = (pairs: string): string =>
    pairs
      .split('&')
      // The router refuses an address with "50%off" in it, or a letter that was cut in two, and leads home.
      .map((pair) => (decodeOrKeep(pair) === pair ? pair.replaceAll('%', '%25') : pair))
      .flatMap((pair) => {
        const [, name, value] = /^\??([^=]+)=(.*)$/s.exec(pair)?.map((part) => decodeOrKeep(part)) ?? [];
        if (!name) return pair;
        // Elsewhere a code is a promotion's.
        if (SIGN_IN_KEYS.includes(name) || (name === 'code' && page.includes('auth/verify'))) {
          keys[name] = value;
          return [];
        }
        if (SECRETS.test(name) || also?.test(pair)) return [];
        // The page to go on to has an address of its own.
        const next = value.startsWith('/') ? separateKeys(value) : { address: value, keys: {} };
        Object.assign(keys, { ...next.keys, ...keys });
        return next.address === value ? pair : `${name}=${encodeURIComponent(next.address)}`;
      })
      .join('&');
  const [cleanQuery, cleanFragment] = [clean(query), clean(fragment)];
  const isClean = cleanQuery === query && cleanFragment === fragment;
  const rest = (cleanQuery && `?${cleanQuery}`) + (cleanFragment && `#${cleanFragment}`);
  return { address: isClean ? address : page + rest, keys };
}

/** An address as it may be kept or sent on: without what tells who is signed in, and without the keys that match `also`. */
export function withoutSession(address: string, also?: RegExp): string {
  return separateKeys(address, also).address;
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
