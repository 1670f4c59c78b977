import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import { HotelService } from '../../engine/choices/hotel.service';
import { screenParts } from '../../ui/widgets/screen-parts';
import { RoomRequests } from './room-requests';

interface BilledItem {
  name?: string;
  quantity?: number;
}

/** What a room still owes. Only one that owes nothing can be left from here. */
@Component({
  selector: 'app-hotel-room-checkout-confirm-page',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-page' },
  templateUrl: './hotel-room-checkout-confirm-page.component.html',
})
export default class HotelRoomCheckoutConfirmPageComponent {
  protected readonly context = inject(AppContext);
  protected readonly room = inject(HotelService).checkoutData;
  protected readonly guest = this.room?.members?.[0] as { firstName?: string; lastName?: string } | undefined;
  protected readonly bills = (this.room?.bills ?? [])
    .filter(({ chargeAmount }) => chargeAmount > 0)
    .map(({ chargeAmount, orderitems = [] }) => ({
      chargeAmount,
      items: orderitems.flatMap(({ items }) => (items ?? []) as BilledItem[]),
    }));
  /** In cents: bills that cancel each other out leave a trace in the sum. */
  protected readonly isSettled = !!this.room && Math.round((this.room.outstandingAmount ?? 0) * 100) <= 0;
  protected readonly isBusy = signal(false);

  private readonly routingService = inject(RoutingService);
  private readonly dialogService = inject(DialogService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly requests = new RoomRequests();

  protected async checkOut(): Promise<void> {
    const { room } = this;
    if (!room || this.isBusy()) return;
    this.isBusy.set(true);
    const answer = await this.requests.checkOut(room).catch(() => null);
    if (answer?.success) {
      room.checkoutTime = answer.date;
      if (!this.destroyRef.destroyed)
        this.routingService.navigate(`order/brand/${this.context.brandId}/hotel-checkout`);
    } else {
      this.isBusy.set(false);
      this.dialogService.showAlert('', 'directory.pages.hotel-room.checkout-failed');
    }
  }
}
