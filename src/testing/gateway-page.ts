/*
 * Opens a payment page and plays the surroundings of a gateway: the device, the dialogs, the
 * outside scripts and the backend. Methods of the real services are overwritten with fixed
 * answers, and what the gateway does is collected in `seen`. A script added to the head is
 * answered at once with `load` or `error`, depending on `globals`. After a step the test calls
 * `draw()`, which `answer()` and `reply()` already do, and then checks the page or `seen`.
 */
import { TestBed } from '@angular/core/testing';
import { DialogService } from '../app/core/dialog/dialog.service';
import { BrowserService } from '../app/core/platform/browser.service';
import { PlatformService } from '../app/core/platform/platform.service';
import type { CheckoutPageHandleParams, PostedCharge } from '../app/model/order/payment';
import type { PlacedOrder } from '../app/model/order/placed-order';
import { removeOutsideScript } from '../app/payment/framework/base/outside-script';
import { settle } from './core';
import { type PaymentPlan, openPaymentPage } from './payment-page';

/**
 * Without a `device` the page runs in a desktop-like browser that is neither iOS nor Android.
 */
export interface GatewayPlan extends PaymentPlan {
  device?: 'ios' | 'android';
  /** The device's app hosts the page. */
  inShell?: boolean;
  /**
   * Makes `isMobile()` false, whatever the device.
   */
  wide?: boolean;
  /** What the gateways' scripts add to the page; without it they fail to load. */
  globals?: object;
}

/** A page that hosts a gateway's component, with its scripts played and its dialogs noted. */
export function openGatewayPage({
  device,
  inShell = false,
  wide = false,
  globals,
  ...plan
}: GatewayPlan = {}) {
  // Comes first, since the services changed below must be the ones this page uses.
  const page = openPaymentPage(plan);
  // Filled as the test goes on; `overlay` holds just the last state, the lists keep everything in
  // order.
  const seen = {
    alerts: [] as string[],
    overlay: false,
    scripts: [] as string[],
    handed: [] as PlacedOrder[],
  };
  Object.assign(TestBed.inject(DialogService), {
    superloading: (on: boolean) => (seen.overlay = on),
    showAlert: (_: string, message: string) => seen.alerts.push(message),
  });
  Object.assign(TestBed.inject(PlatformService), {
    isSDK: () => inShell,
    // In a browser the answer is `web` even on a phone: `ios` without the shell gives `web` here,
    // though `isIos()` is true.
    getNativePlatform: () => (inShell ? device : 'web'),
    isMobile: () => !wide,
  });
  Object.assign(TestBed.inject(BrowserService), {
    isIos: () => device === 'ios',
    isAndroid: () => device === 'android',
    // Apple Pay is offered on iOS in the browser but not in the shell; Android's way to pay,
    // below, is offered in both.
    canApplePay: () => device === 'ios' && !inShell,
    canAndroidPay: () => device === 'android',
  });
  page.orderContext
    .listen('checkoutPageHandleParams')
    .subscribe((result?: CheckoutPageHandleParams | null) => result?.order && seen.handed.push(result.order));

  // The observer is called after the code that added the script has run, so handlers attached in
  // the same go are there when the event is sent.
  const scripts = new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
      if (!(node instanceof HTMLScriptElement)) continue;
      seen.scripts.push(node.getAttribute('src')!);
      // The globals must exist before `load` is sent, because its handlers may use them at once.
      for (const [name, value] of Object.entries(globals ?? {})) vi.stubGlobal(name, value);
      node.dispatchEvent(new Event(globals ? 'load' : 'error'));
    }
  });
  // Watches direct children of the head; a script added elsewhere gets no event from here.
  scripts.observe(document.head, { childList: true });
  // Runs after a failed test too. The scripts are removed by address, so that the next test adds
  // and loads them anew.
  onTestFinished(() => {
    scripts.disconnect();
    seen.scripts.forEach(removeOutsideScript);
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });

  // Under faked timers `settle()` would never end, so the clock is advanced by 0 ms instead. The
  // mark makes sure a view with `OnPush` is checked as well.
  const draw = async () => {
    await (vi.isFakeTimers() ? vi.advanceTimersByTimeAsync(0) : settle());
    page.fixture.changeDetectorRef.markForCheck();
    page.fixture.detectChanges();
  };
  return {
    ...page,
    seen,
    draw,
    /** The backend's answer to a post that is not paid yet. */
    async answer(order: object, charge: PostedCharge = {}) {
      // The order has the id 7 unless the test gives another.
      page.orderContext.setResponsePostedOrderJson({ data: { id: 7, ...order }, charge });
      await draw();
    },
    // Answers the one open request whose address contains this text and fails if there are none or
    // several. The request is returned so that the test can check what was sent.
    async reply(address: string, body: object | null, status = 200) {
      const request = page.http.expectOne(({ urlWithParams }) => urlWithParams.includes(address));
      request.flush(body, { status, statusText: String(status) });
      await draw();
      return request.request;
    },
  };
}
