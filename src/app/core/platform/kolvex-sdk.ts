import { pageGlobal } from '../../model/page-global';
import type { HostDeeplink, HostMember } from './deep-link.service';
import { isOpenable } from './outside-links';
import { shellPlugin } from './shell-plugin';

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
  /** The member whom the host container hands over, and what it wants to happen here. */
  getMember(): Promise<{ member?: HostMember | null; deeplink?: HostDeeplink | null }>;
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
  getMember: async () => ({ member: pageGlobal().context?.['member'] as HostMember | null }),
};

const sdk = shellPlugin<KolvexSdkPlugin>('KolvexSdk', web);

export const KolvexSdk: KolvexSdkPlugin = {
  ...sdk,
  openExternalUrl: async (options) => {
    if (isOpenable(options.url)) await sdk.openExternalUrl(options);
  },
  openBrowser: async (options) => {
    if (isOpenable(options.url)) await sdk.openBrowser(options);
  },
};
