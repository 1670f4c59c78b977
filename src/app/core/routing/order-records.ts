type Id = number | string;

/** What "order now" is asked for. Every field is optional. */
export interface OrderNowRecord {
  brandId?: Id | null;
  /** The target is one store. */
  storeMode?: boolean;
  /** The target is the food court that the app runs for. */
  courtMode?: boolean;
  miniapp?: boolean;
  storeId?: Id | null;
  mode?: string | null;
  /** The guest has just tapped that mode; others come from the address or are the brand's default. */
  isModePicked?: boolean;
  /** The guest wants another place than the one where they are. */
  isElsewhere?: boolean;
  /** The store whose home offers it: what waits at another one isn't meant. */
  homeOf?: Id | null;
  /** Table session key and table. */
  key?: Id | null;
  spot?: Id | null;
  /** Category to open on the order page. */
  catId?: Id | null;
  isStoreHome?: boolean;
  ignoreMenuFirstFlow?: boolean;
  checkMenuFirstEvenConfirmed?: boolean;
  replaceUrl?: boolean;
  autoSelectSingleStore?: boolean;
  sdkDeeplinkParams?: Record<string, unknown>;
  /** A link names the whole place: what the address of the open page says of it counts no more. */
  isFromLink?: boolean;
  /** The food court of a link. */
  courtId?: Id | null;
}

export interface OrderHistoryRecord {
  storeId?: Id | null;
  brandId?: Id | null;
  mode?: string | null;
  key?: Id | null;
  spot?: Id | null;
  reorderToggle?: boolean;
}
