import { Injectable, NgZone, inject } from '@angular/core';
import type { BridgeRequest, MiniContainer } from './mini-container';

export type MiniCallback<T = unknown> = (answer?: T) => void;

/** In the page, so that all callers share one handler. */
const page = window as {
  my?: MiniContainer;
  kolvexMiniCallbacks?: Record<string, MiniCallback | undefined>;
  kolvexMiniappBridgeListening?: boolean;
};

const LETTERS_AND_DIGITS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';
/** Up to this, a time-out counts as none. */
const SHORTEST_TIMEOUT = 2000;

/** Turns the one-way messages between the page and the mini-program around it into requests with answers. */
@Injectable({ providedIn: 'root' })
export class BridgeService {
  lastRequest?: BridgeRequest;

  private readonly zone = inject(NgZone);

  static getMy(): MiniContainer | undefined {
    const { my } = page;
    if (!my || page.kolvexMiniappBridgeListening) return my;
    page.kolvexMiniappBridgeListening = true;
    const earlier = my.onMessage;
    my.onMessage = (message) => {
      if (message?.callbackId) BridgeService.doCallbackStatic(message.callbackId, message.response);
      else if (message?.serialId) earlier?.call(my, message);
    };
    return my;
  }

  /** Each callback runs once at most. */
  static doCallbackStatic(id: string, answer?: unknown): void {
    const callbacks = page.kolvexMiniCallbacks ?? {};
    if (!Object.hasOwn(callbacks, id)) return;
    const callback = callbacks[id];
    delete callbacks[id];
    callback?.(answer);
  }

  static getRandomString(length: number, alphabet = LETTERS_AND_DIGITS): string {
    return Array.from({ length }, () => alphabet[Math.floor(Math.random() * alphabet.length)]).join('');
  }

  /** For callers without an injector. It has no time-out. */
  static invokeMethodStatic<T>(method: string, params: unknown[], callback?: MiniCallback<T>): void {
    send(requestFor(method, params), (answer) => callback?.(answer as T));
  }

  /** The callback gets nothing without a container, or when the time is up. */
  invokeMethod<T>(method: string, params: unknown[], callback?: MiniCallback<T>, timeoutMs = 0): void {
    const request = (this.lastRequest = requestFor(method, params));
    if (timeoutMs > SHORTEST_TIMEOUT && this.isAvailable())
      setTimeout(() => this.doCallback(request.callbackId), timeoutMs);
    send(request, (answer) => this.zone.run(() => callback?.(answer as T)));
  }

  doCallback(id: string, answer?: unknown): void {
    BridgeService.doCallbackStatic(id, answer);
  }

  isAvailable(): boolean {
    return !!BridgeService.getMy()?.postMessage;
  }
}

function requestFor(method: string, params: unknown[]): BridgeRequest {
  const callbackId = `${method}_${BridgeService.getRandomString(7)}`;
  return { callbackId, api: 'alipay', method, params, url: location.href, response: null };
}

function send(request: BridgeRequest, callback: MiniCallback): void {
  const my = BridgeService.getMy();
  if (!my?.postMessage) return callback();
  page.kolvexMiniCallbacks ??= {};
  page.kolvexMiniCallbacks[request.callbackId] = callback;
  try {
    my.postMessage(request);
  } catch (error) {
    window.alert(`error:${String(error)}`);
  }
}
