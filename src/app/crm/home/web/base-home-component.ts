import { Directive, inject } from '@angular/core';
import { DirectoryContext } from '../../../core/context/directory-context';
import { isMember } from '../../../model/member/member';
import { BaseView } from '../../../ui/bases/base-view';
import { AdService } from '../../../ui/services/ad.service';
import { HomeService } from '../home.service';

export type Id = number | string;

/** Base of the home pages and their widgets. They show before the ordering code has come, and reach it through `homeService`. */
@Directive()
export abstract class BaseHomeComponent extends BaseView {
  readonly homeService = inject(HomeService);
  readonly adService = inject(AdService);
  readonly directoryContext = inject(DirectoryContext);

  readonly dummyDefaultStoreId = this.settingManager.get('dummyDefaultStore', this.context.defaultStoreId);
  readonly dummyDefaultStoreMode = this.settingManager.get('dummyDefaultMode', this.context.defaultStoreMode);

  isLoggedIn(): boolean {
    return isMember(this.context.member);
  }

  /** Ordering then starts from the configured store and mode, not from an earlier choice. */
  resetDirectoryAndDefaultStore(): void {
    this.directoryContext.clear();
    this.context.setOnPage({
      storeId: null,
      defaultStoreId: this.dummyDefaultStoreId,
      defaultStoreMode: this.dummyDefaultStoreMode,
    });
  }
}
