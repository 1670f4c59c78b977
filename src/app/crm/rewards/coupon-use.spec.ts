import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { settle, startCore } from '../../../testing/core';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import type { NavParams } from '../../core/routing/nav-params';
import { RoutingService } from '../../core/routing/routing.service';
import { OrderManager } from '../../engine/order/order-manager';
import type { Offer } from '../../model/discounts/offer';
import type { Member } from '../../model/member/member';
import { CouponUse } from './coupon-use';
import { REWARD_BUILD } from './reward-build';

it.each([
  ['is put into the order of the member who says so', 1],
  ['stays out of the order of whoever comes after a log-out in another tab', 0, 'left'],
  ['stays out of the order of whoever comes before its code', 0, 'left late'],
  ['stays out of the order of a member who has gone elsewhere before its code has come', 0, 'moved'],
])('a coupon %s', async (_, orders, meanwhile = '') => {
  startCore({ groupId: 1, brandId: 10 });
  const members = TestBed.inject(MemberContext);
  members.setMember({ id: 7, sessionId: 'ana' } as Member);
  const order = vi.spyOn(TestBed.inject(RoutingService), 'orderNowHandle').mockReturnValue(undefined);
  const ask = vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockReturnValue(undefined);
  const couponUse = TestBed.runInInjectionContext(
    () => new CouponUse({ get: () => null } as unknown as NavParams),
  );
  couponUse.ask({ id: 1, reward: { discountId: 2, discount: {} } } as Offer);
  if (meanwhile === 'left') members.endSession();
  ask.mock.calls[0][2]?.('confirm');
  if (meanwhile === 'left late') members.setMember({ id: 8, sessionId: 'ben' } as Member);
  if (meanwhile === 'moved') vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/home/brand/10');
  await vi.dynamicImportSettled();
  await settle();
  expect(order).toHaveBeenCalledTimes(orders);
  expect(TestBed.inject(OrderManager).bundledOffer).toHaveLength(orders);
});

it.each(['current', 'classic'])(
  'a coupon for the counter is not spent on the next order, on %s pages',
  async (build) => {
    startCore({ groupId: 1, brandId: 10 }, [{ provide: REWARD_BUILD, useValue: build }]);
    TestBed.inject(MemberContext).setMember({ id: 7, sessionId: 'ana' } as Member);
    const params = { get: () => null } as unknown as NavParams;
    TestBed.runInInjectionContext(() => new CouponUse(params)).use({ id: 1, reward: {} } as Offer);
    await vi.dynamicImportSettled();
    await settle();
    expect(TestBed.inject(OrderManager).bundledOffer).toEqual([]);
  },
);
