import { Injectable, type OnDestroy, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { type Subscription, filter, pairwise } from 'rxjs';
import { DialogService } from '../../../core/dialog/dialog.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { HotelService } from '../../../engine/choices/hotel.service';
import { Calculation } from '../calculation/calculation';
import { CheckoutState } from '../state/checkout-state';

const SIGN_IN = 'directory/hotel-room-dining-auth';

/** Dining in a hotel room: nothing is calculated before the guest has shown that the room is theirs. */
@Injectable()
export class HotelRoomCheck implements OnDestroy {
  private readonly state = inject(CheckoutState);
  private readonly calculation = inject(Calculation);
  private readonly hotelService = inject(HotelService);
  private readonly dialogService = inject(DialogService);
  private readonly routingService = inject(RoutingService);
  private readonly router = inject(Router);
  private signInWatch?: Subscription;

  /** Calculates the order, after the room check where one is due. */
  startCalculation(): void {
    if (!this.isNeeded()) this.calculation.caculateOrder();
    else if (!this.isDoneHere() || this.state.authHotelRoom) this.checkHotelAuth();
    else this.shouldPromptHotelDiningRoomAuth();
  }

  /** For a tap on the action button: a room that can't be signed in with here is asked for at home. */
  calculateOrGoHome(): void {
    this.startCalculation();
    if (this.isAwaited() && !this.isDoneHere()) this.routingService.goHome();
  }

  isNeeded(): boolean {
    return this.hotelService.isInRoomDiningNeedAuth(this.state.mode);
  }

  /** The guest has yet to show that the room is theirs. */
  isAwaited(): boolean {
    return this.isNeeded() && !this.state.authHotelRoom;
  }

  canEditTableNo(): boolean {
    return !this.isNeeded() || this.isDoneHere();
  }

  promptHotelDiningRoomAuth(replaceUrl: boolean): void {
    const extras = { queryParams: { disableClose: true }, replaceUrl, autoClose: false };
    this.signInWatch?.unsubscribe();
    if (!this.hotelService.getHotelRoomData()) this.leaveWithSignIn();
    this.dialogService.openAux(SIGN_IN, {}, extras, (answer?: { spot?: string }) => {
      if (!answer?.spot) return;
      this.signInWatch?.unsubscribe();
      this.state.authHotelRoom = this.hotelService.getHotelRoomData();
      this.state.setSpot(answer.spot);
      this.calculation.caculateOrder();
    });
  }

  ngOnDestroy(): void {
    this.signInWatch?.unsubscribe();
  }

  private checkHotelAuth(): void {
    const { state } = this;
    const room = this.hotelService.getHotelRoomData()?.room;
    const spot = state.navParams.get('spot') as string | undefined;
    if (!room || (spot && spot !== room)) {
      this.hotelService.removeHotelRoomData();
      state.authHotelRoom = null;
      return this.shouldPromptHotelDiningRoomAuth();
    }
    if (state.authHotelRoom) state.setSpot(state.authHotelRoom.room);
    this.calculation.caculateOrder();
  }

  private shouldPromptHotelDiningRoomAuth(): void {
    if (this.isDoneHere() && !this.state.authHotelRoom) this.promptHotelDiningRoomAuth(false);
  }

  private isDoneHere(): boolean {
    return this.hotelService.getRoomDiningAuthAtPlace() === 'checkout';
  }

  /** Who leaves the sign-in without a room leaves the checkout too. */
  private leaveWithSignIn(): void {
    this.signInWatch = this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        pairwise(),
      )
      .subscribe(([previous]) => {
        if (previous.urlAfterRedirects.includes(SIGN_IN) && !this.hotelService.getHotelRoomData())
          this.routingService.back();
      });
  }
}
