import { Directive, inject } from '@angular/core';
import { NavigationEnd } from '@angular/router';
import { first } from 'rxjs';
import { DirectoryContext } from '../../core/context/directory-context';
import { OrderContext } from '../../core/context/order-context';
import { DeepLinkService, type PendingAction } from '../../core/platform/deep-link.service';
import { isAux } from '../../core/routing/url-params';
import { BasePage } from '../../ui/bases/base-page';
import { DirectoryContextManager } from '../directory-context-manager';
import { DirectoryService } from '../directory.service';

/** Whoever closes the directory has thought better of a dish, but not of the discount that a link has promised. */
const isGivenUp = ({ action, params }: PendingAction) =>
  action !== 'addCrmOffer' && (action !== 'addDiscount' || !!params.itemId);

/** Base of the pages with which a visit to the directory begins. */
@Directive()
export abstract class BaseModePage extends BasePage {
  protected readonly directoryContext = inject(DirectoryContext);
  protected readonly directoryContextManager = inject(DirectoryContextManager);
  protected readonly directoryService = inject(DirectoryService);
  protected readonly orderContext = inject(OrderContext);
  private readonly deepLinkService = inject(DeepLinkService);

  /** What waits for a menu must not run on the one behind the modal: the hand-over puts it back. */
  protected holdPendingActions(isHeld = isGivenUp): void {
    const { directoryContext, deepLinkService, navParams } = this;
    // From a query it would be a text.
    const given: unknown = navParams.get('pendingAction');
    const isOnAnotherPage = navParams.get('auxDepth') > 1;
    const held = (isOnAnotherPage && directoryContext.tempPendingAction) || [];
    const { orderActions } = deepLinkService;
    directoryContext.tempPendingAction = Array.isArray(given)
      ? given
      : [...held, ...orderActions.filter(isHeld)];
    deepLinkService.orderActions = orderActions.filter((each) => !isHeld(each));
    this.router.events
      .pipe(first((event) => event instanceof NavigationEnd && !isAux(event.urlAfterRedirects)))
      .subscribe(() => deepLinkService.giveUpHeld());
  }

  /** A single store delivers only where its group or a setting says so. */
  protected storeDelivers(modes: readonly string[] | null | undefined): boolean {
    const mayDeliver = !!this.navParams.get('groupId') || this.getSetting('enableStoreLevelDelivery', false);
    return mayDeliver && !!modes?.includes('delivery');
  }
}
