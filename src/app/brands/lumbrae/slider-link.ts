import type { AdRecord } from '../../ui/services/ad-rules';

export interface SliderLink {
  /** Another app of the phone, a place in this app, or a web page. */
  kind: 'phone' | 'app' | 'web';
  url: string;
}

/** Where a tap on the ad leads. The platform is the shell's: a phone's browser gets no link to an app store. */
export function sliderLink({ links }: AdRecord, platform: string, lang: string): SliderLink | null {
  const forPhone = ['ios', 'android'].includes(platform) && links?.[platform]?.url;
  if (forPhone) return { kind: 'phone', url: forPhone };
  if (links?.['app']?.url) return { kind: 'app', url: links['app'].url };
  const web: Record<string, string | undefined> = links?.['default'] ?? {};
  return web['url'] ? { kind: 'web', url: web[`url_${lang}`] || web['url'] } : null;
}
