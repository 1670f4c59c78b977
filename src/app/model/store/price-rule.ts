import { Data, Json } from '../data';
import type { Member } from '../member/member';
import { OpeningHours } from './opening-hours';
import type { Store } from './store';

/** Decides which price level of the items applies at a time, for a member, mode or tier. */
export class PriceRule extends Data {
  class = 'PriceRule';
  declare name?: string;
  level = 1;
  declare priority?: number;
  declare openings?: OpeningHours;
  declare users?: string[];
  declare modes?: string[];
  declare tier?: string;
  declare displayPriceType?: 'strikethrough' | 'displaySpecial';
  declare displayPriceLevel?: number;
  declare displayPriceName?: string | Record<string, string>;

  override toProperty(key: string, value: unknown): unknown {
    return key === 'openings' ? Data.toData(OpeningHours, value as Json) : value;
  }

  static isActive(_rule: PriceRule, _time: number, _store: Store): boolean {
    throw new Error('not built yet');
  }

  static getUserScore(_rule: PriceRule, _member: Member | null | undefined): number {
    throw new Error('not built yet');
  }

  static getModeScore(_rule: PriceRule, _mode: string): number {
    throw new Error('not built yet');
  }

  static getMemberTierScore(_rule: PriceRule, _member: Member | null | undefined): number {
    throw new Error('not built yet');
  }

  static getMatch(
    _rule: PriceRule,
    _time: number,
    _mode: string,
    _member: Member | null | undefined,
    _store: Store,
    _withTier: boolean,
  ): number {
    throw new Error('not built yet');
  }
}
