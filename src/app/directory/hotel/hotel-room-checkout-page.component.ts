import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import { HotelService } from '../../engine/choices/hotel.service';
import { screenParts } from '../../ui/widgets/screen-parts';
import { RoomFormComponent } from './room-form.component';
import { RoomRequests } from './room-requests';

/** Finds the bills of the room that a guest wants to leave. */
@Component({
  selector: 'app-hotel-room-checkout-page',
  imports: [RoomFormComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [title]="'directory.pages.hotel-room.checkout' | translate" [back]="false" />
    <app-room-form [check]="findBills">{{
      'directory.pages.hotel-room.checkout-msg' | translate
    }}</app-room-form>
  `,
})
export default class HotelRoomCheckoutPageComponent {
  private readonly hotelService = inject(HotelService);
  private readonly routingService = inject(RoutingService);
  private readonly dialogService = inject(DialogService);
  private readonly requests = new RoomRequests();

  protected readonly findBills = async (values: Record<string, string>): Promise<void> => {
    const { found, refusal } = await this.requests.findBills(values);
    if (refusal) this.offerRetry(refusal);
    if (!found) return;
    this.hotelService.setCheckoutData(found);
    this.routingService.navigateModal('directory/hotel-room-checkout-confirm');
  };

  /** To try again is to stay on the form, where a typing error can be mended. */
  private offerRetry(refusal: string): void {
    const buttons = { okText: 'buttons.retry', cancelText: 'directory.components.side-menu.home' };
    this.dialogService.showConfirm('', refusal, buttons).subscribe((answer) => {
      if (answer === 'cancel') this.routingService.goHome(this.routingService.getPrimaryPath());
    });
  }
}
