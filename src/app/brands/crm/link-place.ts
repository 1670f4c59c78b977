import { isPlainId } from '../../core/platform/outside-links';
import type { NavParams } from '../../core/routing/nav-params';

/** Where and how a link asks to order. */
export interface LinkPlace {
  brandId?: number | string;
  storeId?: number | string;
  mode?: string;
  spot?: string;
  key?: string;
}

/** Ids and the mode become parts of paths: what is not plain counts as absent. */
export function placeOfLink(params: NavParams): LinkPlace {
  const plain = (name: string) => (isPlainId(params.get(name)) ? params.get(name) : undefined);
  return {
    brandId: plain('brandId'),
    storeId: plain('storeId'),
    mode: plain('mode'),
    spot: params.get('spot'),
    key: params.get('key'),
  };
}
