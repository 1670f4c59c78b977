import { Injectable } from '@angular/core';

/** A push message as the shell gives it. */
export interface PushNotification {
  title?: string;
  subtitle?: string;
  body?: string;
  data?: {
    id?: number | string;
    type?: string;
    /** A record, or its JSON text. */
    action?: string | { orderId?: number | string; storeId?: number | string };
  };
}

/** Push messages. A browser has none. */
@Injectable({ providedIn: 'root' })
export class NotificationService {
  /** Asks for permission and listens; a later call only replaces the handlers. */
  register(
    _onToken: (token: string) => void,
    _onReceived: (notification: PushNotification) => void,
    _onTapped: (notification: PushNotification) => void,
  ): Promise<void> {
    return Promise.resolve();
  }

  /** Moves the phone to the brand's topic for the language. */
  subscribeGlobalTopic(_brandId?: number, _language = 'en', _languages: string[] = []): Promise<void> {
    return Promise.resolve();
  }

  registerPushToken(
    _token: string | null,
    _brandId?: number | null,
    _callback?: (done: boolean) => void,
  ): Promise<void> {
    return Promise.resolve();
  }

  hasPermission(callback: (granted: boolean) => void): void {
    callback(false);
  }
}
