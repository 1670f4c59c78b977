/** An entry of a navigation list. */
export interface MenuItem {
  /** Text key, or a text of the brand's own. */
  title: string;
  /** `#home`, `#ordering`, `#orderHistory`, `#stores`, `#login`, `#logout`, `#crmHome`, a path, or a path after `modal:`. */
  route?: string;
  /** Key of one of the brand's links, or a web link. */
  link?: string;
  /** One of the app's icons, or with the `src` "mat" of Material's. */
  icon?: { name?: string; src?: string };
  /** Pieces of an address, separated by commas, that mark it as this item's page. */
  match?: string | RegExp;
  /** The same inside the host SDK container. */
  sdkMatch?: string | RegExp;
  /** `app` (also in a browser), `web`, `mobile`, `miniapp`: where it shows; everywhere unless given. */
  channels?: string[];
  /** Its page is the brand's home, to which other pages lead back. */
  isHome?: boolean;
  /** "brand:…" and "crm:…" features, all of them needed. */
  features?: string[];
  /** Only where members can log in. */
  crmEnabled?: boolean;
  /** Who sees it; everybody unless given. */
  displayUserGroups?: ('guest' | 'member')[];
  requireMode?: boolean;
  modes?: string[];
  /** Leads a guest to the login. */
  member?: boolean;
  /** The page gets a back button. */
  back?: boolean;
  /** They fold out below it. */
  children?: MenuItem[];
  state?: unknown;
  position?: string;
  type?: string;
  id?: number | string;
}
