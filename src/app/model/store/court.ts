import { Data, ImageMap, Json } from '../data';
import type { Discount } from '../discounts/discount';
import { Store } from './store';

/** A food court with several stores. */
export class Court extends Data {
  class = 'Court';
  declare id: number;
  declare name: string;
  features: string[] = [];
  declare stores?: Store[];
  declare discounts?: Discount[];
  declare allowZeroTotalType?: string[] | string;
  declare images?: ImageMap;

  override toProperty(key: string, value: unknown): unknown {
    return key === 'stores' ? Data.toDataArray(Store, value as Json[]) : value;
  }

  hasFeature(name: string): boolean {
    return Court.hasFeature(this, name);
  }

  static hasFeature(court: Court | null | undefined, name: string): boolean {
    return !!court?.features?.includes(name);
  }
}
