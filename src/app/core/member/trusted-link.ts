import { edition } from '../config/edition';

/** A scanned link that leads to one of our own ordering sites. */
export function isTrustedLink(url: string): boolean {
  const host = hostOf(url);
  return (
    protocolOf(url) === 'https' &&
    edition.allowedDomains.some((domain) => host === domain || host?.endsWith(`.${domain}`))
  );
}

export function protocolOf(url: string): string | null {
  return url.includes('//') ? url.toLowerCase().slice(0, url.indexOf(':')) : null;
}

/** The last two labels of the host. */
export function domainOf(url: string): string | null {
  const labels = hostOf(url)?.split('.') ?? [];
  return labels.length < 2 ? null : labels.slice(-2).join('.');
}

/** As the browser reads it: anything else can be deceived by "#", "@" or "\" in the link. */
function hostOf(url: string): string | null {
  try {
    return new URL(url.includes('//') ? url : `https://${url}`).hostname;
  } catch {
    return null;
  }
}

export function withSession(url: string, sessionId: string): string {
  const link = new URL(url);
  link.search += `${link.search ? '&' : '?'}session=${encodeURIComponent(sessionId)}`;
  return link.href;
}
