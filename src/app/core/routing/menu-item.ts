/** An entry of a navigation list. */
export interface MenuItem {
  /** Text key. */
  title: string;
  /** A pseudo link such as "#home", a path, or a path after "modal:". */
  route?: string;
  /** Key of one of the brand's links, or a web link. */
  link?: string;
  icon?: { name?: string; [field: string]: unknown };
  /** Pieces of an address, separated by commas, that mark it as this item's page. */
  match?: string | RegExp;
  /** The same inside the host SDK container. */
  sdkMatch?: string | RegExp;
  channels?: string[];
  isHome?: boolean;
  /** "brand:…" and "crm:…" features, all of them needed. */
  features?: string[];
  crmEnabled?: boolean;
  displayUserGroups?: ('guest' | 'member')[];
  requireMode?: boolean;
  modes?: string[];
  /** Needs a signed-in member. */
  member?: boolean;
  /** The page gets a back button. */
  back?: boolean;
  children?: MenuItem[];
  state?: unknown;
  position?: string;
  type?: string;
  id?: number | string;
}
