import { Injectable } from '@angular/core';
import { pageGlobal } from '../../model/page-global';

/** A tab of the app's fixed catalogue. */
export interface AppTab {
  /** Text key. */
  title: string;
  route: [path: string, query: Record<string, unknown>];
  icon: string;
  /** Piece of an address that marks it as this tab's page. */
  match: string;
  /** Key of the brand's link that an outside tab opens. */
  external?: string;
}

export type TabCatalogue = Partial<Record<string, AppTab>>;

const SELECTED_TABS = ['home', 'membership', 'ordering', 'stores', 'reorder'];
const SELECTED_MENU = 'home inbox news ordering rewards stamps membership reorder settings'.split(' ');

function tab(title: string, page: string, icon: string, end = ''): AppTab {
  return { title: `app.tabs.${title}`, route: [`/app/${page}/brand/@brandId${end}`, {}], icon, match: page };
}

function outside(title: string, external: string, icon: string, match: string): AppTab {
  return { title: `app.tabs.${title}`, route: ['@externalLink', {}], icon, match, external };
}

const catalogue: TabCatalogue = {
  home: tab('home', 'home', 'nav-bar-home-outline'),
  membership: tab('membership', 'membership', 'nav-bar-member-outline', '/'),
  ordering: tab('ordering', 'ordering', 'nav-bar-ordering-outline'),
  rewards: tab('reward', 'rewards', 'nav-bar-reward-outline'),
  stamps: tab('stamps', 'stamps', 'side-menu-stamps-outline', '/'),
  stores: tab('stores', 'stores', 'nav-bar-store-list-outline', '/'),
  reorder: tab('order-history', 'reorder', 'nav-bar-order-history-outline'),
  inbox: tab('inbox', 'inbox', 'side-menu-inbox-outline'),
  news: tab('news', 'news', 'side-menu-news-outline'),
  settings: tab('settings', 'settings', 'side-menu-settings-outline'),
  customerSurvey: outside('customer-survey', 'surveyApp', 'side-menu-customer-survey-outline', 'inbox'),
  careers: outside('careers', 'recruitmentForm', 'side-menu-careers-outline', 'careers'),
  directory: tab('stores', 'directory', 'nav-bar-store-list-outline'),
};

/** The tabs that brand apps can choose from. */
@Injectable({ providedIn: 'root' })
export class TabbarService {
  getTabs(): AppTab[] {
    return this.getTabsByArray(catalogue);
  }

  getMenus(): AppTab[] {
    return this.patchTabs(pick(catalogue, SELECTED_MENU));
  }

  getTabsByArray(from: TabCatalogue): AppTab[] {
    return this.patchTabs(pick(from, SELECTED_TABS));
  }

  isRoot(url: string): boolean {
    return pick(catalogue, SELECTED_TABS).some(({ match }) => url.includes(match));
  }

  /** Copies with the current brand's id and links: the catalogue serves other brands too. */
  patchTabs(tabs: AppTab[]): AppTab[] {
    const { brandId, brand } = pageGlobal().context ?? {};
    const links = brand?.['links'] as Record<string, { url?: string }> | undefined;
    return tabs.map((entry) => {
      const [path, query] = entry.route;
      const link = links?.[entry.external ?? '']?.url ?? '';
      return {
        ...entry,
        route: [
          path.replace('@externalLink', () => link).replace('@brandId', String(brandId ?? '')),
          { ...query },
        ],
      };
    });
  }
}

function pick(from: TabCatalogue, names: string[]): AppTab[] {
  return names.map((name) => from[name]).filter((entry) => entry !== undefined);
}
