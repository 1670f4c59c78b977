/*
 * Checks both ways to the native app: JSON text through a channel on the page, and the record
 * itself through webkit's message handlers. The channels are stubbed globals, which the services
 * look up at each call.
 */
import { TestBed } from '@angular/core/testing';
import { GooglePayService, NativeOEPayService } from './host-bridges';

describe('a bridge to the native app', () => {
  const page = window as unknown as Record<string, ((text: string) => void) | null | undefined>;
  afterEach(() => vi.unstubAllGlobals());

  it('sends Android a text, and takes one answer', () => {
    const [postMessage, answered] = [vi.fn(), vi.fn()];
    vi.stubGlobal('NativeOEPayService', { postMessage });
    TestBed.inject(NativeOEPayService).requestPay({ octopustoken: 't' }, answered);

    const message = JSON.parse(postMessage.mock.calls[0][0]);
    expect(message).toEqual({
      octopustoken: 't',
      _callback: 'NativeOEPayServicerequestPayCb',
      _method: 'requestPay',
    });
    // The first answer sets this name to null, so the optional call skips the second one.
    page[message._callback]?.('{"paid":true}');
    page[message._callback]?.('{"paid":false}');
    expect(answered.mock.calls).toEqual([[{ paid: true }]]);
  });

  it('sends iOS the record, and only through its own handler', () => {
    const [postMessage, stray] = [vi.fn(), vi.fn()];
    vi.stubGlobal('webkit', { messageHandlers: { GooglePayService: { postMessage } } });
    vi.stubGlobal('NativeOEPayService', { postMessage: stray });

    TestBed.inject(GooglePayService).completeLastTransaction({ paymentAuthorizationStatus: 'success' });
    expect(postMessage.mock.calls).toEqual([
      [{ paymentAuthorizationStatus: 'success', _method: 'completeLastTransaction' }],
    ]);

    // Here webkit has no handler of this name. The service must then send nothing, and not fall
    // back to the page's channel.
    TestBed.inject(NativeOEPayService).requestPay({ octopustoken: 't' });
    expect(TestBed.inject(NativeOEPayService).isAvailable()).toBe(false);
    expect(stray).not.toHaveBeenCalled();
  });
});
