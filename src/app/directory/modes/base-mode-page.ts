import { Directive, inject } from '@angular/core';
import { DirectoryContext } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';
import { DeepLinkService } from '../../core/platform/deep-link.service';
import { BasePage } from '../../ui/bases/base-page';
import { DirectoryContextManager } from '../directory-context-manager';
import { DirectoryService } from '../directory.service';

/** Base of the pages with which a visit to the directory begins. */
@Directive()
export abstract class BaseModePage extends BasePage {
  protected readonly directoryContext = inject(DirectoryContext);
  protected readonly directoryContextManager = inject(DirectoryContextManager);
  protected readonly directoryService = inject(DirectoryService);
  protected readonly orderContext = inject(OrderContext);
  private readonly deepLinkService = inject(DeepLinkService);

  /** What waits for a menu must not run on the one behind the modal: the hand-over puts it back. */
  protected holdPendingActions(): void {
    const { directoryContext, deepLinkService, navParams } = this;
    // From a query it would be a text.
    const given: unknown = navParams.get('pendingAction');
    const isOnAnotherPage = navParams.get('auxDepth') > 1;
    const held = (isOnAnotherPage && directoryContext.tempPendingAction) || [];
    directoryContext.tempPendingAction = Array.isArray(given)
      ? given
      : [...held, ...deepLinkService.orderActions];
    deepLinkService.removePendingActions();
  }

  /** A single store delivers only where its group or a setting says so. */
  protected storeDelivers(modes: readonly string[] | null | undefined): boolean {
    const mayDeliver = !!this.navParams.get('groupId') || this.getSetting('enableStoreLevelDelivery', false);
    return mayDeliver && !!modes?.includes('delivery');
  }
}
