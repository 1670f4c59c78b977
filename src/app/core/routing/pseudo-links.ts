import type { Injector } from '@angular/core';
import type { Params } from '@angular/router';
import { pageGlobal } from '../../model/page-global';
import { DirectoryContext } from '../context/directory-context';
import { isWebLink } from '../platform/outside-links';
import type { OrderHistoryRecord, OrderNowRecord } from './order-records';
import type { RoutingService } from './routing.service';
import { paramsToObject, withoutQuery } from './url-params';

/** Runs the targets of menus, pushes and app links, such as "#home" or "modal:crm/brand/5/reward". */
export class PseudoLinks {
  constructor(
    private readonly routing: RoutingService,
    private readonly injector: Injector,
    private readonly openOutside: (url: string) => void,
  ) {}

  /** A menu's target. The context address is that of the page with the menu. */
  openMenuTarget(target: string, contextUrl: string, params: Params, withoutStore: boolean): void {
    if (target.startsWith('#')) {
      const actions: Partial<Record<string, () => void>> = {
        '#login': () => this.routing.goLogin(),
        '#home': () => this.routing.goHome(contextUrl, withoutStore),
        '#crmHome': () => this.routing.goCrmHome(),
        '#stores': () => this.routing.goStores(),
        '#ordering': () => this.routing.orderNowHandle(this.menuOrder(contextUrl, params)),
        '#orderHistory': () => this.routing.orderHistoryClicked(this.menuHistory(contextUrl)),
        '#hotelRoomCheckout': () => this.routing.navigateModal('directory/hotel-room-checkout'),
      };
      actions[target]?.();
    } else {
      const mode = this.param(contextUrl, 'mode');
      // The brand's home would ask for a table in another restaurant.
      const isLeft = mode === 'byod' && /^\/?home\/brand/.test(target);
      const queryParams = {
        ...paramsToObject(target),
        ...params,
        confirmedMode: null,
        confirmedStore: null,
        ...(mode !== null && { mode: isLeft ? null : mode }),
      };
      const path = withoutQuery(target);
      if (path.startsWith('modal:')) this.routing.navigateModal(path.slice(6), {}, { queryParams });
      else this.routing.navigate(path, { queryParams });
    }
  }

  /** The target of an app link, a push or a content card. */
  openDeepLink(link: string, params: Params): void {
    const actions: Partial<Record<string, () => void>> = {
      '#referral': () => this.routing.goReferral(),
      '#home': () => this.routing.goHome(),
      '#login': () => this.routing.goLogin(),
      '#news': () => this.routing.goNews(),
      '#ordering': () => this.routing.orderNowHandle(this.linkOrder(params)),
      '#orderhistory': () =>
        this.routing.orderHistoryClicked(this.findHistory(this.routing.getCurrentRoute())),
      '#membership': () => this.routing.goMembership(),
      '#inbox': () => this.routing.goInbox(),
      '#settings': () => this.routing.goSettings(),
      '#rewards': () => this.routing.goReward(params),
    };
    if (actions[link]) {
      actions[link]();
    } else if (link.startsWith('/')) {
      this.routing.navigate(link, { queryParams: params, info: 'code' });
    } else if (isWebLink(link)) {
      const extra = params['toappparams'];
      this.openOutside(extra ? link + (link.indexOf('?') > 0 ? '&' : '?') + extra : link);
    }
  }

  /** Who isn't anywhere yet goes on from the last choice. */
  private menuOrder(url: string, params: Params): OrderNowRecord {
    const live = pageGlobal().context;
    const { lastChoice } = this.injector.get(DirectoryContext);
    const { storeId, mode } = (params['mode'] ? params : lastChoice) ?? {};
    const storeInUrl = this.param(url, 'storeId');
    // "Menu" names no store, what a home page features does. On a brand's it may be any.
    const homeOf = this.param(url, 'home') === 'store' ? params['storeId'] : null;
    const courtMode = this.first(url, 'court', 'courtId') !== null;
    const brandKnown = this.first(url, 'brand', 'brandId') !== null;
    return {
      brandId: this.first(url, 'brand', 'brandId') ?? live?.brandId,
      storeMode: !!homeOf || (!brandKnown && !courtMode) || storeInUrl !== null,
      courtMode,
      homeOf,
      storeId: storeId ?? this.first(url, 'store', 'storeId'),
      mode: mode ?? this.param(url, 'mode') ?? live?.defaultStoreMode,
    };
  }

  private menuHistory(url: string): OrderHistoryRecord {
    const live = pageGlobal().context;
    const record = this.findHistory(url);
    const reorderToggle = !!live?.brand?.['reorderToggle'];
    return { ...record, mode: record.mode ?? live?.defaultStoreMode, reorderToggle };
  }

  /** At a table, with its open bill. */
  private findHistory(url: string): OrderHistoryRecord {
    const live = pageGlobal().context;
    const { storeId, mode, spot, query } = this.injector.get(DirectoryContext).menu;
    return {
      brandId: this.param(url, 'brandId') ?? live?.brandId,
      storeId: this.param(url, 'storeId') ?? live?.storeId,
      mode: this.param(url, 'mode'),
      ...(spot && { storeId, mode, spot, key: query?.['key'] as string | null }),
    };
  }

  /** A link that names a place names all of it. Any other starts where the guest is. */
  private linkOrder(params: Params): OrderNowRecord {
    const { storeId, courtId, mode, key, spot } = params;
    const live = pageGlobal().context;
    if (storeId || courtId || params['brandId']) {
      return {
        storeMode: !!storeId,
        courtMode: !storeId && !!courtId,
        brandId: live?.brandId ?? params['brandId'],
        storeId,
        isFromLink: true,
        courtId,
        mode: mode || (spot ? 'byod' : storeId && 'pickup'),
        key,
        spot,
        sdkDeeplinkParams: params,
      };
    }
    const url = this.routing.getCurrentRoute();
    const storeMode = this.param(url, 'storeId') !== null;
    const brandInUrl = this.routing.isHome(url)
      ? this.first(url, 'brand', 'brandId')
      : this.param(url, 'brandId');
    return {
      storeMode,
      courtMode: !storeMode && this.first(url, 'court', 'courtId') !== null,
      brandId: brandInUrl ?? live?.brandId,
      storeId: this.first(url, 'store', 'storeId'),
      mode: mode || this.param(url, 'mode'),
      key,
      spot,
      sdkDeeplinkParams: params,
    };
  }

  private param(url: string, name: string): string | null {
    return this.routing.getNavParams(url, name);
  }

  /** The first of these parameters that the address has. */
  private first(url: string, ...names: string[]): string | null {
    return names.map((name) => this.param(url, name)).find((value) => value !== null) ?? null;
  }
}
