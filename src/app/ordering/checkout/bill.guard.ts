import { inject } from '@angular/core';
import { type CanMatchFn, RedirectCommand, Router } from '@angular/router';
import { AppContext } from '../../core/context/app-context';
import { OrderContext } from '../../core/context/order-context';

/**
 * A table's bill is paid only when its own page has handed it over. After a reload, by an old entry of the history, and when the bank leads
 * back without a payment, the way leads to that page: others may sit at the table by now, and the menu would offer their bill.
 */
export const billGuard: CanMatchFn = (_route, _segments, address) => {
  const { overrideMode, cancel, ...query } = address?.queryParams ?? {};
  if (overrideMode !== 'true' || inject(OrderContext).isCartSetAside) return true;
  const page = `/order/brand/${inject(AppContext).brandId}/order-history`;
  const queryParams = { ...query, mode: 'byod', storeId: address?.params['storeId'], back: true };
  return new RedirectCommand(inject(Router).createUrlTree([page], { queryParams }), {
    replaceUrl: true,
    info: cancel && 'cancelled',
  });
};
