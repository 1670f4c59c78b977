import { Injectable } from '@angular/core';

/** A tab of the app's fixed catalogue. */
export interface AppTab {
  title: string;
  route: [string, Record<string, unknown>];
  icon: string;
  match: string;
  /** Key of the brand link that an outside tab opens. */
  external?: string;
}

export type TabCatalogue = Record<string, AppTab>;

@Injectable({ providedIn: 'root' })
export class TabbarService {
  getTabs(): AppTab[] {
    throw new Error('not built yet');
  }

  getMenus(): AppTab[] {
    throw new Error('not built yet');
  }

  getTabsByArray(_catalogue: TabCatalogue): AppTab[] {
    throw new Error('not built yet');
  }

  isRoot(_url: string): boolean {
    throw new Error('not built yet');
  }

  patchTabs(_tabs: AppTab[]): AppTab[] {
    throw new Error('not built yet');
  }
}
