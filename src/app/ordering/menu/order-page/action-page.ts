import type { DialogService } from '../../../core/dialog/dialog.service';
import type { DeepLinkTarget } from '../../../core/platform/deep-link.service';
import type { NavParams } from '../../../core/routing/nav-params';
import type { Article } from '../store-info/store-info.component';

/** What the actions need of their page. */
export interface ActionPage {
  readonly dialogService: DialogService;
  readonly navParams: NavParams;
  readonly deepLinkTarget: DeepLinkTarget;
  readonly court?: unknown;
  storeId?: string | number | null;
  mode?: string | null;
  spot?: string | null;
  /** Nothing can be ordered now. */
  noService: boolean;
  groupMode: boolean;
  restaurantInfo?: Article[] | null;
  preselectCatId?: string | number | null;
  /** Leads the guest to the category that a link has named. */
  showPreselected(): void;
  getArticles(): void;
}
