import { WechatHK } from '../../../device/native/payment-plugins';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { type Answer, follow, redirectHandle, showPaymeCode } from './redirect-dispatch';
import type RedirectPaymentComponent from './redirect-payment.component';

const WECHAT_PAID = '100';
const WECHAT_GIVEN_UP = ['C001', 'CA01', 'C002', 'CA02'];

export const hideOverlay: Answer = ({ dialogService }) => dialogService.superloading(false);

export const gcashHandling: Answer = (payment, order, charge) => {
  const { platformService } = payment;
  if (platformService.isNative() || platformService.isSDK())
    void payment.specicalPayService.savePendingOrder(order);
  follow(redirectHandle)(payment, order, charge);
};

/** Whatever the native side answers, the order's page shows what has become of the payment. */
export function oepayHandling(emptiesCart: boolean): Answer {
  return (payment, order, { token, paymentUrl }) => {
    const { sdkNativeOepayService: bridge } = payment;
    if (token && bridge.isAvailable())
      return bridge.requestPay({ octopustoken: String(token) }, () => payment.handToHost(order));
    if (paymentUrl) return payment.leaveApp.redirectToUrl(paymentUrl);
    if (emptiesCart) payment.emptyCart();
    return payment.handToHost(order);
  };
}

export const paymeHandling: Answer = (payment, order, charge) => {
  const { paymentUrl } = charge;
  if (!paymentUrl) return hideOverlay(payment, order, charge);
  if (payment.platformService.isDesktop())
    return showPaymeCode(payment, order, paymentUrl, { isReplaceUrl: false });
  payment.orderContext.clearResponsePostedOrderJson();
  payment.leaveApp.redirectToUrl(paymentUrl);
};

/** The address is not opened: its query is the order for WeChat's plugin in the phone app. */
export const wechatAppHandling: Answer = (payment, order, charge) => {
  if (payment.browserService.isPc()) return redirectHandle(payment, order, charge);
  payment.dialogService.superloading(false);
  const options = wechatOptions(payment, charge.paymentUrl ?? '');
  if (!options?.returnUrl || !options.dataHash || !options.merchantId) return;
  const { returnUrl } = options;

  WechatHK.makePaymentRequest({ options })
    .then((answer) => {
      const result = (typeof answer === 'string' ? JSON.parse(answer) : answer) as Record<
        string,
        string
      > | null;
      const code = String(result?.['rspCode']);
      if (result && code === WECHAT_PAID) verifyResult(payment, order, returnUrl, result);
      else if (WECHAT_GIVEN_UP.includes(code)) payment.alert('Please Try Again');
    })
    .catch(() => payment.leaveApp.refuse());
};

function verifyResult(
  payment: RedirectPaymentComponent,
  order: PlacedOrder,
  address: string,
  result: Record<string, string>,
): void {
  const { dialogService } = payment;
  dialogService.superloading(true);
  payment.dataService.postWithBody(address, {}, result).subscribe({
    next: () => {
      dialogService.superloading(false);
      if (payment.paidedCallback) payment.paidedCallback(order);
      else payment.handToHost(order);
    },
    error: ({ status, error }: { status?: number; error?: unknown }) => {
      // The request's address holds WeChat's signed answer, which must not reach the log.
      dialogService.showError({ status, error });
      // WeChat has taken the money: the order's page follows what becomes of it, and nobody pays twice.
      payment.handToHost(order);
    },
  });
}

function wechatOptions(payment: RedirectPaymentComponent, fullUrl: string) {
  let address: URL;
  try {
    address = new URL(fullUrl);
  } catch {
    return null;
  }
  const field = (name: string) => address.searchParams.get(name);
  const { context, platformService } = payment;
  return {
    merchantId: field('merchantid'),
    merchantTId: field('merchant_tid'),
    orderNum: field('ordernum'),
    amt: field('amt'),
    currency: field('currency'),
    paymethod: field('paymethod') ?? '42',
    locale: field('locale'),
    storeId: field('storeid') ?? '1',
    dataHash: field('hash'),
    isPrd: payment.isPrd(),
    domainUrl: address.origin,
    universalLink: context.domain?.[`${platformService.getNativePlatform()}UniversalLink`] ?? '',
    salt: field('salt'),
    // The plugin takes texts only, and "null" for none.
    datetime: String(field('datetime')),
    version: String(field('version')),
    notifyUrl: field('notifyurl'),
    appScheme: context.appSchemesOrigin ?? '',
    customizedData: field('customizeddata'),
    fullUrl,
    returnUrl: field('returnurl'),
  };
}
