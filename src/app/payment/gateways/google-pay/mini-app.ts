/// <reference types="googlepay" />
import { gateways } from '../../../core/config/gateways';
import type { Order } from '../../../model/order/order';
import { loadOutsideScript } from '../../framework/base/outside-script';

/** What the script of Google Pay's mini-app container adds to the page. */
export interface Microapps {
  requestPayment(
    request: Omit<google.payments.api.PaymentDataRequest, 'merchantInfo'>,
  ): Promise<Pick<google.payments.api.PaymentData, 'paymentMethodData'>>;
  createOrder(order: object): Promise<{ orderId: string }>;
}

/** The container serves Singapore only. */
export const MINI_APP_PLACE = { countryCode: 'SG', currencyCode: 'SGD' };

/**
 * A missing amount becomes `0.00`, and 4.5 becomes `4.50`; the currency is the container's,
 * whatever the order says.
 */
const price = (amount = 0) => ({ currency: MINI_APP_PLACE.currencyCode, value: amount.toFixed(2) });

/**
 * The global is read after the script has loaded. A failed load rejects, and `createMiniAppOrder`
 * fails with it.
 */
export async function loadMicroapps(): Promise<Microapps> {
  await loadOutsideScript(gateways.scripts.googleMiniApp);
  return (window as unknown as { microapps: Microapps }).microapps;
}

/** Enters the order into Google Pay's own list, and answers its id there. */
export async function createMiniAppOrder(
  { orderitems }: Order,
  total: number | undefined,
  transactionId?: string,
): Promise<string> {
  // Flattens lines, groups and items into one list. An item's quantity counts per line, so 2 of an
  // item in a line ordered 3 times is listed as 6, while the price stays that of the item.
  const items = orderitems.flatMap((line) =>
    line.groups
      .flatMap((group) => group.items)
      .map((item) => ({
        title: item.name,
        quantity: item.quantity * line.quantity,
        price: price(item.price),
      })),
  );
  const microapps = await loadMicroapps();
  // Without a transaction id, `payments` is left out instead of being sent empty.
  const { orderId } = await microapps.createOrder({
    title: 'Your Order',
    imageUrl: `https://${location.host}/img/logo.jpg`,
    items,
    total: price(total),
    status: { type: 'PENDING', label: 'Processing...' },
    ...(transactionId && { payments: [{ id: transactionId }] }),
  });
  return orderId;
}
