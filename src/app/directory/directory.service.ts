import { Injectable, inject } from '@angular/core';
import type { Params } from '@angular/router';
import type { AuxInput } from '../core/routing/modal-stack';
import { RoutingService } from '../core/routing/routing.service';
import { CateringService } from '../engine/choices/catering.service';
import { Store } from '../model/store/store';
import { CartQuestions } from './cart-questions';
import { DirectoryContextManager } from './directory-context-manager';
import { HandOver } from './hand-over';
import { DirectoryTimes } from './time/directory-times';

type Id = string | number;

/** What other features ask of the store directory, and the way from its pages to the menu. */
@Injectable({ providedIn: 'root' })
export class DirectoryService extends DirectoryTimes {
  private readonly directoryContextManager = inject(DirectoryContextManager);
  private readonly routingService = inject(RoutingService);
  private readonly cateringService = inject(CateringService);
  private readonly handOver = new HandOver();
  private readonly cartQuestions = new CartQuestions();

  // Choosing and confirming

  /** Makes it the store of the choice that is being edited. */
  async selectStore(store: Store, mode?: string | null): Promise<void> {
    if (mode === 'queue') return this.confirmAndNavigateToStartQueue(store.id);
    this.directoryContextManager.setSelectedStoreId(store);
    this.directoryContextManager.setSelectedTempStore(store);
    if (this.dropsHalfSetSchedule()) this.directoryContextManager.setSchedule(true);
  }

  /**
   * With `copyOrder` the cart goes along to the chosen store and mode; without, where it is for that place, too. False when the guest has
   * been asked about it, and stays.
   */
  async confirmAndNavigateToStartOrder(copyOrder = false, extraQuery?: Params | null): Promise<boolean> {
    const { storeId, mode } = this.directoryContext.tempState;
    if (!copyOrder && storeId && mode && this.cartQuestions.comesAlong())
      return this.checkAvailabilityOrderItemOnCart(storeId, mode, extraQuery);
    this.handOver.confirmAndNavigate(copyOrder, extraQuery);
    return true;
  }

  navigateToOrderPage(path: string, replaceUrl = false, extraQuery: Params = {}): void {
    this.handOver.navigateToOrderPage(path, replaceUrl, extraQuery);
  }

  confirmAndNavigateToStartQueue(storeId: Id): void {
    this.routingService.navigate(`/queue/store/${encodeURIComponent(storeId)}`, {
      queryParams: { brandId: this.context.brandId, back: true },
    });
  }

  // The cart

  /** Hands over with the cart, unless the guest would rather keep lines that the store or mode lacks. */
  async checkAvailabilityOrderItemOnCart(
    storeId: Id,
    mode: string,
    extraQuery?: Params | null,
  ): Promise<boolean> {
    const fits = await this.cartQuestions.fitCartTo(storeId, mode);
    if (fits) this.handOver.confirmAndNavigate(true, extraQuery);
    return fits;
  }

  /** True when the guest has let the whole cart go for another mode. */
  askToClearCart(): Promise<boolean> {
    return this.cartQuestions.askToClearCart();
  }

  // Catering

  confirmCateringHandle(): void {
    this.handOver.confirmCatering();
  }

  /** Whether a catering order has its day and its place. */
  hasCateringCompleted(): boolean {
    return !!this.directoryContext.state?.scheduleDate && this.cateringService.hasPlace();
  }

  // Pages of the directory

  navigateToDirectoryLandingPage(mode?: string | null, input: AuxInput = {}): void {
    const { courtId, brandId, store } = this.context;
    const path = courtId
      ? `directory/court/${courtId}`
      : brandId
        ? `directory/brand/${brandId}`
        : `popup/store/${store?.id}`;
    const action = this.directoryContext.changeLocationMode ? { action: 'changeLocAux' } : {};
    this.routingService.navigateModal(path, input, { queryParams: { mode, ...action } });
  }

  navigateToAddAddressPage(input: AuxInput = {}): void {
    this.routingService.navigateModal('directory/delivery/add-address', input);
  }

  navigateToAddressConfirmPage(input: AuxInput = {}): void {
    this.routingService.navigateModal('directory/delivery/address-confirmation', {
      ...input,
      noReplaceUrl: true,
    });
  }

  /** The routing code can't import it. */
  getStoreClass(): typeof Store {
    return Store;
  }

  /** A slot without its day stays only while the guest moves an order that can be made ahead. */
  private dropsHalfSetSchedule(): boolean {
    const { directoryContext } = this;
    const { mode, scheduleDate, scheduleTime } = directoryContext.tempState;
    if (!scheduleTime || scheduleDate) return false;
    if (!directoryContext.changeLocationMode) return true;
    return mode !== directoryContext.state?.mode && !directoryContext.canAdvanceOrder(mode).canAdvanceOrder;
  }
}
