import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { SettingManager } from '../../core/config/setting-manager';
import { OrderContext } from '../../core/context/order-context';
import { RoutingService } from '../../core/routing/routing.service';
import { FollowStore } from '../../engine/store-entry/follow-store';
import { OrderTimerService } from './order-timer.service';
import { PendingOrderGuard } from './pending-order.guard';

const MINUTE = 60_000;

describe('OrderTimerService', () => {
  beforeEach(() => {
    vi.useFakeTimers({ now: 0, toFake: ['Date'] });
    startCore({ groupId: 1 });
  });
  afterEach(() => vi.useRealTimers());

  it.each<[string, object, number, boolean]>([
    ['an hour', {}, 60, false],
    ['more than an hour', {}, 61, true],
    ['more than the menu allows', { menu: { forceRefreshInterval: '5' } }, 6, true],
    ['an unreadable limit', { menu: { forceRefreshInterval: 'soon' } }, 600, false],
    ['no limit', { disableOrderTimeout: true }, 600, false],
  ])('ends an order after %s', (_case, settings, minutes, over) => {
    Object.assign(TestBed.inject(SettingManager).merged, settings);
    const timer = TestBed.inject(OrderTimerService);
    vi.setSystemTime(minutes * MINUTE);
    expect(timer.isOrderTimeout()).toBe(false);
    vi.setSystemTime(0);
    timer.startTimer();
    vi.setSystemTime(minutes * MINUTE);
    expect(timer.isOrderTimeout()).toBe(over);
    timer.startTimer();
    expect(timer.isOrderTimeout()).toBe(false);
  });

  it('begins anew with the menu of now', async () => {
    const timer = TestBed.inject(OrderTimerService);
    timer.startTimer();
    vi.setSystemTime(61 * MINUTE);
    expect(timer.isOrderTimeout()).toBe(true);
    await TestBed.inject(FollowStore).renew();
    expect(timer.isOrderTimeout()).toBe(false);
  });
});

describe('PendingOrderGuard', () => {
  const open = () =>
    TestBed.inject(PendingOrderGuard).canActivate(
      { params: { storeId: 101 }, queryParams: {} } as never,
      { url: '/order/store/101/pendingOrder' } as never,
    );

  afterEach(() => history.replaceState(null, ''));

  it.each([
    [{ responsePostedOrderJson: { id: 1 } }, true, []],
    [{ storeId: 101, mode: 'takeaway' }, false, ['/order/store/101/mode/takeaway']],
    [{}, false, ['home']],
  ])('with %j the pending order opens: %s', async (order, opens, way) => {
    startCore({ groupId: 1 });
    const routing = TestBed.inject(RoutingService);
    const went: string[] = [];
    vi.spyOn(routing, 'navigate').mockImplementation((path) => void went.push(path));
    vi.spyOn(routing, 'goHome').mockImplementation(() => void went.push('home'));
    Object.assign(TestBed.inject(OrderContext), order);
    expect(await open()).toBe(opens);
    expect(went).toEqual(way);
  });

  const unpaid = { id: 9, status: 'paying' };
  it.each<[string, object, object | null | undefined, boolean]>([
    ['the code of an order that is not paid yet', { isShowPaynowQrcode: true }, unpaid, true],
    ['its page once it is paid', { isShowPaynowQrcode: true }, { ...unpaid, paid: true }, false],
    ['its page when the line is down', { isShowPaynowQrcode: true }, null, false],
    ['what a transfer needs', { charge: { paymentInfo: { accountNumber: '8808' } } }, unpaid, true],
    ['its page where the code needs more than is kept', { isShowPaymeQrcode: true }, undefined, false],
  ])('shows %s when the tab was dropped meanwhile', async (_, code, order, opens) => {
    const { http } = startCore({ groupId: 1 });
    history.replaceState({ ...code, orderId: 9 }, '');
    const outcome = open();
    if (order !== undefined) {
      const asked = () =>
        vi.waitFor(() => http.expectOne(({ url }) => url.endsWith('/order/9.json')), { timeout: 5000 });
      if (order) (await asked()).flush({ data: order });
      else for (let tries = 0; tries < 3; tries++) (await asked()).error(new ProgressEvent('error'));
    }
    expect(String(await outcome)).toBe(opens ? 'true' : '/order/store/101/order/9');
  });
});
