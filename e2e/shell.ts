import type { Page } from '@playwright/test';

declare global {
  interface Window {
    shell: {
      /** Every call of a plugin, such as "App.exitApp". */
      calls: string[];
      /** Tells the page of something that happens outside it, such as a press of the back button. */
      fire(event: string, data?: unknown): void;
    };
  }
}

/** Puts the page into a phone shell whose plugins answer. Only the bridge is made up: the app talks to it through the real packages. */
export async function enterShell(page: Page): Promise<void> {
  await page.addInitScript(() => {
    // eslint-disable-next-line @typescript-eslint/no-explicit-any
    type Operations = Record<string, (options: any) => unknown>;
    const preferences = (prefix: string): Operations => ({
      get: ({ key }) => ({ value: localStorage.getItem(prefix + key) }),
      set: ({ key, value }) => localStorage.setItem(prefix + key, value),
      remove: ({ key }) => localStorage.removeItem(prefix + key),
      keys: () => ({
        keys: Object.keys(localStorage)
          .filter((key) => key.startsWith(prefix))
          .map((key) => key.slice(prefix.length)),
      }),
    });
    const nothing = () => undefined;
    const plugins: Record<string, Operations> = {
      App: { getInfo: () => ({ id: 'com.example.forkly', version: '1.2.3' }), exitApp: nothing },
      Browser: { open: nothing, close: nothing },
      Device: {
        getId: () => ({ identifier: 'phone-1' }),
        getInfo: () => ({ platform: 'android', osVersion: '15' }),
      },
      FirebaseAnalytics: { logEvent: nothing },
      FirebaseMessaging: {
        getToken: () => ({ token: 'push-1' }),
        subscribeToTopic: nothing,
        unsubscribeFromTopic: nothing,
      },
      Geolocation: { requestPermissions: () => ({ location: 'granted' }) },
      KolvexPreferences: {
        ...preferences('secret.'),
        setIsAutoSaveMember: nothing,
        setIsAutoSaveNormal: nothing,
        saveImmediately: nothing,
      },
      KolvexSdk: {
        finish: nothing,
        isInstalledApp: () => ({ install: false }),
        openExternalUrl: nothing,
        readClipboard: () => ({ value: '' }),
        setTextZoom: nothing,
      },
      Preferences: preferences('plain.'),
      PushNotifications: {
        checkPermissions: () => ({ receive: 'granted' }),
        register: nothing,
      },
      SplashScreen: { hide: nothing },
    };
    const listeners: Record<string, ((data: unknown) => void)[]> = {};
    const calls: string[] = [];
    window.shell = {
      calls,
      fire: (event, data) => listeners[event]?.forEach((listener) => listener(data)),
    };
    Object.assign(window, {
      // The bridge's package tells the platform by this object.
      androidBridge: {},
      Capacitor: {
        isNativePlatform: () => true,
        getPlatform: () => 'android',
        PluginHeaders: Object.entries(plugins).map(([name, operations]) => ({
          name,
          methods: [
            ...Object.keys(operations).map((operation) => ({ name: operation, rtype: 'promise' })),
            { name: 'addListener' },
          ],
        })),
        nativePromise: async (plugin: string, operation: string, options: unknown) => {
          calls.push(`${plugin}.${operation}`);
          return plugins[plugin][operation](options);
        },
        nativeCallback: (
          _plugin: string,
          _operation: string,
          { eventName }: { eventName: string },
          listener: (data: unknown) => void,
        ) => (listeners[eventName] ??= []).push(listener),
      },
    });
  });
}
