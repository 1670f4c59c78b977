import { TestBed } from '@angular/core/testing';
import { showOrder } from '../../../../testing/order-card';
import { startServices } from '../../../../testing/enter-store';
import { DialogService } from '../../../core/dialog/dialog.service';
import { payCodeVersion } from './pay-code';
import { PaymeOrderQrcodeComponent } from './payme-order-qrcode.component';
import { PendingPaymentComponent } from './pending-payment.component';
import { XenditDetailComponent } from './xendit-detail.component';

const halfPaid = { id: 7, currency: 'HKD', grandTotal: 20, chargeAmount: 15 };

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null);
});
afterEach(() => vi.useRealTimers());

it.each([
  [1, 3],
  [33, 4],
  [292, 15],
  [293, 40],
])('a pay code of %i characters has version %i', (length, version) => {
  expect(payCodeVersion('x'.repeat(length))).toBe(version);
});

describe("PayMe's code", () => {
  const show = (effectiveDuration?: number, settings = {}) =>
    showOrder(
      PaymeOrderQrcodeComponent,
      {},
      {
        settings,
        inputs: {
          qrData: 'https://pay.example/1',
          charge: { paymentInfo: { charge: { effectiveDuration } } },
        },
      },
    );

  it.each([
    ["the gateway's time", 90, { paymeQrcodeDurationTime: 5 }, 90],
    ["the brand's time", undefined, { paymeQrcodeDurationTime: 5 }, 300],
    ['ten minutes', 0, {}, 600],
  ])('expires after %s', (_case, duration, settings, seconds) => {
    const { read } = show(duration, settings);
    vi.advanceTimersByTime(seconds * 1000);
    expect(`${read('[role=timer]')} ${read('[role=alert]')}`.trim()).toBe('0m: 1s');
    vi.advanceTimersByTime(1000);
    expect(`${read('[role=alert]')}`).toContain('expired');
  });

  it('stays good where the brand gives it no time', () => {
    const { read } = show(0, { paymeQrcodeDurationTime: 0 });
    vi.advanceTimersByTime(3_600_000);
    expect(`${read('[role=timer], [role=alert]')}`).toBe('');
  });
});

it.each([
  ['a transfer', XenditDetailComponent, { postOrderJson: { data: halfPaid } }, 'p'],
  ['PayMe', PaymeOrderQrcodeComponent, { order: halfPaid }, 'h2 + p'],
])('%s asks only for what points and coupons have left to pay', (_, view, inputs, selector) => {
  startServices();
  const fixture = TestBed.createComponent<unknown>(view);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  expect((fixture.nativeElement as HTMLElement).querySelector(selector)?.textContent).toMatch(/\D15\s*$/);
});

it.each([
  ['not yet', 598, false, 0],
  ['once', 900, false, 1],
  ['never to a guest who has left', 900, true, 0],
])('the end of the time for a transfer is told %s (%i s)', (_case, seconds, leaves, times) => {
  startServices();
  const alert = vi.spyOn(TestBed.inject(DialogService), 'showAlert').mockReturnValue(undefined);
  const fixture = TestBed.createComponent(XenditDetailComponent);
  fixture.detectChanges();
  if (leaves) fixture.destroy();
  vi.advanceTimersByTime(seconds * 1000);
  expect(alert).toHaveBeenCalledTimes(times);
});

it.each([
  ['paid', ['failed', 'failed', 'paid']],
  ['declined once more', ['failed', 'paying', 'failed']],
])('an order that is paid again is followed until it is %s', (_case, statuses) => {
  const http = startServices();
  const fixture = TestBed.createComponent(PendingPaymentComponent);
  const { componentInstance, componentRef } = fixture;
  componentRef.setInput('params', {});
  componentRef.setInput('answer', { data: { id: 7, statusUrl: 'orders/7', status: 'failed' } });
  const told: unknown[] = [];
  for (const end of [componentInstance.paid, componentInstance.failed])
    end.subscribe(({ status }) => told.push(status));
  fixture.detectChanges();
  for (const status of statuses) {
    expect(told).toEqual([]);
    vi.advanceTimersByTime(10_000);
    const answer = { status, paid: status === 'paid' };
    http.expectOne(({ url }) => url.includes('/order/7.json')).flush({ data: answer });
  }
  expect(told).toEqual([statuses.at(-1)]);
});
