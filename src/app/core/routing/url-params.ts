/** Parameters in addresses, as text: also for addresses that are not open. */

/** A modal (or another secondary outlet) is part of the address. Brackets in the query are a value's: a table can be called "A1(2)". */
export function isAux(url: string): boolean {
  return /.\(.*\)/.test(withoutQuery(url));
}

/** The address without its modals. */
export function primaryPath(url: string): string {
  const path = withoutQuery(url);
  return path.replace(/\s*\([^)]*\)\s*/g, '') + url.slice(path.length);
}

/** The path of the page itself, without modals and query. */
export const pagePath = (url: string): string => withoutQuery(primaryPath(url));

/** From the first "?" on; empty when no value is given there. */
function queryRun(url: string): string {
  const at = url.indexOf('?');
  const run = at < 0 ? '' : url.slice(at).split(/\s/)[0];
  return /^\?.+=./.test(run) ? run : '';
}

/** The address names no page: none has opened yet. */
export function isBare(url: string): boolean {
  return /^\/?(\?|#|$)/.test(url);
}

export function withoutQuery(url: string): string {
  return url.split('?', 1)[0];
}

export function paramsToObject(url = ''): Record<string, string> {
  return Object.fromEntries(new URLSearchParams(queryRun(url)));
}

/** A query parameter, else the path segment after the one of that name. */
export function navParam(url: string, name: string): string | null {
  const path = withoutQuery(url).replace(/\(modal:([^)]*)\)/g, '/$1');
  return paramsToObject(url)[name] ?? segmentAfter(path, name);
}

export function segmentAfter(path: string, name: string): string | null {
  const segments = path.split('/');
  const at = segments.indexOf(name);
  return at < 0 ? null : (segments[at + 1] ?? null);
}
