// Runs with the start hooks, while the app's script is still on its way: tools/early-start.mjs builds it, without the framework.
import { pageGlobal } from '../../model/page-global';
import { randomUuid } from '../../model/random-uuid';
import { edition } from '../config/edition';
import type { SystemConfig } from '../context/system-config.service';
import { addressLanguage, isOffered } from '../events/start-language';
import { loadOnce } from '../platform/load-once';
import { inMiniProgram, inShell } from '../platform/shell';
import { hasAddressKeys } from '../storage/address-keys';
import { LocalStorageHelper } from '../storage/local-storage-helper';
import { offerRequest } from './early-requests';
import { makeInitUrl, withTimeStamp } from './init-url';
import { hasOwnFiles } from './own-files';
import { keepChanges } from './page-changes';
import { bringsDocument, lacksPageContext } from './page-context';

/** What the build has made. */
export interface BuiltFiles {
  /** Scripts and fonts, by the beginning of the addresses whose first page needs them. */
  pages: Record<string, string[]>;
  /** What all other pages need. */
  others: string[];
  /** Of the dialogs that a menu opens. The first tap on a dish comes before the table. */
  dishes: string[];
  /** Of what signs in by a link. The first page waits for it. */
  links: string[];
  /** Names the code of the pages that come in steps. */
  table: string;
  /** Those that have a file of texts. */
  languages: string[];
}

/** Places in `files`, by a pattern of the address. */
export interface PageTable {
  files: string[];
  pages: [pattern: string, places: number[]][];
}

/** Asks for what the app will ask for first. The backend goes ahead of the files: a browser has only six connections. */
export function startEarly({ pages, others, dishes, links, languages, table }: BuiltFiles): void {
  keepChanges();
  const language = startLanguage();
  // These name their app and channel in ways that only the running app knows.
  if (!inShell() && !inMiniProgram() && !lacksPageContext()) void askBackend(language);
  for (const code of languages)
    if (code === 'en' || code === language) void offerRequest(`./assets/i18n/${code}.json`)();
  // The bare address leads to a home page.
  const address = location.pathname === '/' ? '/home/' : location.pathname;
  const name = (window.namePage = pageNames(table, dishes));
  if (hasAddressKeys()) links.forEach((file) => preload(file));
  if (hasOwnFiles(address)) {
    const page = Object.keys(pages).find((path) => address.startsWith(path));
    if (page) return pages[page].forEach((file) => preload(file));
  }
  others.forEach((file) => preload(file));
  // Many small files, which fill the line's pauses. They give way to what the app itself asks for.
  name(address, 'low');
}

async function askBackend(language: string | null): Promise<void> {
  const { brandId, hosts } = edition;
  const api = pageGlobal().profile?.api ?? hosts.apiTest;
  const query = `type=app&brandId=${brandId}&t=${Date.now()}${language ? `&locale=${language}` : ''}`;
  const config = offerRequest(`${hosts.systemConfiguration || api}/api/v1/store/config.json?${query}`)();
  // Who has a session asks for the context with it, and starts from the stored copy anyway.
  if (LocalStorageHelper.getLocal('session') || bringsDocument) return;
  const url = withTimeStamp(makeInitUrl({ channel: 'app', platform: 'web' }));
  const others = [offerRequest(url.startsWith('/') ? api + url : url), ...offerMenu()];
  const { ok, body } = await config;
  const gate = ok && (body as { data?: SystemConfig } | null)?.data?.data;
  // A guest who is sent to the new app needs none of these.
  if (!gate || gate.disableNewApp) others.forEach((ask) => void ask());
}

/** The menu and the session of a new guest. A query may ask for more, a page that brings its context for something else, and a key is a member's. */
function offerMenu(): (() => void)[] {
  const { api, apiTest } = edition.hosts;
  const { context, profile } = pageGlobal();
  const [, id, mode] = /^\/order\/store\/(\d+)\/mode\/(takeaway|delivery)$/.exec(location.pathname) ?? [];
  // Only the context tells which of two hosts has the menu.
  if (!id || location.search || hasAddressKeys() || context || profile || api !== apiTest) return [];
  const menu = `${api}/api/v1/menu/store/${id}.json?menu=${mode}&locale=multi&channel=app&ngsw-bypass=true`;
  const device = deviceId();
  if (!device) return [];
  const form =
    `storeId=${id}&mode=${mode}&ngsw-bypass=true&locale=multi&v=4&deviceId=${device}&guestLogin=true` +
    '&fields=membership,behavior,memberFlow,addresses&needForm=true';
  const askMenu = offerRequest(menu);
  return [() => (window.earlyMenu = askMenu()), offerRequest(`${api}/api/v1/menu/session.json`, form)];
}

/** None where the device keeps nothing: the app would make up another. */
function deviceId(): string | null {
  const known = LocalStorageHelper.getLocal<string>('deviceId');
  if (!known) LocalStorageHelper.setLocal('deviceId', randomUuid());
  return known ?? LocalStorageHelper.getLocal<string>('deviceId');
}

function startLanguage(): string | null {
  const context = pageGlobal().context ?? {};
  const stored = LocalStorageHelper.getLocal<string>('locale');
  return addressLanguage() ?? (stored && isOffered(stored, context) ? stored : (context.language ?? stored));
}

/**
 * The code of most pages comes in up to ten steps, each of which names the next only when it is there. The table, which a guest of a menu
 * or a home doesn't wait for, has them all.
 */
function pageNames(table: string, dishes: string[]): NonNullable<typeof window.namePage> {
  const load = loadOnce(async () => (await fetch(table)).json() as Promise<PageTable>);
  return (url, priority) => {
    if (url.includes('order/dialog/')) return dishes.splice(0).forEach((file) => preload(file));
    void load().then(
      ({ files, pages }) => {
        for (const [pattern, places] of pages)
          if (new RegExp(pattern).test(url))
            places.splice(0).forEach((place) => preload(files[place], priority));
      },
      // The pages ask for their code themselves.
      () => undefined,
    );
  };
}

function preload(href: string, fetchPriority = 'auto'): void {
  const kind = href.endsWith('.js')
    ? { rel: 'modulepreload' }
    : href.endsWith('.css')
      ? { rel: 'preload', as: 'style' }
      : { rel: 'preload', as: 'font', crossOrigin: '' };
  document.head.append(Object.assign(document.createElement('link'), kind, { href, fetchPriority }));
}
