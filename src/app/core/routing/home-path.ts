import type { Params } from '@angular/router';
import { pageGlobal } from '../../model/page-global';
import type { NavigationMenuService } from './navigation-menu.service';
import { paramsToObject, withoutQuery } from './url-params';

interface Routing {
  getNavParams(url: string, name: string): string | null;
  getCrmHome(): string;
  getCurrentRoute(): string;
  navigate(path: string, extras: { queryParams: Params; replaceUrl: boolean }): void;
}

/** These belong to an order that is being started, never to a home page. */
const dropped = { back: null, confirmedMode: null, confirmedStore: null };

/** Finds the home page that fits an address. */
export class HomePath {
  constructor(
    private readonly routing: Routing,
    private readonly menus: NavigationMenuService,
    private readonly channel: () => string | undefined,
  ) {}

  find(url: string, withoutStore: boolean): [path: string, query: Params] {
    const live = pageGlobal().context ?? {};
    const first = (...names: string[]) =>
      names.map((name) => this.routing.getNavParams(url, name)).find((value) => value !== null) ?? null;
    const mode = first('mode');
    // A table stays behind, unless it is one of the food court whose home this is. The address of its bill names it, too.
    const isLeft = mode === 'byod' && first('courtId', 'court') === null;
    const query: Params = mode && !['web', 'catering'].includes(mode) ? { mode: isLeft ? null : mode } : {};
    let path = this.menus.getHomePath(this.channel());

    if (path === '#crmHome') {
      query['storeId'] = first('storeId', 'store');
      query['groupId'] = first('groupId', 'group');
      return [this.routing.getCrmHome(), query];
    }
    if (!path || path === '#home') {
      const store = first('storeId', 'store');
      const group = first('groupId', 'group');
      const court = first('courtId', 'court');
      const brandId = first('brandId');
      if (first('brand') && !brandId && !first('storeId')) {
        path = `home/brand/${first('brand')}`;
      } else if (brandId || withoutStore) {
        const brand = first('brandId', 'brand') ?? live.brandId;
        path = `home/brand/${brand}`;
        if (!withoutStore && mode !== 'web') query['storeId'] = store;
        query['brandId'] = brand;
      } else if (group) {
        path = `home/group/${group}`;
        query['storeId'] = store ?? live.storeId;
      } else if (court) {
        path = `home/court/${court}`;
      } else {
        // Not every start document names a store, nor does every address.
        const kind = (['store', 'court'] as const).find((each) => live[`${each}Id`]) ?? 'brand';
        path = store ? `home/store/${store}` : `home/${kind}/${live[`${kind}Id`]}`;
      }
    }
    // A kiosk belongs to its store.
    if (mode === 'prekiosk' && !/^\/?home\/store/.test(path)) delete query['mode'];
    return [withoutQuery(path), { ...paramsToObject(path), ...query, ...dropped }];
  }

  go(url: string, withoutStore: boolean, replaceUrl: boolean): void {
    const [path, query] = this.find(url, withoutStore);
    const current = this.routing.getCurrentRoute();
    const unconfirmed = (flag: string) =>
      current.includes('order/store') && current.includes(`${flag}=false`);
    if (withoutStore || unconfirmed('confirmedStore')) query['storeId'] = null;
    if (unconfirmed('confirmedMode')) query['mode'] = null;
    this.routing.navigate(path, { queryParams: query, replaceUrl });
  }
}
