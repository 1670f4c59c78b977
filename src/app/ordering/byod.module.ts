import { NgModule, type Type, inject } from '@angular/core';
import { MemberContext } from '../core/context/member-context';
import { OrderContext } from '../core/context/order-context';
import { DialogService } from '../core/dialog/dialog.service';
import { LazyService } from '../core/routing/lazy.service';
import { FavoriteItemService } from '../engine/choices/favorite-item.service';
import { DeepLinkManager } from '../engine/flow/deep-link-manager';
import { MenuManager } from '../engine/menu/menu-manager';
import { OrderManager } from '../engine/order/order-manager';
import { OrderContextManager } from '../engine/store-entry/order-context-manager';
import { OrderLimits } from '../engine/store-entry/order-limits';
import { PreorderPosting } from '../engine/store-entry/preorder-posting';
import { AgreementService } from '../ui/services/agreement.service';
import { LazyDialogService } from './dialog/lazy-dialog.service';
import { ItemCardComponent } from './menu/item-card/item-card.component';
import { clearInvalidCartDialog } from '../engine/flow/clear-invalid-cart-dialog';

const itemNotAvailableDialog = {
  load: () =>
    import('./cart/item-not-available-dialog.component').then((m) => m.ItemNotAvailableDialogComponent),
};

/**
 * The services of the ordering pages. Once this is created, they can be had by name from code that can't import them. The pages need
 * only their routes, so this comes after the first of them.
 */
@NgModule({ providers: [{ provide: DialogService, useExisting: LazyDialogService }] })
export class ByodModule {
  /** Components that other features place by name. */
  static getComponent(name: string): Type<unknown> | undefined {
    return name === 'item-card' ? ItemCardComponent : undefined;
  }

  constructor() {
    const dialogService = inject(DialogService);
    const deepLinkManager = inject(DeepLinkManager);
    deepLinkManager.setDialogService(dialogService);
    deepLinkManager.setDialogComponent(itemNotAvailableDialog, clearInvalidCartDialog);
    const services = {
      OrderContextManager: withLateOperations(inject(OrderContextManager)),
      OrderContext: inject(OrderContext),
      OrderManager: inject(OrderManager),
      MemberContext: inject(MemberContext),
      AgreementService: inject(AgreementService),
      DialogService: dialogService,
      FavoriteItemService: inject(FavoriteItemService),
      MenuManager: inject(MenuManager),
      DeepLinkManager: deepLinkManager,
    };
    const registry = inject(LazyService);
    for (const [name, service] of Object.entries(services)) registry.setService(name, service);
  }
}

/** These come behind the first dish, and are public names of the manager, too. */
function withLateOperations(manager: OrderContextManager) {
  const [limits, preorders] = [inject(OrderLimits), inject(PreorderPosting)];
  return Object.assign(manager, {
    getOrderMode: () => limits.getOrderMode(),
    getMinOrderAmount: () => limits.getMinOrderAmount(),
    getMaxOrderAmount: () => limits.getMaxOrderAmount(),
    isMaxOrderAmountAllowedBreached: () => limits.isMaxOrderAmountAllowedBreached(),
    disableCheckout: () => limits.disableCheckout(),
    isPaylater: () => limits.isPaylater(),
    savePreOrder: () => preorders.savePreOrder(),
    postPreOrderSameAsPreKioskOrder: () => void preorders.postPreOrderSameAsPreKioskOrder(),
    handlePrekiosk: (...order: Parameters<PreorderPosting['handlePrekiosk']>) =>
      preorders.handlePrekiosk(...order),
  });
}
