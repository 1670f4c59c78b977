import { inShell } from '../../core/platform/shell';

export interface AppleSignIn {
  /** 1 signed in, -1 failed. */
  state: 1 | -1;
  info?: { identityToken?: string; userIdentifier?: string; authCode?: string };
  errCode?: number;
  errDesc?: string;
}

/** Plugins of the phone shell that have no package of their own. */
interface ShellPlugins {
  /** Push messages by token and topic. */
  FirebaseMessaging: {
    getToken(): Promise<{ token?: string }>;
    subscribeToTopic(options: { topic: string }): Promise<void>;
    unsubscribeFromTopic(options: { topic: string }): Promise<void>;
  };
  FirebaseAnalytics: { logEvent(options: { name: string; params: Record<string, unknown> }): Promise<void> };
  FacebookAnalytics: { initSdk(): Promise<void> };
  AppsFlyer: { setCustomer(customer: Record<string, unknown>): Promise<void> };
  /** The app's own page in the settings of the phone. */
  NativeSettings: { open(options: { optionAndroid: string; optionIOS: string }): Promise<void> };
  SplashScreen: { hide(): Promise<void> };
  /** Shows the camera behind the page. */
  BarcodeScanner: {
    checkPermission(options: { force: boolean }): Promise<{ granted?: boolean }>;
    hideBackground(): Promise<void>;
    showBackground(): Promise<void>;
    startScan(options: { targetedFormats: string[] }): Promise<{ content?: string }>;
    stopScan(): Promise<void>;
  };
  AppleSignIn: { isAvailable(): Promise<{ available: boolean }>; login(): Promise<AppleSignIn> };
  GoogleAuth: {
    signOut(): Promise<void>;
    /** Nothing when the guest cancels. */
    signIn(): Promise<{ id?: string; authentication?: { idToken?: string } } | null>;
  };
  FacebookLogin: {
    logout(): Promise<void>;
    getCurrentAccessToken(): Promise<FacebookAccess>;
    login(options: { permissions: string[] }): Promise<FacebookAccess>;
  };
}

interface FacebookAccess {
  accessToken?: { userId?: string; token?: string; isExpired?: boolean } | null;
}

/**
 * Uses one of these plugins; outside the shell, or in one without the plugin, nothing happens. The plugin is handed to a function
 * because a promise must not resolve to it: it takes `then` for one of its operations.
 */
export async function withPlugin<K extends keyof ShellPlugins, T>(
  name: K,
  use: (plugin: ShellPlugins[K]) => Promise<T>,
): Promise<T | undefined> {
  if (!inShell()) return undefined;
  const { Capacitor, registerPlugin } = await import('@capacitor/core');
  if (!Capacitor.isPluginAvailable(name)) return undefined;
  plugins[name] ??= registerPlugin<ShellPlugins[K]>(name) as (typeof plugins)[K];
  return use(plugins[name] as ShellPlugins[K]);
}

const plugins: Partial<ShellPlugins> = {};
