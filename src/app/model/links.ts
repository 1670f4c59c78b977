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

const HIDDEN = new RegExp(`[?&#](${SIGN_IN_KEYS.join('|')})=`);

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
        return next.address === value ? withoutHidden(pair) : `${name}=${encodeURIComponent(next.address)}`;
      })
      .join('&');
  const [cleanPage, cleanQuery, cleanFragment] = [withoutHidden(page), clean(query), clean(fragment)];
  const isClean = cleanPage === page && cleanQuery === query && cleanFragment === fragment;
  const rest = (cleanQuery && `?${cleanQuery}`) + (cleanFragment && `#${cleanFragment}`);
  return { address: isClean ? address : cleanPage + rest, keys };
}

/** Whoever decodes an address before reading it, or keeps it decoded, would bring to light what stands behind a "%26" or "%2526". */
function withoutHidden(text: string): string {
  let [seen, next] = [text, decodeOrKeep(text)];
  while (next !== seen) [seen, next] = [next, decodeOrKeep(next)];
  const at = seen.search(HIDDEN);
  return at < 0 ? text : encodeURI(seen.slice(0, at));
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
export function decodeOrKeep(text: string, decode = decodeURIComponent): string {
  try {
    return decode(text);
  } catch {
    return text;
  }
}
