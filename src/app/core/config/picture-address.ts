import { pageGlobal } from '../../model/page-global';
import { edition } from './edition';

/** A picture, perhaps with addresses for some languages such as `url_zh`, on the record itself or in `others`. */
export interface ImageRecord {
  url?: string;
  others?: Record<string, string | undefined> | null;
  [field: string]: unknown;
}

export type Images = Record<string, ImageRecord | undefined>;

/** In pixels, where nothing else is asked for. */
export const PICTURE_WIDTH = 500;

/** Without the picture of that name the logo stands in. */
export function pictureOf(
  images: Images | null | undefined,
  name: string,
  locale?: string | null,
): string | undefined {
  const image = images?.[name] ?? images?.['logo'];
  const key = `url_${locale}`;
  return (locale && ((image?.[key] as string) || image?.others?.[key])) || image?.url;
}

/** The address of a picture in one width; addresses on hosts that can't resize stay as they are. */
export function patchUrl(url: string, width: number): string {
  if (!url || !Object.values(edition.images).some((host) => url.includes(host))) return url;
  let address = url.includes('=') ? url.slice(0, url.lastIndexOf('=')) : url;
  const options: string[] = [];
  if (width > 0 && !address.includes('=w')) options.push(`w${width}`);
  if (width === 0 && !address.includes('=s')) options.push('s0');
  const { webp, network, profile } = pageGlobal();
  if (webp) options.push('rw-v1');
  if (options.length) address += `=${options.join('-')}`;
  return network === 'cn' && profile?.imgHost2
    ? profile.imgHost2 + address.slice(address.lastIndexOf('/'))
    : address;
}
