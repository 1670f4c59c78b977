import { Injectable } from '@angular/core';

/** An entry of a navigation list. */
export interface MenuItem {
  title: string;
  route?: string;
  link?: string;
  icon?: { name?: string; [field: string]: unknown };
  match?: string | RegExp;
  sdkMatch?: string | RegExp;
  channels?: string[];
  isHome?: boolean;
  features?: string[];
  crmEnabled?: boolean;
  displayUserGroups?: ('guest' | 'member')[];
  requireMode?: boolean;
  modes?: string[];
  member?: boolean;
  back?: boolean;
  children?: MenuItem[];
  state?: unknown;
  position?: string;
  type?: string;
  id?: number | string;
}

/** The app's navigation lists, filtered and with their routes filled in. */
@Injectable({ providedIn: 'root' })
export class NavigationMenuService {
  getTabbarItems(_channel: string | undefined): MenuItem[] {
    throw new Error('not built yet');
  }

  getSideMenuItems(_channel: string | undefined): MenuItem[] {
    throw new Error('not built yet');
  }

  getSideMenuStickyItems(_channel: string | undefined): MenuItem[] {
    throw new Error('not built yet');
  }

  getNavbarMenuItems(_channel: string | undefined): MenuItem[] {
    throw new Error('not built yet');
  }

  getFooterDirectoryMenuItems(_channel: string | undefined): MenuItem[] {
    throw new Error('not built yet');
  }

  getHomeItems(_channel: string | undefined): MenuItem[] {
    return [];
  }

  shouldDisplay(_item: MenuItem, _isMember = false, _url = ''): boolean {
    throw new Error('not built yet');
  }

  matchUserGroups(_item: MenuItem, _isMember = false): boolean {
    throw new Error('not built yet');
  }

  crmAvailable(_url = ''): boolean {
    throw new Error('not built yet');
  }

  checkFeatures(_item: MenuItem): boolean {
    throw new Error('not built yet');
  }

  isRequireLogin(item: MenuItem, isMember = false): boolean {
    return !!item.member && !isMember;
  }

  getUrl(_item: MenuItem): string {
    throw new Error('not built yet');
  }

  getHomePath(_channel: string | undefined): string | null {
    throw new Error('not built yet');
  }

  hasRouteMatch(_item: MenuItem, _url = ''): boolean {
    throw new Error('not built yet');
  }

  isRoot(_url: string, _channel: string | undefined): boolean {
    throw new Error('not built yet');
  }

  isMatchChannel(_item: MenuItem, _channel: string | undefined): boolean {
    throw new Error('not built yet');
  }

  patchTabs(_items: MenuItem[]): MenuItem[] {
    throw new Error('not built yet');
  }

  patchRoute(_item: MenuItem): MenuItem {
    throw new Error('not built yet');
  }

  paramsToObject(_url: string): Record<string, string> {
    throw new Error('not built yet');
  }

  getNavParams(_url: string, _name: string): string | null {
    throw new Error('not built yet');
  }

  // Settings are of any type.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  getDeviceConfig(_key: string): any {
    throw new Error('not built yet');
  }
}
