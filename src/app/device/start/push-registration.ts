import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { edition } from '../../core/config/edition';
import { AppContext } from '../../core/context/app-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { isPlainId } from '../../core/platform/outside-links';
import { PlatformService } from '../../core/platform/platform.service';
import { RoutingService } from '../../core/routing/routing.service';
import { LocalStorageHelper } from '../../core/storage/local-storage-helper';
import { pageGlobal } from '../../model/page-global';
import { NotificationService } from '../native/notification.service';
import type { PushNotification } from '../native/push-notification';

const BEFORE_POST = 1500;
const BEFORE_TAPPED = 1500;
const AFTER_CLOSING = 500;

/** Registers the phone for push messages and opens what they point at. */
@Injectable({ providedIn: 'root' })
export class PushRegistration {
  private showingPushAlert = false;

  private readonly context = inject(AppContext);
  private readonly dialogs = inject(DialogService);
  private readonly notifications = inject(NotificationService);
  private readonly platform = inject(PlatformService);
  private readonly routing = inject(RoutingService);
  private readonly translate = inject(TranslateService);

  async checkPushToken(brandId?: number, post = true): Promise<void> {
    if (!this.platform.isNative() || !brandId) return;
    try {
      await this.notifications.register(
        (token) => this.onToken(token, brandId, post),
        (notification) => this.onReceived(notification, brandId),
        (notification) => this.onTapped(notification, brandId),
      );
    } catch (error) {
      console.warn('Cannot register for push messages', error);
    }
  }

  /** Opens the order that the message is about; false when it is about none. */
  canToOrderDetail({ data }: PushNotification): boolean {
    if (data?.type !== 'order') return false;
    const { orderId, storeId } = readAction(data.action);
    if (!isPlainId(orderId)) return false;
    const store = isPlainId(storeId)
      ? storeId
      : pageGlobal().context?.defaultStoreId || edition.fallbackStoreId;
    this.routing.navigate(`/order/store/${store}/order/${orderId}`, { queryParams: { back: false } });
    return true;
  }

  goInboxItem(brandId: number | undefined, { type, id }: { type?: string; id?: number | string }): void {
    if (!brandId) console.warn('No brand to open the inbox of');
    else if (type === 'order') this.goOrderHistory(brandId);
    else {
      const item = isPlainId(type) && isPlainId(id) ? `/${type}/${id}` : '';
      this.routing.navigate(`app/inbox/brand/${brandId}${item}`);
    }
  }

  goOrderHistory(brandId: number | undefined): void {
    if (brandId) this.routing.navigate(`app/reorder/brand/${brandId}`);
    else console.warn('No brand to open the orders of');
  }

  private onToken(token: string, brandId: number, post: boolean): void {
    LocalStorageHelper.setLocal('tempPushToken', token);
    const { brand, court } = this.context;
    const languages = (brand?.languages ?? court?.['languages'] ?? []) as string[];
    void this.notifications.subscribeGlobalTopic(brandId, this.translate.getCurrentLang() || 'en', languages);
    if (post) setTimeout(() => void this.notifications.registerPushToken(token, brandId), BEFORE_POST);
  }

  private onReceived(notification: PushNotification, brandId: number): void {
    if (pageGlobal().context?.config?.data?.app?.disabledPushPopupInApp || this.showingPushAlert) return;
    const { title, subtitle, body, data } = notification;
    const heading = title || subtitle || '';
    const text = subtitle || body || '';
    this.showingPushAlert = true;
    this.dialogs.showAlert(
      heading,
      text === heading ? '' : text,
      (result) => {
        this.showingPushAlert = false;
        if (result === 'confirm') this.open(notification, brandId, { id: data?.id, type: data?.type });
      },
      true,
    );
  }

  private onTapped(notification: PushNotification, brandId: number): void {
    const { id, type } = notification.data ?? {};
    const open = () => this.open(notification, brandId, { id, type });
    setTimeout(() => {
      if (!this.routing.isAux()) return open();
      this.routing.navigateCloseAllModal();
      setTimeout(open, AFTER_CLOSING);
    }, BEFORE_TAPPED);
  }

  private open(
    notification: PushNotification,
    brandId: number,
    params: { id?: number | string; type?: string },
  ) {
    if (!this.canToOrderDetail(notification)) this.goInboxItem(brandId, params);
  }
}

type Action = Exclude<NonNullable<PushNotification['data']>['action'], string | undefined>;

function readAction(action?: string | Action): Action {
  if (typeof action !== 'string') return action ?? {};
  try {
    return (JSON.parse(action) as Action | null) ?? {};
  } catch {
    return {};
  }
}
