import { DestroyRef, Directive, ErrorHandler, inject, runInInjectionContext } from '@angular/core';
import { DirectoryContext } from '../../../core/context/directory-context';
import { OrderContext } from '../../../core/context/order-context';
import { DeepLinkService, type DeepLinkTarget } from '../../../core/platform/deep-link.service';
import { LazyLoadService } from '../../../core/routing/lazy-load.service';
import type { ItemSelection } from '../../../engine/flow/item-selection-flow';
import { LayoutService } from '../../../engine/menu/layout.service';
import { OrderManager } from '../../../engine/order/order-manager';
import { OrderContextManager } from '../../../engine/store-entry/order-context-manager';
import { BasePage } from '../../../ui/bases/base-page';
import { NavBarService } from '../../../ui/services/nav-bar.service';
import type { Article } from '../store-info/store-info.component';
import type { ActionPage } from './action-page';
import type { MenuActions } from './menu-actions';

interface Waiting {
  use(actions: MenuActions): void;
  /** The guest waits for it too. */
  isTap: boolean;
}

/** A page with items to order: what it shows at once, and the way to the code that comes behind the first items. */
@Directive()
export abstract class MenuPage extends BasePage implements ActionPage {
  storeId?: string | number | null;
  mode?: string | null;
  /** The table. */
  spot?: string | null;
  noService = false;
  /** Opened with a group: the page also introduces the restaurant. */
  groupMode = false;
  restaurantInfo?: Article[] | null;
  /** Category to show first. */
  preselectCatId?: string | number | null;
  readonly deepLinkTarget: DeepLinkTarget = 'orderPage';

  readonly orderManager = inject(OrderManager);
  readonly orderContext = inject(OrderContext);
  readonly orderContextManager = inject(OrderContextManager);
  readonly directoryContext = inject(DirectoryContext);
  readonly layoutService = inject(LayoutService);
  readonly navBarService = inject(NavBarService);
  protected readonly deepLinkService = inject(DeepLinkService);
  protected readonly destroyRef = inject(DestroyRef);
  private readonly lazyLoadService = inject(LazyLoadService);

  private actions?: MenuActions;
  private loadingActions?: Promise<void>;
  private waiting: Waiting[] = [];

  abstract showPreselected(): void;
  abstract getArticles(): void;

  // What the guest does. Each tap counts once, also while the code is still on its way.

  itemSelected(selection: ItemSelection): void {
    this.act((actions) => actions.itemSelected(selection));
  }

  mobileCartClicked(_event?: unknown): void {
    this.act((actions) => actions.mobileCartClicked());
  }

  checkoutClicked(_event?: unknown): void {
    this.act((actions) => actions.checkoutClicked());
  }

  openInputTableDialog(): void {
    this.act((actions) => actions.table.openInputTableDialog());
  }

  /** Runs what links and other pages have left for the menu. */
  runProcessPendingActions(): void {
    this.later((actions) => actions.runProcessPendingActions());
  }

  /** Now, or as soon as the code is there. */
  protected act(use: Waiting['use']): void {
    if (this.actions) return use(this.actions);
    this.waiting.push({ use, isTap: true });
    void this.loadActions();
  }

  /** What has time until the guest sees the menu. */
  protected later(use: Waiting['use']): void {
    if (this.actions) use(this.actions);
    else this.waiting.push({ use, isTap: false });
  }

  /** After a failure the next tap tries again. */
  protected loadActions(): Promise<void> {
    return (this.loadingActions ??= this.makeActions().catch((error: unknown) => {
      this.loadingActions = undefined;
      const hasTap = this.waiting.some(({ isTap }) => isTap);
      this.waiting = this.waiting.filter(({ isTap }) => !isTap);
      if (hasTap) this.injector.get(ErrorHandler).handleError(error);
    }));
  }

  private async makeActions(): Promise<void> {
    const [{ MenuActions }] = await Promise.all([
      import('./menu-actions'),
      // Registers the services of the feature, and gives links its dialogs.
      this.lazyLoadService.lazyLoad('byod'),
    ]);
    if (this.destroyRef.destroyed) return;
    const actions = runInInjectionContext(this.injector, () => new MenuActions(this));
    this.actions = actions;
    this.waiting.splice(0).forEach(({ use }) => use(actions));
    // The first tap on a dish shall not wait for its dialog. After a failure that tap asks again.
    import('../../dialog/dialog.module').catch(() => undefined);
  }
}
