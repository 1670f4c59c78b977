import { pageGlobal } from '../../model/page-global';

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

export function sdkUrl(options: SdkUrlOptions): string {
  if (options.url) return options.url;
  const { context } = pageGlobal();
  const domain = context?.domain?.name;
  if (!domain) return '';
  const base = domain.startsWith('http') ? domain : `https://${domain}`;
  const url = target(base, options, encode(options.brandId || context?.brandId));
  return url && options.appendUrl ? append(url, options.appendUrl) : url;
}

export function appendMode(url: string, options?: SdkUrlOptions): string {
  if (!url || !options) return url;
  const withMode = options.mode ? append(url, `mode=${encode(options.mode)}`) : url;
  return options.spot
    ? append(withMode, `spot=${encode(options.spot)}&key=${encode(options.key || 0)}`)
    : withMode;
}

function target(base: string, options: SdkUrlOptions, brand: string): string {
  const storeId = encode(options.storeId);
  const { mode } = options;
  const directory = `${base}/crm/brand/${brand}/directory?brandId=${brand}`;
  if (options.toBrandDirectory && brand) return appendMode(directory, options);
  if (options.toHomeStore && storeId) {
    return appendMode(`${base}/home/store/${storeId}?brandId=${brand}`, options);
  }
  if (options.toDineinSpot && storeId) {
    const table = `spot=${encode(options.spot)}&key=${encode(options.key || 0)}`;
    return `${base}/order/store/${storeId}/mode/${encode(mode || 'dinein')}?brandId=${brand}&${table}`;
  }
  if (storeId && mode) {
    const section = mode === 'pickup' ? '' : '/order';
    return appendMode(`${base}${section}/store/${storeId}/mode/${encode(mode)}?brandId=${brand}`, options);
  }
  return brand ? appendMode(directory, options) : '';
}

function append(url: string, query: string): string {
  return url + (url.indexOf('?') > 0 ? '&' : '?') + query;
}

function encode(value: Id | null | undefined): string {
  return encodeURIComponent(value ?? '');
}
