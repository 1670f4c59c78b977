import type wx from 'weixin-js-sdk';

/** The published types lack `appId`, which the SDK takes. */
export type WechatPayment = Parameters<typeof wx.chooseWXPay>[0] & { appId: string };

/** What the app uses of the SDK's global `wx`. */
export interface WechatSdk extends Pick<typeof wx, 'ready' | 'error'> {
  config(page: Omit<Parameters<typeof wx.config>[0], 'appId'> & { appId?: string }): void;
  chooseWXPay(payment: WechatPayment): void;
  miniProgram: Pick<typeof wx.miniProgram, 'navigateTo'>;
}

export const JS_API_LIST: wx.jsApiList = [
  'getNetworkType',
  'openLocation',
  'getLocation',
  'hideOptionMenu',
  'showOptionMenu',
  'hideMenuItems',
  'showMenuItems',
  'hideAllNonBaseMenuItem',
  'showAllNonBaseMenuItem',
  'closeWindow',
  'scanQRCode',
  'chooseWXPay',
  'openProductSpecificView',
  'addCard',
  'chooseCard',
  'openCard',
];
