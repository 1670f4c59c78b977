import { Data, ImageMap, Json } from '../data';
import type { OpeningHoursRecord } from '../store/opening-hours';
import { ItemGroup } from './item';
import { toCategoryData } from './item-json';

export class Category extends Data {
  class = 'Category';
  declare id: number;
  declare name: string;
  declare desc?: string;
  declare type?: string;
  declare prefix?: string;
  groupIds: number[] = [];
  /** The first group holds the category's own items. */
  groups: ItemGroup[] = [];
  declare openings?: OpeningHoursRecord;
  declare periods?: string[];
  declare blockPeriods?: number[];
  declare modes?: string[];
  declare users?: string[];
  declare memberTier?: string[];
  /** "single": no item of the category counts as a set. */
  declare igMode?: string;
  declare cgroupId?: number;
  declare departmentId?: number;
  declare unlockBenefitMin?: number;
  declare unlockBenefitMax?: number;
  declare published?: boolean;
  declare suspended?: boolean;
  declare images?: ImageMap;
  /** Days, separated by ",". */
  unavailableDate: string | null = null;
  declare start?: number;
  declare end?: number;
  declare channels?: string[];
  declare containers?: string[];
  declare verificationGroupIds?: number[];
  /** Text that the guest must have seen before ordering. */
  declare warning?: unknown;

  override toProperty(key: string, value: unknown): unknown {
    return key === 'groups' ? Data.toDataArray(ItemGroup, value as Json[]) : value;
  }

  get displayName(): string {
    return this.prefix ? this.prefix + this.name : this.name;
  }

  static toCategoryData(category: Category | null | undefined): Json {
    return toCategoryData(category);
  }
}
