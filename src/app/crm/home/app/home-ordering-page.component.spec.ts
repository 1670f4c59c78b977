import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../../testing/core';
import { MemberContext } from '../../../core/context/member-context';
import { OrderManager } from '../../../engine/order/order-manager';
import HomeOrderingPageComponent from './home-ordering-page.component';

describe('the choice of mode where a login comes before ordering', () => {
  it.each([
    [false, 1],
    [true, 0],
  ])('takes the cart from a guest (who has declined the login: %s) %i times', (continueAsGuest, times) => {
    startCore({ brandId: 10, config: { data: { loginReminderBeforeOrder: true } } });
    TestBed.inject(MemberContext).continueAsGuest = continueAsGuest;
    const clear = vi.spyOn(TestBed.inject(OrderManager), 'clearOrderItems').mockReturnValue();
    TestBed.createComponent(HomeOrderingPageComponent).detectChanges();
    expect(clear).toHaveBeenCalledTimes(times);
  });
});
