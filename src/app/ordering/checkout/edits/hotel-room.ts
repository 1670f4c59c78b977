import { Injectable, inject } from '@angular/core';
import { RoutingService } from '../../../core/routing/routing.service';
import { HotelService } from '../../../engine/choices/hotel.service';
import { TableNoService } from '../../../engine/choices/table-no.service';
import { Calculation } from '../calculation/calculation';
import { CheckoutState } from '../state/checkout-state';

/** Dining in a hotel room: nothing is calculated before the guest has shown that the room is theirs. */
@Injectable()
export class HotelRoomCheck {
  private readonly state = inject(CheckoutState);
  private readonly calculation = inject(Calculation);
  private readonly hotelService = inject(HotelService);
  private readonly tableNoService = inject(TableNoService);
  private readonly routingService = inject(RoutingService);

  /** Calculates the order, after the room check where one is due. */
  startCalculation(): void {
    // It is placed, and the way to its receipt must not end at a question.
    if (!this.state.orderManager.order) return;
    if (this.isNeeded()) this.checkHotelAuth();
    else this.calculation.caculateOrder();
  }

  isNeeded(): boolean {
    return this.hotelService.isInRoomDiningNeedAuth(this.state.mode);
  }

  /** The guest has yet to show that the room is theirs. */
  isAwaited(): boolean {
    return this.isNeeded() && !this.state.authHotelRoom;
  }

  /** Who leaves the sign-in without a room leaves the checkout too. */
  promptHotelDiningRoomAuth(replaceUrl: boolean): void {
    const extras = { queryParams: { disableClose: true }, replaceUrl, autoClose: false };
    const signedIn = () => {
      const room = this.hotelService.getHotelRoomData();
      this.state.authHotelRoom = room;
      // A former one in the address would end this sign-in after a reload.
      if (room && this.state.navParams.get('spot')) void this.tableNoService.nameTable(room.room);
      this.calculation.caculateOrder();
    };
    this.hotelService.askForRoom(signedIn, () => this.routingService.back(), extras);
  }

  private checkHotelAuth(): void {
    const { state, hotelService } = this;
    const room = hotelService.getHotelRoomData();
    const spot = state.navParams.get('spot') as string | undefined;
    const isOther = !!spot && spot !== room?.room;
    if (isOther) hotelService.removeHotelRoomData();
    state.authHotelRoom = isOther ? null : room;
    if (!state.authHotelRoom) return this.promptHotelDiningRoomAuth(false);
    state.setSpot(state.authHotelRoom.room);
    this.calculation.caculateOrder();
  }
}
