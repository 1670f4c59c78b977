import type { CalculatedOrder } from '../../../model/order/order-records';
import type { Refusal } from '../../../payment/framework/base/charge-posting';

/** The envelope of a calculation, or the body of its refusal. */
export interface CalculationReply extends Refusal {
  data?: CalculatedOrder | null;
}

export interface CalculationFailure {
  /** The backend's own words, where we have no text for the case. */
  message?: string;
  textKey?: string;
  /** The amount that the text names. */
  min?: number;
  canRetry: boolean;
  /** The order is in order; only its promo code is not. */
  isPromoCodeRefused?: boolean;
  isTimeRefused?: boolean;
}

// The backend sends some codes as numbers and some as texts.
const PROMO_CODE_REFUSED = '464';
const BELOW_DELIVERY_MINIMUM = '492';
const SERVER_FAULT = '500';
const FORBIDDEN = '403';

export function isFailed(data: CalculatedOrder | null | undefined): boolean {
  return data?.status === 'failed' && !!data.exception;
}

/** Whether a newer menu may mend it, or at least its hours show what else can be had. None mends a code, a minimum or a session. */
export function isOfMenu(reply: CalculationReply): boolean {
  const { textKey, canRetry, isPromoCodeRefused, isTimeRefused } = readFailure(reply);
  const isOther = !!textKey || canRetry || isPromoCodeRefused || [401, 403].includes(reply.httpStatus ?? 0);
  return isTimeRefused || !isOther;
}

export function readFailure({
  data,
  message,
  errorCode,
  httpStatus = 200,
}: CalculationReply): CalculationFailure {
  if (!data && message) {
    const code = String(errorCode);
    const isTimeRefused = code === FORBIDDEN && message === 'INVALID_PICKUPTIME';
    return {
      message,
      ...(isTimeRefused && { textKey: 'byod.components.no-service.please-select-another-time' }),
      // A proxy's or a crashed server's answer has no code.
      canRetry: code === SERVER_FAULT || httpStatus >= 500,
      isPromoCodeRefused: code === PROMO_CODE_REFUSED,
      isTimeRefused,
    };
  }
  if (!data?.exception || !isFailed(data)) return { textKey: 'global.network-error', canRetry: true };

  const { key, code, needRetry, extras } = data.exception;
  const canRetry = !!needRetry;
  if (String(code) !== BELOW_DELIVERY_MINIMUM)
    return { message: key, canRetry, isPromoCodeRefused: String(code) === PROMO_CODE_REFUSED };
  const min = extras?.minDeliveryTotal;
  return min
    ? { textKey: 'byod.pages.checkout-page.price-no-satisfy', min, canRetry }
    : { textKey: 'byod.pages.checkout-page.price-no-satisfy-wo-amount', canRetry };
}
