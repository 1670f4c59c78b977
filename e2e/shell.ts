/*
 * Puts a phone's native side into the page before the app's own scripts run. A table of plugins
 * answers the app's calls, each of which is noted in `calls`; events go the other way, from `fire`
 * to the listeners that the app has added. All of this lives in the page, so a reload starts it
 * afresh, except for what is kept in localStorage: the preferences and the "shell." switches that
 * tests set.
 */
import type { Page } from '@playwright/test';

declare global {
  interface Window {
    shell: {
      /** Every call of a plugin, such as "App.exitApp", and what it was given. */
      calls: [string, unknown][];
      /** Tells the page of something that happens outside it, such as a press of the back button. */
      fire(event: string, data?: unknown): void;
    };
    /** The app's own, for a host container that hands over another member later. */
    kolvexHandOver(given: object): void;
  }
}

/**
 * Puts the page into a phone shell whose plugins answer. Only the bridge is made up: the app talks to it through the real packages.
 * With `host`, the shell is a host container that hands this over.
 */
export async function enterShell(
  page: Page,
  host?: object,
  on: 'android' | 'ios' = 'android',
): Promise<void> {
  // The function is sent to the page as text, so it can use nothing from this module but its one
  // argument. That is why the helpers and types are declared inside it.
  await page.addInitScript(
    ([handedOver, platform]) => {
      // eslint-disable-next-line @typescript-eslint/no-explicit-any
      type Operations = Record<string, (options: any) => unknown>;
      // Two plugins share one localStorage, kept apart by their prefixes: "session" is stored as
      // "plain.session" by one and "secret.session" by the other. `keys` gives only its own and
      // cuts the prefix off again. A missing key answers with a value of null.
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
      const token = 'tok_4242_4242_shell';
      let secret = '';
      // Remembers the secret for the sheet, so one of the create operations has to come before the
      // matching present.
      const prepareSheet: Operations[string] = (request) => void (secret = request.paymentIntentClientSecret);
      // The payment is confirmed with the demo server before the answer is given, so the app hears
      // of success only when the server already knows.
      const presentSheet = (paymentResult: string) => async () => {
        const body = new URLSearchParams({ secret, token });
        await fetch('/api/demo/pay/stripe/confirm', { method: 'POST', body });
        return { paymentResult };
      };
      const plugins: Record<string, Operations> = {
        App: { getInfo: () => ({ id: 'com.example.forkly', version: '1.2.3' }), exitApp: nothing },
        Applepay: {
          // Apple Pay's data is JSON in base64, Google Pay's below is JSON as plain text. Both
          // carry the same token.
          makePaymentRequest: () => ({ paymentData: btoa(JSON.stringify({ data: token })) }),
          completeLastTransaction: nothing,
        },
        BarcodeScanner: {
          // Looked up anew at each call, so a test can take the permission away while the page is
          // open. Anything but "denied" grants it.
          checkPermission: () => ({ granted: localStorage.getItem('shell.camera') !== 'denied' }),
          hideBackground: nothing,
          showBackground: nothing,
          // The scan stays open until a test fires "scanned", whose data becomes the result.
          // Assigning a new list, rather than adding to it, means that only the latest scan gets
          // an answer.
          startScan: () => new Promise((read) => (listeners['scanned'] = [read])),
          stopScan: nothing,
        },
        Browser: { open: nothing, close: nothing },
        Camera: {
          getPhoto: () => {
            // A dark square of 48 by 48 in the middle of 96 by 96 makes a real picture without a
            // camera.
            const canvas = Object.assign(document.createElement('canvas'), { width: 96, height: 96 });
            canvas.getContext('2d')?.fillRect(24, 24, 48, 48);
            return { dataUrl: canvas.toDataURL(), format: 'png' };
          },
        },
        Device: {
          getId: () => ({ identifier: 'phone-1' }),
          getInfo: () => ({ platform, osVersion: '15' }),
        },
        FirebaseAnalytics: { logEvent: nothing },
        FirebaseMessaging: {
          getToken: () => ({ token: 'push-1' }),
          subscribeToTopic: nothing,
          unsubscribeFromTopic: nothing,
        },
        Geolocation: { requestPermissions: () => ({ location: 'granted' }) },
        GooglePay: {
          checkNativeGooglePay: () => ({ result: true }),
          makePaymentRequest: () => ({ tokenizationData: { token: JSON.stringify({ signature: token }) } }),
        },
        KolvexPreferences: {
          ...preferences('secret.'),
          setIsAutoSaveMember: nothing,
          setIsAutoSaveNormal: nothing,
          saveImmediately: nothing,
        },
        KolvexSdk: {
          checkNotificationPermissions: () => ({
            display: localStorage.getItem('shell.notify') ?? 'granted',
          }),
          finish: nothing,
          // Answers when the guest closes the host's browser.
          getFinishData: () => new Promise((closed) => (listeners['hostBrowserClosed'] = [closed])),
          getIsProductionEnvironment: () => ({ isPrd: false }),
          getMember: () => handedOver,
          isInstalledApp: () => ({ install: false }),
          openBrowser: nothing,
          openExternalUrl: nothing,
          readClipboard: () => ({ value: '' }),
          setTextZoom: nothing,
        },
        NativeSettings: { open: nothing },
        Preferences: preferences('plain.'),
        PushNotifications: {
          checkPermissions: () => ({ receive: 'granted' }),
          register: nothing,
        },
        Share: { share: () => ({}) },
        SplashScreen: { hide: nothing },
        Stripe: {
          initialize: nothing,
          isApplePayAvailable: nothing,
          isGooglePayAvailable: nothing,
          createApplePay: prepareSheet,
          createGooglePay: prepareSheet,
          presentApplePay: presentSheet('applePayCompleted'),
          presentGooglePay: presentSheet('googlePayCompleted'),
        },
      };
      // By name of event. The plugins above use it only when called, which is after this script
      // has run to its end, so the later declaration does no harm.
      const listeners: Record<string, ((data: unknown) => void)[]> = {};
      /** Phones keep what happens before the app listens, such as the link that starts it. */
      const early: Record<string, unknown> = {};
      const calls: [string, unknown][] = [];
      window.shell = {
        calls,
        fire(event, data) {
          // An event that nobody listens for is kept, but only the latest of each name: of two
          // links fired before the app listens, the second remains.
          if (listeners[event]) listeners[event].forEach((listener) => listener(data));
          else early[event] = data;
        },
      };
      // Only a host makes this a host container; without one the same bridge is that of the plain
      // phone app.
      Object.assign(window, {
        isSDK: handedOver ? 1 : 0,
        // The bridge's package tells the platform by this object.
        ...(platform === 'ios' ? { webkit: { messageHandlers: { bridge: {} } } } : { androidBridge: {} }),
        Capacitor: {
          isNativePlatform: () => true,
          getPlatform: () => platform,
          PluginHeaders: Object.entries(plugins).map(([name, operations]) => ({
            name,
            methods: [
              ...Object.keys(operations).map((operation) => ({ name: operation, rtype: 'promise' })),
              { name: 'addListener' },
            ],
          })),
          // Operations are announced in the headers above straight from the table, so a new entry
          // there is all that a further operation needs. The call is noted before it is run, and
          // therefore counts even if it fails. Being async, it turns plain answers into the
          // promises that the app expects.
          nativePromise: async (plugin: string, operation: string, options: unknown) => {
            calls.push([`${plugin}.${operation}`, options]);
            return plugins[plugin][operation](options);
          },
          nativeCallback: (
            _plugin: string,
            _operation: string,
            { eventName }: { eventName: string },
            listener: (data: unknown) => void,
          ) => {
            // The first listener gets the kept event at once, and it is then forgotten, so later
            // listeners don't get it again. Testing for the name rather than the data also covers
            // events fired without any.
            if (eventName in early) listener(early[eventName]);
            delete early[eventName];
            (listeners[eventName] ??= []).push(listener);
          },
        },
      });
    },
    [host, on] as const,
  );
}
