import { NgModule, inject } from '@angular/core';
import { RouterModule } from '@angular/router';
import { MemberContext } from '../../core/context/member-context';
import { OrderContext } from '../../core/context/order-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { LazyService } from '../../core/routing/lazy.service';
import { FavoriteItemService } from '../../engine/choices/favorite-item.service';
import { DeepLinkManager } from '../../engine/flow/deep-link-manager';
import { MenuManager } from '../../engine/menu/menu-manager';
import { OrderContextManager } from '../../engine/store-entry/order-context-manager';
import { AgreementService } from '../../ui/services/agreement.service';
import { LazyDialogService } from '../dialog/lazy-dialog.service';
import { clearInvalidCartDialog } from './order-page/clear-invalid-cart-dialog';
import { byodRoutes } from './byod.routes';

const itemNotAvailableDialog = {
  load: () =>
    import('../cart/item-not-available-dialog.component').then((m) => m.ItemNotAvailableDialogComponent),
};

/** The ordering pages. Once created, their services can be had by name from code that can't import them. */
@NgModule({
  imports: [RouterModule.forChild(byodRoutes)],
  // Its pages show the dialogs of the ordering feature.
  providers: [{ provide: DialogService, useExisting: LazyDialogService }],
})
export class ByodModule {
  constructor() {
    const dialogService = inject(DialogService);
    const deepLinkManager = inject(DeepLinkManager);
    deepLinkManager.setDialogService(dialogService);
    deepLinkManager.setDialogComponent(itemNotAvailableDialog, clearInvalidCartDialog);
    const services = {
      OrderContextManager: inject(OrderContextManager),
      OrderContext: inject(OrderContext),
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
