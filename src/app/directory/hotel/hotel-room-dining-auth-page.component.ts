import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { DINE_IN } from '../../core/context/directory-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { RoutingService } from '../../core/routing/routing.service';
import { type HotelRoom, HotelService } from '../../engine/choices/hotel.service';
import { screenParts } from '../../ui/widgets/screen-parts';
import { orderPagePath } from '../hand-over';
import { RoomFormComponent } from './room-form.component';
import { RoomRequests } from './room-requests';

/** A guest shows that a room is theirs; its number becomes the order's table. */
@Component({
  selector: 'app-hotel-room-dining-auth-page',
  imports: [RoomFormComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [title]="'directory.pages.hotel-room.dining' | translate" [close]="!isAtCheckout" />
    <app-room-form [check]="signIn">{{ 'directory.pages.hotel-room.dining-msg' | translate }}</app-room-form>
  `,
})
export default class HotelRoomDiningAuthPageComponent {
  private readonly context = inject(AppContext);
  private readonly hotelService = inject(HotelService);
  private readonly routingService = inject(RoutingService);
  private readonly dialogService = inject(DialogService);
  private readonly requests = new RoomRequests();
  private readonly input = this.routingService.getAuxInput();
  private isSignedIn = false;

  protected readonly isAtCheckout = this.hotelService.getRoomDiningAuthAtPlace() === 'checkout';

  protected readonly signIn = async (values: Record<string, string>): Promise<void> => {
    if (this.isSignedIn) return;
    const { found, refusal } = await this.requests.findGuests(values, this.input?.['storeId']);
    if (refusal) this.dialogService.showAlert('', refusal);
    if (!found) return;
    this.isSignedIn = true;
    // As the hotel spells it, which is what the menu and the checkout compare.
    const { room, storeId } = this.hotelService.setLocal(found, values['room'], this.input?.['storeId']);
    this.goOn(room, storeId);
  };

  private goOn(spot: string, storeId: HotelRoom['storeId']): void {
    if (this.isAtCheckout) this.context.next('newGuestDataConfirmed', { data: Math.random() });
    // The page that has asked goes on by itself.
    if (this.input?.['callback']) this.dialogService.submitAuxDialog({ spot }, true);
    else this.routingService.navigate(orderPagePath(storeId, DINE_IN), { queryParams: { spot, back: true } });
  }
}
