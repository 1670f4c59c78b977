import { Injectable, inject } from '@angular/core';
import { type ContentRecord, type ContextRecord, pageGlobal } from '../../model/page-global';
import { hasProgramme } from '../context/programme';
import { PlatformService } from '../platform/platform.service';
import type { MenuItem } from './menu-item';
import { type MenuListName, defaultMenus } from './menu-tables';
import { paramsToObject, segmentAfter, withoutQuery } from './url-params';

/** The app's navigation lists, filtered and with their routes filled in. */
@Injectable({ providedIn: 'root' })
export class NavigationMenuService {
  private readonly platform = inject(PlatformService);

  getTabbarItems(channel: string | undefined): MenuItem[] {
    return this.getItems('tabbar', channel);
  }

  getSideMenuItems(channel: string | undefined): MenuItem[] {
    return this.getItems('side-menu', channel);
  }

  getSideMenuStickyItems(channel: string | undefined): MenuItem[] {
    return this.getItems('side-menu-sticky', channel);
  }

  getNavbarMenuItems(channel: string | undefined): MenuItem[] {
    return this.getItems('navbar-menu', channel);
  }

  getFooterDirectoryMenuItems(channel: string | undefined): MenuItem[] {
    return this.getItems('footer-directory', channel);
  }

  getHomeItems(_channel: string | undefined): MenuItem[] {
    return [];
  }

  shouldDisplay(item: MenuItem, isMember = false, url = ''): boolean {
    return (
      this.matchUserGroups(item, isMember) &&
      this.matchMode(item, url) &&
      (!item.crmEnabled || this.crmAvailable(url)) &&
      this.checkFeatures(item) &&
      this.hasTarget(item)
    );
  }

  matchUserGroups(item: MenuItem, isMember = false): boolean {
    return !item.displayUserGroups?.length || item.displayUserGroups.includes(isMember ? 'member' : 'guest');
  }

  /** Members can sign in here, for the mode that the address names. */
  crmAvailable(url = ''): boolean {
    return hasProgramme(context(), this.getNavParams(url, 'mode'));
  }

  checkFeatures(item: MenuItem): boolean {
    const { brand, crm } = context();
    const owners: Partial<Record<string, ContentRecord>> = { brand, crm };
    return (item.features ?? []).every((condition) => {
      const [owner, feature] = condition.split(':');
      return !['brand', 'crm'].includes(owner) || !!owners[owner]?.features?.includes(feature);
    });
  }

  isRequireLogin(item: MenuItem, isMember = false): boolean {
    return !!item.member && !isMember;
  }

  getUrl(item: MenuItem): string {
    const url = item.link ? (brandLinks()[item.link]?.url ?? webLink(item.link)) : item.route;
    if (!url) console.error('URL not found');
    return url ?? '';
  }

  getHomePath(channel: string | undefined): string | null {
    const items = [...this.getSideMenuItems(channel), ...this.getTabbarItems(channel)];
    return items.find((item) => item.isHome)?.route ?? null;
  }

  /** The address is that of the item's page. */
  hasRouteMatch(item: MenuItem, url = ''): boolean {
    const inContainer = this.platform.isSDK() && !(item.match instanceof RegExp);
    const pattern = (inContainer && item.sdkMatch) || item.match;
    if (pattern instanceof RegExp) return url.search(pattern) >= 0;
    return !!pattern && pattern.split(',').some((piece) => url.includes(piece));
  }

  /** The address is reached from the tab bar. */
  isRoot(url: string, channel: string | undefined): boolean {
    return (
      !this.getNavParams(url, 'back') &&
      this.getTabbarItems(channel).some((item) => this.hasRouteMatch(item, url))
    );
  }

  isMatchChannel(item: MenuItem, channel: string | undefined): boolean {
    return !item.channels?.length || item.channels.includes(channel ?? '');
  }

  patchTabs(items: MenuItem[]): MenuItem[] {
    return items.map((item) => this.patchRoute(item));
  }

  /** A copy with the ids of the current brand, group and court: the tables serve other brands too. */
  patchRoute(item: MenuItem): MenuItem {
    const live = context();
    const route = item.route?.replace(/@(brandId|groupId|courtId)/g, (_, id: string) =>
      String(live[id] ?? ''),
    );
    return {
      ...item,
      ...(route !== undefined && { route }),
      ...(item.children && { children: this.patchTabs(item.children) }),
    };
  }

  paramsToObject(url: string): Record<string, string> {
    return paramsToObject(url);
  }

  /** As the routing service's, but blind to modals. */
  getNavParams(url: string, name: string): string | null {
    return paramsToObject(url)[name] ?? segmentAfter(withoutQuery(url), name);
  }

  // Settings are of any type.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  getDeviceConfig(key: string): any {
    return context().config?.data?.[key] ?? null;
  }

  private getItems(name: MenuListName, channel: string | undefined): MenuItem[] {
    const configured = this.getDeviceConfig('nav')?.[name] as MenuItem[] | undefined;
    const items = configured ?? defaultMenus[name].map((item) => this.withHome(item));
    return this.patchTabs(items.filter((item) => this.isMatchChannel(item, channel)));
  }

  /** The web site has the phone app's channel, too: where the brand has no app, home is the site's. */
  private withHome(item: MenuItem): MenuItem {
    const hasApp = !!pageGlobal().app?.module || this.platform.isNative() || this.platform.isSDK();
    return item.route?.startsWith('/app/home/') && !hasApp ? { ...item, route: '#home' } : item;
  }

  private matchMode(item: MenuItem, url: string): boolean {
    const mode = this.getNavParams(url, 'mode');
    return mode ? !item.modes?.length || item.modes.includes(mode) : !item.requireMode;
  }

  private hasTarget(item: MenuItem): boolean {
    if (item.route) return true;
    return item.link ? item.link in brandLinks() || !!webLink(item.link) : !!item.children?.length;
  }
}

function context(): ContextRecord {
  return pageGlobal().context ?? {};
}

function brandLinks(): Record<string, { url?: string }> {
  return (context().brand?.['links'] as Record<string, { url?: string }> | undefined) ?? {};
}

function webLink(link: string): string | undefined {
  return /^https?:\/\//.test(link) ? link : undefined;
}
