import { ErrorHandler, Injectable, inject } from '@angular/core';
import type { MemberContext } from '../../core/context/member-context';
import type { OrderContext } from '../../core/context/order-context';
import type { DialogService } from '../../core/dialog/dialog.service';
import { LazyLoadService } from '../../core/routing/lazy-load.service';
import { LazyService } from '../../core/routing/lazy.service';
import { LocalStorageHelper } from '../../core/storage/local-storage-helper';
import type { DirectoryService } from '../../directory/directory.service';
import type { FavoriteItemService } from '../../engine/choices/favorite-item.service';
import type { MenuManager } from '../../engine/menu/menu-manager';
import type { OrderManager } from '../../engine/order/order-manager';
import type { OrderContextManager } from '../../engine/store-entry/order-context-manager';
import { pageGlobal } from '../../model/page-global';

/** Gives home pages the ordering and directory services once their code has arrived; they show without it. */
@Injectable({ providedIn: 'root' })
export class HomeService {
  readonly context = pageGlobal().context;

  orderContext?: OrderContext;
  orderContextManager?: OrderContextManager;
  orderManager?: OrderManager;
  favoriteItemService?: FavoriteItemService;
  memberContext?: MemberContext;
  menuManager?: MenuManager;
  dialogService?: DialogService;
  directoryService?: DirectoryService;

  private readonly errors = inject(ErrorHandler);
  private readonly loader = inject(LazyLoadService);
  private readonly roles = inject(LazyService);

  getLocale(): string | null {
    return LocalStorageHelper.getLocal<string>('locale');
  }

  setLocale(locale: string): void {
    LocalStorageHelper.setLocal('locale', locale);
  }

  lazyload(callback?: (home: HomeService) => void): void {
    this.load('byod', callback, () => {
      this.orderContext = this.roles.getService('OrderContext');
      this.orderContextManager = this.roles.getService('OrderContextManager');
      this.orderManager = this.roles.getService('OrderManager');
      this.favoriteItemService = this.roles.getService('FavoriteItemService');
      this.memberContext = this.roles.getService('MemberContext');
      this.menuManager = this.roles.getService('MenuManager');
      this.dialogService = this.roles.getService('DialogService');
    });
  }

  lazyloadCourt(callback?: (home: HomeService) => void): void {
    this.load('directory', callback, () => {
      this.directoryService = this.roles.getService('DirectoryService');
    });
  }

  /** Code that can't be loaded never calls back; the next call tries again. */
  private load(
    name: 'byod' | 'directory',
    callback: ((home: HomeService) => void) | undefined,
    take: () => void,
  ): void {
    void this.loader.lazyLoad(name).then(
      () => {
        take();
        callback?.(this);
      },
      (error: unknown) => this.errors.handleError(error),
    );
  }
}
