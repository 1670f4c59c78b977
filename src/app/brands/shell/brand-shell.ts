import { inject } from '@angular/core';
import { ActivatedRoute, type Data, type Route, type Routes } from '@angular/router';
import type { BrandPageName, PageLoader } from './brand-pages';

/**
 * What sets a brand's app apart. Its functions may `inject`. The record is fetched before every modal of the directory and the member
 * pages, so it names pages only by `import()`.
 */
export interface BrandShell {
  home: Route['loadComponent'];
  /** Route data for a home page that several brands share. */
  homeData?: Data;
  /** Of the active tab; the primary colour unless given. */
  activeColor?: string;
  /** Pages that ask a guest to sign in, beside the membership. */
  membersOnly: BrandPageName[];
  /** Pages report their names to the statistics. */
  screens?: boolean;
  /** Pages change without sliding. */
  noTransition?: boolean;
  /** The modal that the tab "#sideMenu" opens; the directory's menu unless given. */
  menuPath?: string;
  sideMenu?: BrandSideMenu;
  /** Other builds of the common pages. */
  pages?: Partial<Record<BrandPageName, PageLoader>>;
  /** Further pages above the tab bar. */
  morePages?: Routes;
  /** Routes without the tab bar. They go before those of the modals "directory" and "crm". */
  besideRoot?: Routes;
  /** Runs each time the frame is made. */
  onStart?(): void;
  /** Sees a tab's target first; true when it has opened it. */
  openTab?(url: string): boolean;
}

export interface BrandSideMenu {
  /** "context" for that of the food court or brand, or the address of a picture. */
  logo?: string;
  /** No icons, no children, nothing at the bottom. */
  titlesOnly?: boolean;
  version?: boolean;
  /** The entry that opens in the host's browser where there is one; the directory unless given. */
  hostEntry?: 'directory' | 'ordering';
  /** Sees an entry's target before the router; true when it has opened it. */
  openEntry?(url: string): boolean;
}

export function injectBrandShell(): BrandShell {
  return inject(ActivatedRoute).snapshot.data['brandShell'];
}
