import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';
import { SubscribeService } from '../../../core/events/subscribe.service';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { StorageService } from '../../../core/storage/storage.service';

/** A host app may want to show a finished order on a page of its own. */
@Injectable()
export class HostHandBack {
  private readonly deepLinkService = inject(DeepLinkService);
  private readonly platformService = inject(PlatformService);
  private readonly routingService = inject(RoutingService);
  private readonly storageService = inject(StorageService);
  private isHandedBack = false;

  /** The host has said what it wants; at once when it has done so before. */
  readonly hostHasSpoken = inject(SubscribeService)
    .getObservable('sdkMemberContext')
    .pipe(filter((member) => !!member && this.platformService.isSDK()));

  /** Inside a host this is known only once it has spoken. */
  get staysHere(): boolean {
    const member = this.deepLinkService.deeplinkMember;
    return !this.platformService.isSDK() || (!!member && !member.closedData?.toAppDetailPage);
  }

  handleSdkCloseData(orderId: string, storeId: string | undefined): void {
    const closedData = this.deepLinkService.deeplinkMember?.closedData;
    if (this.isHandedBack || !this.platformService.isSDK() || !closedData?.toAppDetailPage) return;
    this.isHandedBack = true;
    Object.assign(closedData, { orderId, storeId });
    const finish = () => {
      // The container closes in the midst of whatever is being saved.
      this.storageService.prohibitWritingToStorage = true;
      void this.routingService.finish(closedData);
    };
    // The place of the order still tells the device that its cart has ended.
    setTimeout(() => void this.storageService.getStorageKeys().then(finish, finish));
  }
}
