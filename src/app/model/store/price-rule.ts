import { Data, Json } from '../data';
import type { Member } from '../member/member';
import { OpeningHours, publicHolidays } from './opening-hours';
import type { Store } from './store';

type Maybe<T> = T | null | undefined;

const MATCH = 100;
export const NO_MATCH = -10000;

/** Decides which price level of the items applies at a time, for a member, mode or tier. */
export class PriceRule extends Data {
  class = 'PriceRule';
  declare name?: string;
  /** Which of a dish's prices counts: 2 is `price2`. */
  level = 1;
  /** Of the rules that fit, a later one needs a better fit and a higher priority than the first. */
  declare priority?: number;
  /** When it holds. */
  declare openings?: OpeningHours;
  /** Only for `member` or `guest`. */
  declare users?: string[];
  /** Only in these modes. */
  declare modes?: string[];
  /** Only for members of this tier. */
  declare tier?: string;
  /** `strikethrough` shows a higher one crossed out, `displaySpecial` a lower one as the special price. */
  declare displayPriceType?: 'strikethrough' | 'displaySpecial';
  /** Another of its prices, to show beside that one. */
  declare displayPriceLevel?: number;
  /** Stands before the special price. */
  declare displayPriceName?: string | Record<string, string>;

  override toProperty(key: string, value: unknown): unknown {
    return key === 'openings' ? Data.toData(OpeningHours, value as Json) : value;
  }

  static isActive(rule: PriceRule, time: number, store: Store): boolean {
    return !rule.openings || OpeningHours.isTimeOpen(publicHolidays(store), rule.openings, time);
  }

  static getUserScore(rule: PriceRule, member: Maybe<Member>): number {
    return score(rule.users, member?.membership ? 'member' : 'guest');
  }

  static getModeScore(rule: PriceRule, mode: string): number {
    return score(rule.modes, mode);
  }

  static getMemberTierScore(rule: PriceRule, member: Maybe<Member>): number {
    const { memberTierPolicy, tier } = member?.membership ?? {};
    return score(rule.tier ? [rule.tier] : [], memberTierPolicy?.tier || tier);
  }

  static getMatch(
    rule: PriceRule,
    time: number,
    mode: string,
    member: Maybe<Member>,
    store: Store,
    withTier: boolean,
  ): number {
    if (!PriceRule.isActive(rule, time, store)) {
      return NO_MATCH;
    }
    const scores = [PriceRule.getUserScore(rule, member), PriceRule.getModeScore(rule, mode)];
    if (withTier) {
      scores.push(PriceRule.getMemberTierScore(rule, member));
    }
    return scores.includes(NO_MATCH) ? NO_MATCH : scores.reduce((sum, value) => sum + value, 0);
  }
}

/** An empty list suits everybody but counts less than being named. */
function score(list: Maybe<string[]>, value: Maybe<string>): number {
  if (!list?.length) {
    return 0;
  }
  return value && list.includes(value) ? MATCH : NO_MATCH;
}
