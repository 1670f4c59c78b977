import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { type AlertResult, DialogService } from '../../core/dialog/dialog.service';
import { PlatformService } from '../../core/platform/platform.service';
import { RoutingService } from '../../core/routing/routing.service';
import { NotificationService } from '../native/notification.service';
import type { PushNotification } from '../native/push-notification';
import { PushRegistration } from './push-registration';

describe('PushRegistration', () => {
  let received: (message: PushNotification) => void;
  let tapped: (message: PushNotification) => void;
  let opened: string[];
  let alerts: [title: string, text: string, answer: (result: AlertResult) => void][];

  beforeEach(async () => {
    vi.useFakeTimers();
    startCore({ brandId: 10, defaultStoreId: 101 });
    [opened, alerts] = [[], []];
    vi.spyOn(TestBed.inject(PlatformService), 'isNative').mockReturnValue(true);
    vi.spyOn(TestBed.inject(RoutingService), 'navigate').mockImplementation((path) => void opened.push(path));
    vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockImplementation((title, text, answer) => {
      alerts.push([title, text, answer!]);
      return undefined;
    });
    const register = vi.spyOn(TestBed.inject(NotificationService), 'register').mockResolvedValue();
    await TestBed.inject(PushRegistration).checkPushToken(10);
    [, received, tapped] = register.mock.calls[0];
  });
  afterEach(() => vi.useRealTimers());

  it.each<[PushNotification['data'], string]>([
    [{ type: 'order', action: '{"orderId":7}' }, '/order/store/101/order/7'],
    [{ type: 'order', action: { orderId: 'A-7', storeId: 12 } }, '/order/store/12/order/A-7'],
    [{ type: 'order', action: { orderId: 7, storeId: '../12' } }, '/order/store/101/order/7'],
    [{ type: 'order', action: 'news' }, 'app/reorder/brand/10'],
    [{ type: 'order', action: { orderId: '7/../8' } }, 'app/reorder/brand/10'],
    [{ type: 'offer', id: 5 }, 'app/inbox/brand/10/offer/5'],
    [{ type: 'offer', id: '5?x' }, 'app/inbox/brand/10'],
    [undefined, 'app/inbox/brand/10'],
  ])('opens what a tapped message is about: %j', (data, page) => {
    tapped({ data });
    vi.advanceTimersByTime(1500);
    expect(opened).toEqual([page]);
  });

  it('shows a message while the app is open, one at a time, and opens it on demand', () => {
    received({ title: 'Ready', body: 'Ready', data: { type: 'offer', id: 5 } });
    received({ title: 'Second' });
    expect(alerts.map(([title, text]) => [title, text])).toEqual([['Ready', '']]);
    alerts[0][2]('bg');
    received({ subtitle: 'Third', body: 'Text' });
    alerts[1][2]('confirm');
    expect(opened).toEqual(['app/inbox/brand/10']);
  });
});
