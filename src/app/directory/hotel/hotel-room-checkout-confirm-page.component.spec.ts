import { TestBed } from '@angular/core/testing';
import { startServices } from '../../../testing/enter-store';
import { HotelService } from '../../engine/choices/hotel.service';
import HotelRoomCheckoutConfirmPageComponent from './hotel-room-checkout-confirm-page.component';

it('tells in the currency of the hotel what a room owes', () => {
  startServices({ currencySign: '€' });
  TestBed.inject(HotelService).setCheckoutData({ bills: [{ chargeAmount: 30, total: 30, grandTotal: 30 }] });
  const fixture = TestBed.createComponent(HotelRoomCheckoutConfirmPageComponent);
  fixture.detectChanges();
  const figures = (fixture.nativeElement as HTMLElement).querySelectorAll('.ui-money > span:last-child');
  expect([...figures].map(({ textContent }) => textContent)).toEqual(['30 €', '30 €']);
});
