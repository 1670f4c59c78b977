import { Injectable } from '@angular/core';
import { Subscription } from 'rxjs';
import type { DeepLinkTarget } from '../../../core/platform/deep-link.service';
import type { NavParams } from '../../../core/routing/nav-params';
import type { NoServiceCode } from '../../../engine/store-entry/service-check';
import type { Period } from '../../../model/store/period';
import type { Article } from '../store-info/store-info.component';
import type { NoServiceParam } from '../store-status/no-service.component';
import type { StoreVisit } from './store-visit';

/** What links and other pages leave for the menu is addressed so. */
export const DEEP_LINK_TARGET: DeepLinkTarget = 'orderPage';

/** What only the page has, or can do with its widgets. */
export interface MenuView {
  readonly navParams: NavParams;
  readonly visit: StoreVisit;
  /** False while the page is only kept for the way back. */
  isInView(): boolean;
  /** Picks the layout that the menu and the screen ask for. */
  pickLayout(): void;
  /** The menu has come into view. */
  redrawGrid(): void;
  /** Leads the guest to the category `preselectCatId`. */
  showPreselected(): void;
}

/** All that a page knows of the store whose menu it shows. The page provides it. */
@Injectable()
export class MenuState {
  /** The page itself, from its creation on. */
  view!: MenuView;

  storeId?: string | number | null;
  courtId?: string | number | null;
  mode?: string | null;
  confirmedMode = true;
  confirmedStore = true;
  /** Opened with a group: the page also introduces the restaurant. */
  groupMode = false;
  restaurantInfo?: Article[] | null;

  /** Everything that the load under way still waits for. */
  load = new Subscription();
  loadingMenu = true;
  /** The last load brought no menu; the guest can try again. */
  loadFailed = false;

  /** Nothing can be ordered now. */
  noService = false;
  /** Other services have codes of their own. */
  noServiceCode: NoServiceCode | string = 'ok';
  noServiceParam: NoServiceParam | null = null;
  servicePeriod: Period[] = [];
  stoppedPeriod?: Period;

  /** Category to show first. */
  preselectCatId?: string | number | null;
  scrollIndex = 0;

  setNoService(code: string): void {
    this.noServiceCode = code;
    this.noService = code !== 'ok';
  }
}
