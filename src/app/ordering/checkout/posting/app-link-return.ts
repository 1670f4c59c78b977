import { Injectable, type OnDestroy, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { NativeAppListenerService } from '../../../device/native/native-app-listener.service';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { CheckoutState } from '../state/checkout-state';

/** A guest who has paid in another app comes back by a link to ours. */
@Injectable()
export class AppLinkReturn implements OnDestroy {
  /** The order that was being paid. Its own page tells whether the money has come. */
  readonly returned = new Subject<PlacedOrder>();

  private readonly state = inject(CheckoutState);
  private readonly context = inject(AppContext);
  private readonly platformService = inject(PlatformService);
  private readonly dialogService = inject(DialogService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly listeners = inject(NativeAppListenerService);
  private appListenerlistenerId?: number;

  listenAppUrlOpen(): void {
    const origin = this.context.appSchemesOrigin;
    if (!origin || !this.platformService.isNative()) return;
    this.appListenerlistenerId = this.listeners.setAppLinkListener({
      onAppUrlOpen: (url) => {
        if (url.startsWith(origin) && !url.includes('cancel=true')) this.handleAppOpenUrl();
      },
    });
  }

  ngOnDestroy(): void {
    this.listeners.unsubscribe(this.appListenerlistenerId);
    this.returned.complete();
  }

  private handleAppOpenUrl(): void {
    const order = this.state.tempSentOrder;
    if (!order) return console.warn('missing tempSentOrder ');
    this.dialogService.superloading(false);
    this.analyticsService.trackPaymentSuccess(order);
    this.returned.next(order);
  }
}
