import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { enterStore } from '../../../testing/enter-store';
import { DirectoryContext } from '../../core/context/directory-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { DeepLinkService } from '../../core/platform/deep-link.service';
import { RoutingService } from '../../core/routing/routing.service';
import { CameraService } from '../../device/camera.service';
import { OrderManager } from '../../engine/order/order-manager';
import { AdService } from '../../ui/services/ad.service';
import DeliveryAddressConfirmPageComponent from '../address/delivery-address-confirm-page.component';
import AdDetailPageComponent from './ad-detail-page.component';
import PopupPageComponent from './popup-page.component';
import QrCodeScannerComponent from './qr-code-scanner.component';
import SylvoDetailsPageComponent from './sylvo-details-page.component';

beforeEach(() => void enterStore([{ price: 5 }], {}, 'takeaway', { storeId: 900 }));

async function open(page: Type<unknown>, input: object = {}) {
  vi.spyOn(TestBed.inject(RoutingService), 'getAuxInput').mockReturnValue(input);
  const answered = vi.spyOn(TestBed.inject(DialogService), 'submitAuxDialog').mockReturnValue();
  const fixture = TestBed.createComponent(page);
  await fixture.whenStable();
  const host = fixture.nativeElement as HTMLElement;
  const tap = (selector: string) => {
    host.querySelector<HTMLElement>(selector)!.click();
    fixture.detectChanges();
  };
  return { fixture, host, tap, answered };
}

describe('an ad', () => {
  it('runs no script from its text, its frame or its link', async () => {
    const url = 'javascript:alert(1)';
    const opened = vi.spyOn(window, 'open').mockReturnValue(null);
    const ad = { desc: '<p onclick="alert(1)">New</p>', links: { embed: { url }, default: { url } } };
    const { host, tap } = await open(AdDetailPageComponent, { ad });
    await vi.waitFor(() => expect(host.querySelector('.prose')!.innerHTML).toBe('<p>New</p>'));
    expect(host.querySelector('iframe')!.src).toBe('about:blank');
    tap('footer button');
    expect(opened).not.toHaveBeenCalled();
  });

  it.each([
    ['Item', 1, undefined],
    ['Category', 0, 7],
  ])('that promotes an %s starts one order for it', async (promotionType, queued, catId) => {
    const routing = TestBed.inject(RoutingService);
    const orderNow = vi.spyOn(routing, 'orderNowHandle').mockReturnValue();
    const { tap } = await open(AdDetailPageComponent, { ad: { promotionType, promotionId: 7 } });
    tap('footer button');
    tap('footer button');
    await vi.waitFor(() => expect(orderNow).toHaveBeenCalledTimes(1));
    expect([orderNow.mock.lastCall![0].storeMode, orderNow.mock.lastCall![0].catId]).toEqual([true, catId]);
    expect(TestBed.inject(DeepLinkService).orderActions).toHaveLength(queued);
  });
});

it('after a payment the first ad shows, and all count as seen', async () => {
  TestBed.inject(ActivatedRoute).snapshot.queryParams = { paidPopup: 'true' };
  const adsData = [1, 2].map((id) => ({
    id,
    frequency: 'session',
    trigger: ['paid-popup'],
    images: { default: { url: `/${id}` } },
  }));
  const { host } = await open(PopupPageComponent, { adsData });
  expect([...host.querySelectorAll('img')].map((img) => img.getAttribute('src'))).toEqual(['/1']);
  expect(TestBed.inject(AdService).filterAds(adsData as never, 'paid-popup', { checkFreq: true })).toEqual(
    [],
  );
});

it('the scanner answers once, with the first text that fits, and lets the camera go', async () => {
  const camera = TestBed.inject(CameraService);
  const scan = vi.spyOn(camera, 'startScan').mockReturnValue();
  const stop = vi.spyOn(camera, 'stopScan');
  const { fixture, answered } = await open(QrCodeScannerComponent, { submitRegex: /^https:/g });
  for (const content of ['hello', 'https://a', 'https://b']) scan.mock.lastCall![0]({ content });
  expect(answered.mock.calls.map(([answer]) => answer)).toEqual([{ result: 'https://a' }]);
  fixture.destroy();
  expect(stop).toHaveBeenCalled();
});

it('a scanner that fails says so, and can be started again', async () => {
  const scan = vi.spyOn(TestBed.inject(CameraService), 'startScan').mockReturnValue();
  const { fixture, host, tap } = await open(QrCodeScannerComponent);
  scan.mock.lastCall![2]!();
  fixture.detectChanges();
  tap('app-state button');
  expect([scan.mock.calls.length, host.querySelector('app-state')]).toEqual([2, null]);
});

it('a confirmed address leads to the delivery menu', async () => {
  const address = { id: 4, name: 'Home', full: '8 Bay Road' };
  const navigate = vi.spyOn(TestBed.inject(RoutingService), 'navigate').mockReturnValue();
  const { host, tap } = await open(DeliveryAddressConfirmPageComponent, { address });
  expect(host.textContent).toContain('8 Bay Road');
  tap('footer button');
  await vi.waitFor(() => expect(navigate.mock.lastCall?.[0]).toMatch(/mode\/delivery$/));
  expect(TestBed.inject(DirectoryContext).state?.deliveryAddress).toEqual(address);
});

it.each([
  [false, [], { join: true, noCutlery: true }],
  [false, [1], { join: false, noCutlery: false }],
  [true, [2], { join: false, noCutlery: false }],
  [true, [1, 2], { join: true, noCutlery: true }],
])('green points with cutlery %s, after taps on the boxes %o', async (cutlery, boxes, answer) => {
  TestBed.inject(OrderManager).cutlery = cutlery;
  const { tap, answered } = await open(SylvoDetailsPageComponent);
  for (const box of boxes) tap(`label:nth-of-type(${box}) input`);
  tap('footer button');
  expect(answered.mock.calls).toEqual([[answer, true]]);
});
