import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { SettingManager } from '../../core/config/setting-manager';
import { OrderContext } from '../../core/context/order-context';
import { RoutingService } from '../../core/routing/routing.service';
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
});

it.each([
  [{ responsePostedOrderJson: { id: 1 } }, true, []],
  [{ storeId: 101, mode: 'takeaway' }, false, ['/order/store/101/mode/takeaway']],
  [{}, false, ['home']],
])('with %j the pending order opens: %s', (order, opens, way) => {
  startCore({ groupId: 1 });
  const routing = TestBed.inject(RoutingService);
  const went: string[] = [];
  vi.spyOn(routing, 'navigate').mockImplementation((path) => void went.push(path));
  vi.spyOn(routing, 'goHome').mockImplementation(() => void went.push('home'));
  Object.assign(TestBed.inject(OrderContext), order);
  expect(
    TestBed.inject(PendingOrderGuard).canActivate(
      {} as never,
      { url: '/order/store/101/pendingOrder' } as never,
    ),
  ).toBe(opens);
  expect(went).toEqual(way);
});
