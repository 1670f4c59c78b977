import { BRAND_ID } from './data/brands';
import { paidClub } from './data/brands/paid-club';
import { brandIdOf } from './data/context';
import { escapeHtml } from './http';

/** What a page loads before the app. Without the script that is marked, the app doesn't start. */
export function pageScripts(url: URL): string {
  const context = contextQuery(url);
  return [
    url.searchParams.has('playDevice') && '<script src="/api/demo/pay/device.js"></script>',
    context && `<script data-context src="${escapeHtml(`/api/demo/pages/context.js?${context}`)}"></script>`,
    context?.get('brandId') === String(paidClub.id) && '<script src="/api/demo/pay/host.js"></script>',
  ]
    .filter(Boolean)
    .join('');
}

/** Pages of another brand, a food court, a kiosk and a store's home always bring their context: the app can't ask for it. */
function contextQuery({ pathname, searchParams }: URL): URLSearchParams | undefined {
  const brandId = brandIdOf(searchParams, pathname);
  const query = new URLSearchParams(
    [...searchParams].filter(([name]) => ['courtId', 'storeId', 'kiosk'].includes(name)),
  );
  if (!/^\d+$/.test(query.get('storeId') ?? '')) query.delete('storeId');
  const [, kind, id = ''] = /^\/home\/(store|court)\/(\d+)/.exec(pathname) ?? [];
  if (kind) query.set(`${kind}Id`, id);
  query.set('brandId', String(brandId));
  const asked = searchParams.get('context') === 'page';
  if (asked) query.set('whole', '1');
  return asked || kind || brandId !== BRAND_ID || query.has('courtId') || query.has('kiosk')
    ? query
    : undefined;
}

/** The app reads `sessionToken` only where a menu loads; everywhere else a link signs in by `sid`. */
export function signInRedirect({ pathname, search }: URL): string | undefined {
  if (/^\/(order\/store\/\d+\/mode|home\/store)\//.test(pathname)) return undefined;
  const query = search.replace(/([?&])sessionToken=/, '$1sid=');
  // Two slashes would name another host.
  return query === search ? undefined : pathname.replace(/^\/+/, '/') + query;
}
