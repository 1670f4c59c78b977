import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { AppContext } from '../../../core/context/app-context';
import { OrderContext } from '../../../core/context/order-context';
import { CustomRouteReuseStrategy } from '../../../core/routing/custom-route-reuse-strategy';
import { OrderManager } from '../../../engine/order/order-manager';
import { Data } from '../../../model/data';
import { Order } from '../../../model/order/order';
import type { PlacedOrder } from '../../../model/order/placed-order';
import type { Store } from '../../../model/store/store';
import { PaymentManager } from '../../../payment/framework/methods/payment-manager';
import { CheckoutContext } from '../../checkout/state/checkout-context';

/** The pages and the dialog that lie between "Pay Now" and the payment. */
const PAYING = /^[^?]*(\/(checkout|secure-verify|pendingOrder)\b|dialog\/payment-selector)/;

/**
 * Lends the app's one order manager to a table's open bill for as long as the guest is paying it. What the guest had chosen and not
 * sent yet stays the saved cart, and comes back.
 */
@Injectable({ providedIn: 'root' })
export class TableBill {
  private readonly checkoutContext = inject(CheckoutContext);
  private readonly context = inject(AppContext);
  private readonly orderContext = inject(OrderContext);
  private readonly orderManager = inject(OrderManager);
  private readonly reuseRoute = inject(CustomRouteReuseStrategy);
  private isOpen = false;

  constructor() {
    const paymentManager = inject(PaymentManager);
    let wasChoosing = false;
    inject(Router).events.subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      // The way from a chosen method to the checkout leads back over the history.
      const isPassing = wasChoosing && !!paymentManager.preSelectPayment;
      wasChoosing = event.urlAfterRedirects.includes('dialog/payment-selector');
      if (!isPassing && !PAYING.test(event.urlAfterRedirects)) this.close();
    });
  }

  open(store: Store, mode: string, bill: PlacedOrder): void {
    const { checkoutContext, orderContext, orderManager } = this;
    orderManager.endStandIn();
    this.forgetMenuPage();
    // A page that was opened by its address has entered no store.
    orderContext.storeId ??= store.id;
    this.context.store ??= store;
    this.context.storeId ??= store.id;

    const standIn = Data.toData(Order, structuredClone(bill));
    orderManager.standIn(standIn);
    this.isOpen = true;
    orderManager.createOrder(store, mode);
    orderManager.reconstructOrder(structuredClone(bill));
    orderManager.order = standIn;
    checkoutContext.payments = store.brand?.payments ?? [];
  }

  /** The menu page builds itself anew from the saved cart. */
  forgetMenuPage(): void {
    const { storeId, mode, initMode } = this.orderContext;
    for (const each of [mode, initMode]) this.reuseRoute.clear(`order/store/${storeId}/mode/${each}`);
  }

  private close(): void {
    if (this.isOpen) this.orderManager.endStandIn();
    this.isOpen = false;
  }
}
