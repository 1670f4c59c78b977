type Id = number | string;

/** Where the host's ordering browser is sent. */
export interface SdkUrlOptions {
  url?: string;
  brandId?: Id | null;
  storeId?: Id | null;
  mode?: string | null;
  spot?: Id | null;
  key?: Id | null;
  toBrandDirectory?: boolean;
  toHomeStore?: boolean;
  toDineinSpot?: boolean;
  appendUrl?: string;
  deeplink?: Record<string, unknown>;
}
