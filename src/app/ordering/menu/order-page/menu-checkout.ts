import { Directive, inject } from '@angular/core';
import type { DialogComponent } from '../../../core/dialog/dialog-controller';
import {
  DeepLinkService,
  type DeepLinkTarget,
  type PendingAction,
} from '../../../core/platform/deep-link.service';
import { HotelService } from '../../../engine/choices/hotel.service';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';
import { DeepLinkManager } from '../../../engine/flow/deep-link-manager';
import { OrderContextManager } from '../../../engine/store-entry/order-context-manager';
import type { Order } from '../../../model/order/order';
import { AgreementService } from '../../../ui/services/agreement.service';
import { NavBarService } from '../../../ui/services/nav-bar.service';
import { clearInvalidCartDialog } from './clear-invalid-cart-dialog';

type Id = string | number;
interface Answer {
  action: 'yes' | 'no';
}

const outdatedTimeDialog: DialogComponent = {
  load: () =>
    import('./outdated-selected-time-alert-dialog.component').then(
      (m) => m.OutdatedSelectedTimeAlertDialogComponent,
    ),
};

/** The ways from the menu to the cart and the checkout, and the actions that other pages left for the menu. */
@Directive()
export abstract class MenuCheckout extends BaseOrderPage {
  storeId?: Id | null;
  mode?: string | null;
  /** Nothing can be ordered now. */
  noService = false;
  /** Category to show first. */
  preselectCatId?: Id | null;
  readonly deepLinkTarget: DeepLinkTarget = 'orderPage';

  readonly navBarService = inject(NavBarService);
  readonly orderContextManager = inject(OrderContextManager);
  protected readonly hotelService = inject(HotelService);
  protected readonly deepLinkService = inject(DeepLinkService);
  protected readonly deepLinkManager = inject(DeepLinkManager);
  private readonly agreementService = inject(AgreementService);

  /** Leads the guest to the category that a link has named. */
  abstract showPreselected(): void;

  // The two buttons

  mobileCartClicked(_event?: unknown): void {
    if (this.orderFlowManager.isMenuFirstFlowAndNotConfirmed()) {
      this.orderFlowManager.smartShowModeSelector();
    } else if (!this.isOrderStopped()) {
      this.goOn(this.orderFlowManager.isSkipMobileCartPageFlow() ? 'checkout' : 'cart');
    }
  }

  checkoutClicked(_event?: unknown): void {
    if (this.orderFlowManager.isOrderContextSeatsNotConfirmed() || this.isOrderStopped()) return;
    if (this.orderManager.checkOrderMaxItem()) {
      const amount = this.orderManager.store?.menu?.maxItems;
      const message = this.t.instant('byod.components.cart.max-order-amount-reached', { amount });
      this.dialogService.showToast(message, 2000, 'top');
    } else if (!this.hotelService.hotelSessionCheck(this.orderManager.mode)) {
      this.routingService.goHome();
    } else if (this.orderContext.mode === 'preorder') {
      this.orderContextManager.savePreOrder();
      this.goOn('order-saved');
    } else if (this.orderContext.isPreKiosk()) {
      this.postPrekioskOrder();
    } else {
      this.askForAgreements();
    }
  }

  /** True when a dialog asks for another time, or for leave to drop lines. The guest then taps the button again. */
  isSelectedTimeOutdatedOrCartContainsInvalidItems(): boolean {
    if (this.directoryContext.isSelectedTimeOutdated()) {
      this.ask(outdatedTimeDialog, {}, () => this.orderFlowManager.showTimeSelection(clearInvalidCartDialog));
      return true;
    }
    const time = this.directoryContext.getUnixTime();
    const { validOrder, invalidOrderItems } = this.cartService.checkAvailabilityOrderItemOnCart(time);
    if (!invalidOrderItems.length) return false;
    this.ask(clearInvalidCartDialog, { orderItems: invalidOrderItems, trigger: 'checkout' }, () => {
      this.orderManager.clearOrderItems(true);
      this.orderManager.reconstructOrder(validOrder);
    });
    return true;
  }

  // Actions of links and other pages

  runProcessPendingActions(): void {
    const actions = this.deepLinkService.getOrderActionsByTarget(this.deepLinkTarget);
    actions.forEach((action) => this.prepareAction(action));
    this.deepLinkManager.run(actions);
  }

  /** The manager runs the actions; the page adds what only it can do. */
  private prepareAction(action: PendingAction): void {
    const then = (callback: unknown): void => {
      action.params = { ...action.params, callback };
    };
    if (action.action === 'addPreorder') then(() => this.checkOutPreorder());
    else if (action.action === 'addDiscount') then(() => this.mobileCartClicked());
    else if (action.action === 'enterCategory')
      then((id?: Id, code?: string) => this.enterCategory(id, code));
    else if (action.action === 'openCart' && !this.noService) this.openCart();
  }

  private checkOutPreorder(): void {
    if (this.getSetting('preorderDirectToCheckout', false) && !this.orderContextManager.disableCheckout())
      this.checkoutClicked();
  }

  private enterCategory(id?: Id, backendId?: string): void {
    const category = this.orderContext.menu?.categories.find(
      (each) => `${each.id}` === `${id}` || (!!backendId && backendIdOf(each) === backendId),
    );
    if (category) {
      this.preselectCatId = category.id;
      this.showPreselected();
    } else {
      const message = this.t.instant('byod.pages.order-page.category-not-available-message');
      this.dialogService.showToast(message, 3000);
    }
  }

  private openCart(): void {
    if (this.platformService.isDesktop()) this.navBarService.showCart(true);
    else this.goOn('cart');
  }

  // Steps of the checkout

  private isOrderStopped(): boolean {
    return (
      this.isSelectedTimeOutdatedOrCartContainsInvalidItems() || this.isDummyStoreSelectedOrAddressEmpty()
    );
  }

  private postPrekioskOrder(): void {
    const { order } = this.orderManager;
    if (!order) return;
    this.orderContextManager.handlePrekiosk(order, this.dialogService, (posted: Order) =>
      this.goOn('prekiosk-order-status', { order: posted, showHomeBtn: true }),
    );
  }

  private askForAgreements(): void {
    const { mode } = this.orderContext;
    const list = this.agreementService.agreementSorting('summary', 'active', mode ?? '', this.storeId);
    this.agreementService.showListofAgreements('summary', list, () => {
      if (this.isCartPaymentMethodPromptEnabled())
        this.routingService.navigateModal('order/dialog/payment-selector');
      else this.goOn('checkout');
    });
  }

  private goOn(page: string, state?: object): void {
    const path = `/order/store/${this.storeId}/${page}`;
    this.routingService.navigate(path, { queryParams: { back: true }, ...(state && { state }) });
  }

  private ask(dialog: DialogComponent, data: object, agreed: () => void): void {
    this.dialogService
      .openComponent<Answer>(dialog, data)
      .afterClosed()
      .subscribe((answer) => {
        if (answer?.action === 'yes') agreed();
      });
  }
}

function backendIdOf(record: object): unknown {
  return (record as { backendId?: unknown }).backendId;
}
