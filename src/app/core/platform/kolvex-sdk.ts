/** The maker's own plugin of the phone shell. */
export interface KolvexSdkPlugin {
  openExternalUrl(options: { url: string }): Promise<void>;
  openBrowser(options: HostBrowserOptions): Promise<void>;
  readClipboard(): Promise<{ value?: string }>;
  finish(record: Record<string, unknown>): Promise<void>;
  dismiss(record?: Record<string, unknown>): Promise<void>;
  setTextZoom(options: { value: number }): Promise<void>;
  getFinishData(): Promise<Record<string, unknown>>;
  getIsProductionEnvironment(): Promise<{ isPrd: boolean }>;
  isInstalledApp(options: { key: string }): Promise<{ install: boolean }>;
  checkNotificationPermissions(): Promise<{ display?: string }>;
  echo<T>(record: T): Promise<T>;
  getMember(): Promise<{ member?: unknown }>;
}

/** What the host browser gets along with an address. */
export interface HostBrowserOptions {
  url: string;
  member?: Record<string, unknown>;
  deeplink?: Record<string, unknown>;
  debug?: boolean;
}

/** The plugin, or its stand-in outside the shell. Loaded on the first call. */
export function kolvexSdk(): Promise<KolvexSdkPlugin> {
  throw new Error('not built yet');
}
