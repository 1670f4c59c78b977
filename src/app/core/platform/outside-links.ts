/** Links from settings may name store and wallet apps, but never code or files. */
export function isOpenable(url: string): boolean {
  return !!url && !/^(javascript|vbscript|data|blob|file):/i.test(withoutBlanks(url));
}

/** For addresses from links, pushes and scanned codes. */
export function isWebLink(url: string): boolean {
  return /^https?:\/\//i.test(withoutBlanks(url));
}

/** For ids from links and pushes: they become part of an address. */
export function isPlainId(id: unknown): id is number | string {
  return (typeof id === 'string' || typeof id === 'number') && /^[\w-]+$/.test(String(id));
}

/** Browsers skip blanks and control characters when they look for the scheme. */
function withoutBlanks(url: string): string {
  // eslint-disable-next-line no-control-regex
  return url.replace(/[\u0000-\u0020]/g, '');
}
