import { Injectable, inject } from '@angular/core';
import { NativeNotificationService } from './native-notification.service';
import type { PushNotification } from './push-notification';

/** Push messages. A browser has none. */
@Injectable({ providedIn: 'root', useFactory: (): NotificationService => inject(NativeNotificationService) })
export abstract class NotificationService {
  /** Asks for permission and listens; a later call only replaces the handlers. */
  abstract register(
    onToken: (token: string) => void,
    onReceived: (notification: PushNotification) => void,
    onTapped: (notification: PushNotification) => void,
  ): Promise<void>;

  /** Moves the phone to the brand's topic for the language. */
  abstract subscribeGlobalTopic(brandId?: number, language?: string, languages?: string[]): Promise<void>;

  /** Tells the backend which phone the brand's messages go to. */
  abstract registerPushToken(
    token: string | null,
    brandId?: number | null,
    callback?: (done: boolean) => void,
  ): Promise<void>;

  abstract hasPermission(callback: (granted: boolean) => void): void;
}
