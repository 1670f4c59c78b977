import { pageGlobal } from '../../model/page-global';
import { authenticationHost } from '../config/authentication-host';
import { edition } from '../config/edition';

const fields = 'form,config,crm,agreements,ads,campaigns,discounts,integration,featuredCategories';

export interface InitUrlOptions {
  channel: string;
  /** The installed app; "web" outside the phone shell. */
  platform: 'android' | 'ios' | 'web';
  appId?: string;
}

/** Address of the context document: for the installed app, or on the web for the serving page's brand, else the edition's. */
export function makeInitUrl({ channel, platform, appId = '' }: InitUrlOptions): string {
  const app =
    platform === 'web'
      ? `&brandId=${pageGlobal().context?.brandId ?? edition.brandId}`
      : `&${platform}AppId=${encodeURIComponent(appId)}&platform=${platform}`;
  const query = `locale=multi&v=4&channel=${encodeURIComponent(channel)}&fields=${fields}${app}`;
  return `${authenticationHost()}/api/v1/asset/init.json?${query}`;
}

/** Every request is a new one, but all share one stored answer. */
export function withTimeStamp(url: string): string {
  return `${url}&t_random=${Date.now()}`;
}

export function cacheKey(url: string): string {
  return `type=cache&url=${url.split('&t_random=')[0]}`;
}
