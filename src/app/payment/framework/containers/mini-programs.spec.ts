/*
 * Tests the bridge and the wallets from the outside, with a made-up container or WeChat object on
 * the page. openInContainer installs the container, records what the app posts to it and gives the
 * tests means to answer. The payment tests choose a method, let the order be posted, then play the
 * wallet's result and look at where the guest ends up. Requests are answered by their place in
 * own.requests, so their order matters.
 */
import { TestBed } from '@angular/core/testing';
import { openGatewayPage } from '../../../../testing/gateway-page';
import { BrowserService } from '../../../core/platform/browser.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { RoutingService } from '../../../core/routing/routing.service';
import type { Member } from '../../../model/member/member';
import type { PaymentStartResult } from '../base/host-contract';
import { BridgeService } from './bridge.service';
import { MiniAppService } from './mini-app.service';
import type { BridgeRequest, MiniContainer } from './mini-container';
import type { WechatPayment } from './wechat-sdk';

const DETAIL = '/order/store/1/order/7';
const posted = { id: 7, storeId: 1 };

/**
 * Installs the container before the test makes its first request, and returns the gateway page
 * together with what the container has seen.
 */
function openInContainer(app: string, globals?: object) {
  const page = openGatewayPage({ globals });
  const own = { requests: [] as BridgeRequest[], heard: [] as unknown[], alerts: 0, loading: false };
  const answer = async ({ callbackId }: BridgeRequest, response: unknown) => {
    // Looked up at each answer, because getMy puts its own handler in place of this object's first
    // one.
    my.onMessage?.({ callbackId, response });
    await page.draw();
  };
  const my: MiniContainer = {
    // The question for the system is answered within the call and not recorded, so requests[0] is
    // the first request that a test cares about. This works because the bridge registers the
    // callback before it posts.
    postMessage: (request) =>
      void (request.method === 'getSystemInfo' ? answer(request, { app }) : own.requests.push(request)),
    onMessage: (message) => own.heard.push(message),
    alert: () => own.alerts++,
    showLoading: () => (own.loading = true),
    hideLoading: () => (own.loading = false),
  };
  vi.stubGlobal('my', my);
  // The mark would outlive a test on the shared window. Left at true, getMy would not wrap this
  // new container, and answers would end in own.heard instead of their callbacks.
  vi.stubGlobal('kolvexMiniappBridgeListening', false);
  Object.assign(TestBed.inject(BrowserService), { isAliMiniApp: () => true });
  const pages: string[] = [];
  Object.assign(TestBed.inject(RoutingService), { navigate: (path: string) => pages.push(path) });
  return {
    ...page,
    my,
    own,
    pages,
    tell: answer,
    trade: (resultCode: string) => answer(own.requests[0], { resultCode }),
  };
}

describe('the bridge', () => {
  it('gives each request its own answer, once, and leaves the container its own messages', async () => {
    const { my, own, tell } = openInContainer('hk');
    vi.useFakeTimers();
    const answers: unknown[] = [];
    // The limit itself counts as no time-out: 0 and 2000 set no timer, and 2001 does.
    for (const timeout of [0, 2000, 2001])
      TestBed.inject(BridgeService).invokeMethod(
        'echo',
        [],
        (answer) => answers.push([timeout, answer]),
        timeout,
      );
    // Only the third request runs out of time here, and its callback gets undefined.
    vi.advanceTimersByTime(5000);
    // The third answer comes too late and is ignored, as is the second one to the first request.
    // The plain 0 arrives, since invokeMethod does not drop empty answers.
    for (const at of [2, 1, 0, 0]) await tell(own.requests[at], at);
    my.onMessage?.({ serialId: 5 });

    expect(answers).toEqual([
      [2001, undefined],
      [2000, 1],
      [0, 0],
    ]);
    // The answers with a callbackId must not show up here; only the message with a serialId is
    // passed on to the container's former handler.
    expect(own.heard).toEqual([{ serialId: 5 }]);
  });

  // Each row has the new member's id, the session and how often the cart is emptied. The stored
  // member is 1 with the session 'same'.
  it.each([
    [1, 'same', 0],
    [1, 'new', 0],
    [2, 'new', 1],
  ])(
    "empties the cart for the container's member %i with the %s session %i times",
    (id, sessionId, times) => {
      const { orderManager } = openInContainer('hk');
      const service = TestBed.inject(MiniAppService);
      service.configs.setLocal('member', { id: 1, sessionId: 'same' });
      const clear = vi.spyOn(orderManager, 'clearOrderItems');
      service.setMember({ id, sessionId } as unknown as Member);
      expect(clear).toHaveBeenCalledTimes(times);
      // The new session is taken over in each case, also where the cart stays.
      expect(service.configs.getSessionId()).toBe(sessionId);
    },
  );
});

