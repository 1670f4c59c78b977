import { Injectable } from '@angular/core';
import { agent, getUserAgentContainer } from './user-agent';

declare global {
  interface Window {
    GooglePayService?: unknown;
  }
}

/** Not declared on `Window`: the gateways' published types do that, each in its own way. */
const page = () => window as { __wxjs_environment?: string; ApplePaySession?: object };

/** Which browser or container shows the page: decides the payment methods on offer. */
@Injectable({ providedIn: 'root' })
export class BrowserService {
  static isWeChat(): boolean {
    return agent().includes('micromessenger') && page().__wxjs_environment !== 'miniprogram';
  }

  static isAlipay(): boolean {
    return agent().includes('alipayclient');
  }

  static isAliMiniApp(): boolean {
    return ['miniprogram', 'alipayconnect', 'alipayide'].some((name) => agent().includes(name));
  }

  static isGPaymini(): boolean {
    return agent().includes('gpay-microapps');
  }

  static canApplePay(): boolean {
    return 'canMakePaymentsWithActiveCard' in (page().ApplePaySession ?? {});
  }

  static canAndroidPay(): boolean {
    return !isIosDevice() && 'PaymentRequest' in window;
  }

  static isSupportNativeGooglePay(): boolean {
    return !!window.GooglePayService;
  }

  readonly android = isAndroidDevice();
  readonly ios = isIosDevice();
  readonly browser = { name: browserName() };

  isWeChat = BrowserService.isWeChat;
  isAlipay = BrowserService.isAlipay;
  isAliMiniApp = BrowserService.isAliMiniApp;
  isGPaymini = BrowserService.isGPaymini;
  canApplePay = BrowserService.canApplePay;
  canAndroidPay = BrowserService.canAndroidPay;
  isSupportNativeGooglePay = BrowserService.isSupportNativeGooglePay;
  getUserAgentContainer = getUserAgentContainer;

  isWeChatMiniProgramWebview(): boolean {
    return page().__wxjs_environment === 'miniprogram';
  }

  isPc(): boolean {
    const platform = navigator.platform;
    return (
      /^(Win|Mac)/.test(platform) || platform === 'X11' || (/^Linux/.test(platform) && !this.isAndroid())
    );
  }

  isAndroid(): boolean {
    return isAndroidDevice();
  }

  isIos(): boolean {
    return isIosDevice();
  }
}

function isAndroidDevice(): boolean {
  return /android|adr/.test(agent());
}

/** An iPad that asks for desktop pages names itself a Mac, but has touch points. */
function isIosDevice(): boolean {
  return (
    /iphone|ipad|ipod/.test(agent()) || (navigator.platform === 'MacIntel' && navigator.maxTouchPoints > 1)
  );
}

function browserName(): string {
  const known: [string, RegExp][] = [
    ['edge', /edg(e|a|ios)?\//],
    ['opera', /opr\/|opera/],
    ['samsung', /samsungbrowser/],
    ['firefox', /firefox|fxios/],
    ['chrome', /chrome|crios/],
    ['safari', /safari/],
  ];
  return known.find(([, pattern]) => pattern.test(agent()))?.[0] ?? 'unknown';
}
