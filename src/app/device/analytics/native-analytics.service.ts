import { Injectable } from '@angular/core';
import { withPlugin } from '../native/shell-plugins';
import { WebAnalytics } from './web-analytics';

/** Tells the phone's analytics too. */
@Injectable({ providedIn: 'root' })
export class NativeAnalyticsService extends WebAnalytics {
  protected override send(name: string, params: Record<string, unknown>): void {
    super.send(name, params);
    withPlugin('FirebaseAnalytics', (analytics) =>
      analytics.logEvent({ name: name.replace(/\W/g, '_'), params }),
    ).catch((error: unknown) => console.warn('Cannot track', name, error));
  }
}
