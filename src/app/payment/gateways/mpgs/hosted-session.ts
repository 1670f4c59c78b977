import { edition } from '../../../core/config/edition';
import type { PaymentConfig, PostedCharge } from '../../../model/order/payment';
import { reloadOutsideScript, removeOutsideScript } from '../../framework/base/outside-script';
import type { PaymentSession } from './payment-session';

export interface MpgsConfig extends PaymentConfig {
  merchantId?: string;
  /** Takes the amounts above `3DSTrigger`. */
  merchantId2?: string;
  '3DSTrigger'?: number | string | null;
  APIHost?: string;
  version?: string | number;
  appleMerchantId?: string;
}

const page = window as unknown as { PaymentSession?: PaymentSession };

function scriptOf({ APIHost, version }: MpgsConfig, merchant = ''): string {
  return `${APIHost || edition.payment.hosts.mastercard}/form/version/${version || 48}/merchant/${merchant}/session.js`;
}

/** Each call runs the script anew: its object belongs to one merchant and one set of fields. */
export async function loadPaymentSession(config: MpgsConfig, amount: number): Promise<PaymentSession> {
  const { merchantId, merchantId2, gateway, method } = config;
  const isAbove = amount > parseFloat(String(config['3DSTrigger']));
  const [merchant, other] = isAbove ? [merchantId2, merchantId] : [merchantId, merchantId2];
  page.PaymentSession = undefined;
  removeOutsideScript(scriptOf(config, other));
  await reloadOutsideScript(scriptOf(config, merchant), { id: `${gateway}${method}` });
  if (!page.PaymentSession) throw new Error('The payment service has not started');
  return page.PaymentSession;
}

interface SecureInfo {
  secure?: { '3DSecure'?: { authenticationRedirect?: { simple?: { htmlBodyContent?: unknown } } } };
}

/** The HTML of the bank's 3-D Secure page. */
export function challengeOf(charge: PostedCharge | null | undefined): unknown {
  const { secure } = (charge?.paymentInfo ?? {}) as SecureInfo;
  return secure?.['3DSecure']?.authenticationRedirect?.simple?.htmlBodyContent;
}
