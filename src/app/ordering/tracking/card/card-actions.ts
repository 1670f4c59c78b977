import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, filter, finalize, switchMap } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { OrderContext } from '../../../core/context/order-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { DataService } from '../../../core/http/data.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { keepCartAfter } from '../../../core/storage/posts';
import { ShareService } from '../../../device/share.service';
import { OrderManager } from '../../../engine/order/order-manager';
import { OrderContextManager } from '../../../engine/store-entry/order-context-manager';
import { Data } from '../../../model/data';
import { withoutSession } from '../../../model/links';
import { Order } from '../../../model/order/order';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { MiniAppService } from '../../../payment/framework/containers/mini-app.service';
import { AddToCalendarService } from '../share/add-to-calendar.service';
import { calendarEvent } from './calendar-event';

/** What the buttons of an order's card do. Each card has its own. */
@Injectable()
export class CardActions {
  /** The server is asked once. */
  showPayStatusBtn = true;
  canRepay = false;

  private readonly addToCalendarService = inject(AddToCalendarService);
  private readonly context = inject(AppContext);
  private readonly dataService = inject(DataService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogService = inject(DialogService);
  private readonly miniAppService = inject(MiniAppService);
  private readonly orderContext = inject(OrderContext);
  private readonly orderContextManager = inject(OrderContextManager);
  private readonly orderManager = inject(OrderManager);
  private readonly platformService = inject(PlatformService);
  private readonly routingService = inject(RoutingService);
  private readonly shareService = inject(ShareService);

  /** A question or the overlay may take a moment to show; until then the buttons could still be tapped. */
  private isBusy = false;

  /** The card shows another order now. */
  reset(): void {
    this.showPayStatusBtn = true;
    this.canRepay = false;
  }

  checkPaymentStatus({ id }: PlacedOrder): void {
    const ask = () =>
      this.dataService.getRaw('/api/v1/pay/status.json', { orderId: id, status: 'failed' }, true);
    this.behindOverlay(ask, (answer) => {
      this.showPayStatusBtn = false;
      this.canRepay = !!answer?.['failed'];
      if (this.canRepay) return;
      this.dialogService.showAlert(
        'byod.pages.order-detail-page.in-progress',
        'byod.pages.order-detail-page.check-again',
      );
    });
  }

  retryPayment(order: PlacedOrder): void {
    const { orderContext, orderManager } = this;
    const pay = (storeId: number) => {
      keepCartAfter(order);
      orderManager.standIn(Data.toData(Order, structuredClone(order)));
      this.routingService.navigate(`/order/store/${storeId}/checkout`, {
        queryParams: { back: true, repayment: order.id },
      });
    };
    this.withMenuOf(order, (storeId) => orderContext.restore(() => pay(storeId)));
  }

  gotoQrcodePage(order: PlacedOrder): void {
    const open = (storeId = order.storeId) =>
      this.routingService.navigate(`/order/store/${storeId}/prekiosk-order-status`, {
        state: { order, showBackIcon: true, showHomeBtn: false },
      });
    // That page opens only once a store has been entered.
    if (this.orderContext.store) open();
    else this.withMenuOf(order, open);
  }

  imHereClicked(order: PlacedOrder): void {
    const { id, session = '' } = order;
    if (this.isBusy) return;
    this.isBusy = true;
    const capitals = (key: string) => this.dialogService.text(key).toUpperCase();
    const checkIn = () => {
      this.dialogService.superloading(true);
      const query = `pickupStatus=checkedin&token=${encodeURIComponent(session)}`;
      return this.dataService
        .put(`/api/v1/menu/order/${encodeURIComponent(id)}.json?${query}`, null, false)
        .pipe(finalize(() => this.dialogService.superloading(false)));
    };
    this.dialogService
      .showConfirm('', 'byod.components.order-card.arrived-confirmation', {
        cancelText: capitals('buttons.not-yet'),
        okText: capitals('buttons.yes'),
      })
      .pipe(
        filter((answer) => answer === 'confirm'),
        switchMap(checkIn),
        finalize(() => (this.isBusy = false)),
      )
      .subscribe({
        // Until the next live update the button would stay, as if nobody had heard.
        next: () => {
          if (order.pickupStatus === 'pending') order.pickupStatus = 'checkedin';
        },
        error: (error: unknown) => this.dialogService.showError(error),
      });
  }

  trackDriverClicked(order: PlacedOrder): void {
    this.routingService.navigateModal('order/dialog/track-driver', { order });
  }

  shareCoupon(url: string): void {
    const title = this.dialogService.text('byod.components.order-card.share');
    const { platformService } = this;
    if (platformService.isAliApp()) {
      const text = `${title}: ${url};  `;
      this.miniAppService.shareMiniMessage({ title: text, desc: text });
    } else if (!platformService.isDesktop() && (platformService.isNative() || 'share' in navigator)) {
      void this.shareService.share({ url, text: 'share', title });
    } else {
      const load = async () =>
        (await import('../share/social-media-share-dialog.component')).SocialMediaShareDialogComponent;
      this.dialogService.openComponent(
        { load },
        { url },
        { width: '500px', maxWidth: '92vw', ariaLabel: title },
      );
    }
  }

  addToCalendar(order: PlacedOrder, kind: string): void {
    const event = calendarEvent(order, {
      kind,
      brand: this.context.brand,
      lang: this.context.userLang,
      link: withoutSession(location.href),
      text: (key) => this.dialogService.text(key),
    });
    if (!event) return;
    const facts = [event.title, event.start, event.end, event.details, event.location] as const;
    if (kind === 'google') this.addToCalendarService.addToCalendar(...facts);
    else this.addToCalendarService.downloadICSFileForIOS(event.uid, ...facts);
  }

  private withMenuOf(order: PlacedOrder, goOn: (storeId: number) => void): void {
    const { storeId = order.store?.id ?? 0, type = '' } = order;
    this.behindOverlay(
      () => this.orderContextManager.getMenuWithSession(storeId, type),
      () => {
        this.orderContext.storeId = storeId;
        this.orderContext.mode ??= type;
        goOn(storeId);
      },
    );
  }

  /** An answer that comes after the card has gone does nothing. */
  private behindOverlay<T>(request: () => Observable<T>, take: (answer: T) => void): void {
    if (this.isBusy) return;
    this.isBusy = true;
    this.dialogService.superloading(true);
    request()
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => {
          this.isBusy = false;
          this.dialogService.superloading(false);
        }),
      )
      .subscribe({ next: take, error: (error: unknown) => this.dialogService.showError(error) });
  }
}
