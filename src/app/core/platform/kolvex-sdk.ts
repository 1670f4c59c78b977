import { pageGlobal } from '../../model/page-global';
import { isOpenable } from './outside-links';
import { inShell } from './shell';

/** What the host's own browser gets along with an address. */
export interface HostBrowserOptions {
  url: string;
  member?: Record<string, unknown>;
  deeplink?: Record<string, unknown>;
  debug?: boolean;
}

/** The maker's own plugin of the phone shell. */
export interface KolvexSdkPlugin {
  openExternalUrl(options: { url: string }): Promise<void>;
  openBrowser(options: HostBrowserOptions): Promise<void>;
  readClipboard(): Promise<{ value?: string }>;
  finish(record: Record<string, unknown>): Promise<void>;
  dismiss(record: Record<string, unknown>): Promise<void>;
  setTextZoom(options: { value: number }): Promise<void>;
  getFinishData(): Promise<Record<string, unknown>>;
  getIsProductionEnvironment(): Promise<{ isPrd: boolean }>;
  isInstalledApp(options: { key: string }): Promise<{ install: boolean }>;
  checkNotificationPermissions(): Promise<{ display?: string }>;
  echo<T extends object>(record: T): Promise<T>;
  getMember(): Promise<{ member?: unknown }>;
}

const unavailable = () => Promise.reject(new Error('Method not implemented.'));
const nothing = async () => undefined;
const openWindow = async ({ url }: { url: string }) => void window.open(url, '_blank', 'noopener');

/** The same operations in a plain browser. */
const web: KolvexSdkPlugin = {
  openExternalUrl: openWindow,
  openBrowser: openWindow,
  readClipboard: async () => ({ value: await navigator.clipboard.readText() }),
  finish: nothing,
  dismiss: nothing,
  setTextZoom: async ({ value }) => {
    const size = `${value * 100}%`;
    document.body.style.setProperty('-webkit-text-size-adjust', size);
    document.body.style.setProperty('text-size-adjust', size);
  },
  getFinishData: async () => ({}),
  getIsProductionEnvironment: async () => ({ isPrd: true }),
  isInstalledApp: unavailable,
  checkNotificationPermissions: async () => ({}),
  echo: async (record) => record,
  getMember: async () => ({ member: pageGlobal().context?.['member'] }),
};

let loading: Promise<{ sdk: KolvexSdkPlugin }> | undefined;

/** Inside a record: a promise that resolves to the plugin itself would ask it for an operation named `then`. */
function load(): Promise<{ sdk: KolvexSdkPlugin }> {
  if (!inShell()) return Promise.resolve({ sdk: web });
  return (loading ??= import('@capacitor/core').then(({ registerPlugin }) => ({
    sdk: registerPlugin<KolvexSdkPlugin>('KolvexSdk', { web }),
  })));
}

/** The plugin in the shell, its web form elsewhere; the bridge is loaded by the first call. */
export const KolvexSdk: KolvexSdkPlugin = {
  openExternalUrl: async (options) => {
    if (isOpenable(options.url)) await (await load()).sdk.openExternalUrl(options);
  },
  openBrowser: async (options) => {
    if (isOpenable(options.url)) await (await load()).sdk.openBrowser(options);
  },
  readClipboard: async () => (await load()).sdk.readClipboard(),
  finish: async (record) => (await load()).sdk.finish(record),
  dismiss: async (record) => (await load()).sdk.dismiss(record),
  setTextZoom: async (options) => (await load()).sdk.setTextZoom(options),
  getFinishData: async () => (await load()).sdk.getFinishData(),
  getIsProductionEnvironment: async () => (await load()).sdk.getIsProductionEnvironment(),
  isInstalledApp: async (options) => (await load()).sdk.isInstalledApp(options),
  checkNotificationPermissions: async () => (await load()).sdk.checkNotificationPermissions(),
  echo: async (record) => (await load()).sdk.echo(record),
  getMember: async () => (await load()).sdk.getMember(),
};
