import { Injectable, Injector, NgZone, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ConfigService } from '../../core/config/config.service';
import { DataService } from '../../core/http/data.service';
import { KolvexSdk } from '../../core/platform/kolvex-sdk';
import { PlatformService } from '../../core/platform/platform.service';
import { inShell } from '../../core/platform/shell';
import { pageGlobal } from '../../model/page-global';
import type { PushNotification } from './push-notification';
import { withPlugin } from './shell-plugins';

type Handler<T> = (value: T) => void;

const BEFORE_TOKEN = 1500;
const AFTER_LEAVING = 500;

@Injectable({ providedIn: 'root' })
export class NativeNotificationService {
  private readonly zone = inject(NgZone);
  private readonly injector = inject(Injector);

  private onReceived?: Handler<PushNotification>;
  private onTapped?: Handler<PushNotification>;
  private isListening = false;
  private token?: string;
  /** Changes of topic run one after another, so that the last language decides. */
  private topics: Promise<void> = Promise.resolve();

  async register(
    onToken: Handler<string>,
    onReceived: Handler<PushNotification>,
    onTapped: Handler<PushNotification>,
  ): Promise<void> {
    this.onReceived = onReceived;
    this.onTapped = onTapped;
    if (!inShell()) return;
    const { PushNotifications } = await import('@capacitor/push-notifications');
    if (!this.isListening) {
      this.isListening = true;
      const read = (notification: object) => notification as PushNotification;
      await PushNotifications.addListener('pushNotificationReceived', (received) =>
        this.zone.run(() => this.onReceived?.(read(received))),
      );
      await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
        this.zone.run(() => this.onTapped?.(read(notification))),
      );
    }
    let { receive } = await PushNotifications.checkPermissions();
    if (receive.startsWith('prompt')) ({ receive } = await PushNotifications.requestPermissions());
    if (receive !== 'granted') {
      console.warn('Push messages are not permitted');
      return;
    }
    await PushNotifications.register();
    await pause(BEFORE_TOKEN);
    const token = await this.currentToken();
    if (token) this.zone.run(() => onToken(token));
  }

  subscribeGlobalTopic(brandId?: number, language = 'en', languages: string[] = []): Promise<void> {
    if (!brandId || !inShell()) return Promise.resolve();
    const isTest = !this.injector.get(ConfigService).isPrd();
    const topic = (lang: string, test: boolean) =>
      `B${brandId}${lang === 'en' ? '' : `-${lang}`}${test ? '-test' : ''}`;
    return (this.topics = this.topics.then(async () => {
      for (const lang of languages)
        for (const test of [false, true]) {
          await this.changeTopic('unsubscribeFromTopic', topic(lang, test));
          await pause(AFTER_LEAVING);
        }
      await this.changeTopic('subscribeToTopic', topic(language, isTest));
    }));
  }

  /** Tells the backend which phone the brand's messages go to. The token is asked for again: it may have changed. */
  async registerPushToken(
    _token: string | null,
    brandId?: number | null,
    callback?: (done: boolean) => void,
  ): Promise<void> {
    if (!inShell()) return;
    const brand = brandId || pageGlobal().context?.brandId;
    if (!brand) {
      console.warn('No brand to register the push token for');
      return;
    }
    let done = false;
    try {
      const token = await this.currentToken();
      const { id: app } = await this.injector.get(PlatformService).getAppInfo();
      const fields = { brandId: brand, token, app };
      const request = this.injector.get(DataService).postWithParams('/api/v1/crm/pushregister.json', fields);
      done = !!token && !!(await firstValueFrom(request));
      if (done) {
        const configs = this.injector.get(ConfigService);
        for (const key of ['lastRegToken', 'tempPushToken']) configs.setLocal(key, token);
      }
    } catch (error) {
      console.warn('Cannot register the push token', error);
    }
    callback?.(done);
  }

  hasPermission(callback: (granted: boolean) => void): void {
    if (!inShell()) return callback(false);
    KolvexSdk.checkNotificationPermissions().then(
      ({ display }) => this.zone.run(() => callback(display === 'granted')),
      () => this.zone.run(() => callback(false)),
    );
  }

  private async currentToken(): Promise<string | undefined> {
    const isAndroid = this.injector.get(PlatformService).getNativePlatform() === 'android';
    if (!this.token || !isAndroid) {
      this.token = (await withPlugin('FirebaseMessaging', (messaging) => messaging.getToken()))?.token;
    }
    return this.token;
  }

  private async changeTopic(
    operation: 'subscribeToTopic' | 'unsubscribeFromTopic',
    topic: string,
  ): Promise<void> {
    try {
      await withPlugin('FirebaseMessaging', (messaging) => messaging[operation]({ topic }));
    } catch (error) {
      console.warn('Cannot change the push topic', topic, error);
    }
  }
}

function pause(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
