import { inject } from '@angular/core';
import { type CanMatchFn, Router } from '@angular/router';
import { OrderContext } from '../../core/context/order-context';
import { OrderManager } from '../../engine/order/order-manager';

/**
 * An order is paid again only when its own page has handed it over. After a reload, or by an old entry of the history, the way leads
 * to that page: it knows what became of the payment.
 */
export const repaymentGuard: CanMatchFn = (_route, _segments, address) => {
  const { repayment, back: _back, cancel: _cancel, ...queryParams } = address?.queryParams ?? {};
  // Back from the bank's check, the order is still to be handed over again.
  const handedOver = [inject(OrderManager).order, inject(OrderContext).responsePostedOrderJson?.data];
  if (!repayment || handedOver.some((order) => order && String(order.id) === repayment)) return true;
  const page = ['/order/store', address?.params['storeId'], 'order', repayment];
  return inject(Router).createUrlTree(page, { queryParams });
};
