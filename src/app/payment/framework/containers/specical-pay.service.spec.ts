/*
 * Follows a remembered order from saving to opening, with a stubbed router and test HTTP. The ages
 * are chosen close to the limits of 20 and 60 minutes, and the current brand is 10.
 */
import { TestBed } from '@angular/core/testing';
import { settle, startCore } from '../../../../testing/core';
import { RoutingService } from '../../../core/routing/routing.service';
import { SpecicalPayService } from './specical-pay.service';

describe('an order that was left for another app', () => {
  function start() {
    const navigate = vi.fn();
    const { http } = startCore({ groupId: 1, brandId: 10 }, [
      { provide: RoutingService, useValue: { navigate } },
    ]);
    // Storage is read before a request goes out, so this settles first. It then answers whatever
    // is open and returns how many requests there were.
    const answer = async (data: object) => {
      await settle();
      const requests = http.match(() => true);
      for (const request of requests) request.flush({ data });
      return requests.length;
    };
    return { service: TestBed.inject(SpecicalPayService), navigate, answer };
  }
  const order = (minutesAgo = 1, brandId = 10) => ({
    id: 7,
    storeId: 5,
    brandId,
    create: Date.now() - minutesAgo * 60_000,
  });

  // The outcome tells whether the order was opened, how many requests were made and whether the
  // record is still stored.
  it.each([
    ['opens once it is paid', order(19), true, { shown: true, asked: 1, kept: false }],
    ['is forgotten when it is unpaid', order(), false, { shown: false, asked: 1, kept: false }],
    ['is forgotten unasked after 20 minutes', order(21), true, { shown: false, asked: 0, kept: false }],
    ['waits for its own brand', order(1, 20), true, { shown: false, asked: 0, kept: true }],
    [
      'is not remembered when it was paid before',
      { ...order(), paid: true },
      true,
      { shown: false, asked: 0, kept: false },
    ],
  ])('%s', async (_, left, paid, outcome) => {
    const { service, navigate, answer } = start();
    await service.savePendingOrder(left);
    // Both must run together: showPendingOrder waits for the very answer that the second call
    // gives.
    const [shown, asked] = await Promise.all([service.showPendingOrder(), answer({ ...left, paid })]);

    expect({ shown, asked, kept: !!(await service.getPendingOrder()) }).toEqual(outcome);
    const opened = [
      '/order/store/5/order/7',
      { queryParams: { back: false, clearOrder: true }, replaceUrl: false },
    ];
    expect(navigate.mock.calls).toEqual(outcome.shown ? [opened] : []);
  });

  it('stays remembered for its verification until it is opened', async () => {
    const { service, navigate, answer } = start();
    // The paid state is only in the answer, because an order that is already paid would not be
    // saved.
    const paid = { ...order(59), paid: true };
    await service.saveVerifyOrder({ ...order(59), verifyUrl: '/api/v1/pay/verify.json' });

    expect((await Promise.all([service.canShowVerifyOrder(), answer([paid])]))[0]).toMatchObject(paid);
    expect(navigate).not.toHaveBeenCalled();
    // With the known order no further request is needed; opening it also removes the record.
    await service.canShowVerifyOrder(true, paid);
    expect(navigate).toHaveBeenCalledWith(
      '/order/store/5/order/7',
      expect.objectContaining({ replaceUrl: true }),
    );
    expect(await service.getVerifyOrder()).toBeNull();
  });
});