describe("a mini-program's wallet", () => {
  const alipay = { gateway: 'eft-hk', method: 'alipay-hk', sub: 'mini' };
  const gcash = { gateway: 'gcash', method: 'gcash', sub: 'mini' };

  it("is offered only in that wallet's container", async () => {
    const { manager } = openInContainer('hk');
    // The container calls itself 'hk', so GCash and Chope drop out although the list names them.
    const methods = await manager.getSupportedPayments([
      gcash,
      alipay,
      { gateway: 'chope', method: 'chope' },
    ]);
    expect(methods.map(({ name }) => name)).toEqual(['alipayHK']);
  });

  // The columns are the wallet's code, the pages opened and the alerts shown. The last row stands
  // for a code that says neither paid nor failed: the guest stays, without an alert.
  it.each([
    ['9000', [DETAIL], 0],
    ['8000', [DETAIL], 0],
    ['6004', [DETAIL], 0],
    ['6001', [], 1],
    ['1234', [], 0],
  ])('with the result %s leads to %j', async (code, pages, alerts) => {
    const page = openInContainer('hk');
    await page.choose(alipay);
    await page.answer(posted, { paymentUrl: 'https://pay.example', paymentInfo: { payPackage: 'signed' } });
    // The payPackage has been copied to orderStr, which then wins over the payment address.
    expect(page.own.requests[0].params).toEqual([{ orderStr: 'signed' }]);
    await page.trade(code);
    expect([page.pages, page.own.alerts]).toEqual([pages, alerts]);
  });

  // A row without a reply means that the charge has no success address; the others give the body
  // and status of its answer.
  it.each<[string, [object, number]?]>([
    ['is missing'],
    ['fails', [{}, 500]],
    ['names no order', [{ data: { orders: [] } }, 200]],
  ])(
    'never leaves a guest whom GCash has charged at the checkout when the success address %s',
    async (_, reply) => {
      const page = openInContainer('gcash');
      const posts: PaymentStartResult[] = [];
      // The charge goes to posts instead of ok, so started.results stays empty unless the paid
      // order is handed over at the end.
      await page.choose(gcash, { payClickCallback: (result) => posts.push(result) });
      const started = page.pay();
      // Plays the host, which posts the order and returns the answer. The address is undefined in
      // the first row.
      posts[0].successCallback?.({ data: posted, charge: { successUrl: reply && '/success' } });
      await page.trade('9000');
      if (reply) await page.reply('/success', ...reply);
      expect(page.pages).toEqual([DETAIL]);
      // Neither ok nor fail was called: the way out is the order's page, and the overlay must not
      // stay over it.
      expect([started, page.seen.overlay]).toEqual([{ results: [], failures: [] }, false]);
    },
  );

  // The return_url of the last row decodes to a script address, yet the guest must land on the
  // order's page as without it.
  it.each([
    ['1234', '', []],
    ['9000', '', [DETAIL]],
    ['9000', 'return_url=javascript%3Aalert(1)', [DETAIL]],
  ])("ends Alipay's loading sign after Adyen's trade %s with '%s'", async (code, orderStr, pages) => {
    const page = openInContainer('cn');
    TestBed.inject(PlatformService).container = 'alipay-cn';
    await page.choose({ gateway: 'adyen', method: 'adyen' });
    const action = { type: 'redirect', paymentMethodType: 'alipay_wap' };
    await page.answer({ ...posted, payInfo: { payments: { action } } }, { paymentInfo: { orderStr } });
    // Checked before the trade ends, so that the false below means the sign was removed, not that
    // it was never shown.
    expect(page.own.loading).toBe(true);
    await page.trade(code);
    expect([page.own.loading, page.pages]).toEqual([false, pages]);
  });
});

describe("WeChat's browser", () => {
  async function postInWechat(inMiniProgram = false) {
    const wx = {
      chooseWXPay: vi.fn<(payment: WechatPayment) => void>(),
      miniProgram: { navigateTo: vi.fn() },
    };
    const page = openGatewayPage({ globals: { wx } });
    Object.assign(TestBed.inject(BrowserService), {
      isWeChat: () => true,
      isWeChatMiniProgramWebview: () => inMiniProgram,
    });
    await page.choose({ gateway: 'eft-hk', method: 'wechat' });
    await page.answer({ session: 's1' }, { paymentInfo: { timestamp: '17', package: 'prepay_id=1' } });
    // The sheet is undefined when chooseWXPay was not called, which the test for a mini-program
    // relies on.
    return { ...page, wx, sheet: wx.chooseWXPay.mock.calls[0]?.[0] };
  }

  const signed = { timestamp: '17', nonceStr: 'n', signature: 's' };

  // The signature may come bare or wrapped in data. With status 500 no order may be posted.
  it.each([
    [signed, 200, 1],
    [{ data: signed }, 200, 1],
    [{}, 500, 0],
  ])('after the signature %j (%i) lets %i orders be posted', async (body, status, count) => {
    // These mocks never report that WeChat is ready, so the posting must not wait for that.
    const wx = { ready: vi.fn(), error: vi.fn(), config: vi.fn() };
    const { choose, pay, reply, draw } = openGatewayPage({ globals: { wx } });
    TestBed.inject(BrowserService).isWeChat = () => true;
    await choose({ gateway: 'eft-hk', method: 'wechat' });
    const { results } = pay();
    await reply('wechatsession.json', body, status);
    await draw();
    expect(results).toHaveLength(count);
    // The text '17' must reach WeChat as the number 17. With a count of 0 the expected list is
    // empty, so config must not have been called at all.
    expect(wx.config.mock.calls).toMatchObject(Array(count).fill([{ ...signed, timestamp: 17 }]));
  });

  it('hands a paid order to the host also without a success address', async () => {
    const { sheet, draw, seen } = await postInWechat();
    expect(sheet).toMatchObject({ timestamp: 17, package: 'prepay_id=1' });
    // Plays WeChat's report that the guest has paid.
    sheet.success({});
    await draw();
    expect(seen).toMatchObject({ handed: [{ id: 7 }], overlay: false });
  });

  it('closes the order when the guest cancels', async () => {
    const { sheet, draw, reply, seen } = await postInWechat();
    sheet.cancel?.({ errMsg: 'cancelled' });
    await draw();
    // The order is closed by the session of its posted answer, s1, and by its id.
    expect(JSON.parse((await reply('close.json?session=s1', {})).body)).toEqual({ orderId: 7 });
    expect(seen).toMatchObject({ alerts: ['cancelled'], handed: [] });
  });

  it("leaves the payment to a mini-program's own page", async () => {
    const { sheet, wx } = await postInWechat(true);
    expect(sheet).toBeUndefined();
    // Fields that the charge lacks are sent empty, and the equals sign in the package is encoded
    // as %3D.
    expect(wx.miniProgram.navigateTo.mock.calls[0][0].url).toContain(
      '/pages/payment/payment?appId=&timestamp=17&nonceStr=&packageValue=prepay_id%3D1&signType=&paySign=&successUrl=&currentHref=http',
    );
  });
});
