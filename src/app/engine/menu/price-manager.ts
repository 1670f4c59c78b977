import { Injectable, inject } from '@angular/core';
import { MenuPreview } from '../../core/config/menu-preview';
import type { Item } from '../../model/items/item';
import type { Member } from '../../model/member/member';
import type { SpotData } from '../../model/store/order-session';
import {
  PriceChoice,
  applyPriceLevel,
  applyTierLevel,
  calculateSpecialPrice,
  membershipTier,
  pickPriceRule,
  pickPriceTierRule,
  spotPeriodLevel,
  updateMinMaxPrice,
} from '../../model/store/price-levels';
import { NO_MATCH, PriceRule } from '../../model/store/price-rule';
import type { Menu, Store } from '../../model/store/store';
import { convertNowDateToStoreTimeZone } from '../../model/time-texts';

type Maybe<T> = T | null | undefined;

/** Finds the price level that applies now and writes its prices into the menu. */
@Injectable({ providedIn: 'root' })
export class PriceManager {
  level = 1;
  /** Whether the last run changed the level of the menu. */
  priceLevelChange = false;
  /** The time chosen for the order; set it before each run. */
  declare directoryUnixTime?: number;

  private readonly preview = inject(MenuPreview);

  getTime(): number {
    return this.preview.debugTime || this.directoryUnixTime || Date.now();
  }

  updateBasePrice(...visit: Parameters<PriceManager['pickPriceRule']>): void {
    const [menu] = visit;
    const choice = this.pickPriceRule(...visit);
    this.priceLevelChange = choice.level !== menu.priceLevel;
    this.level = choice.level;
    menu.priceLevel = choice.level;
    applyPriceLevel(menu, choice);
  }

  /** Runs after `updateBasePrice`. Another tier's prices are a change too: the lines of a cart follow them. */
  memberTierPrice(menu: Menu, mode: string, member: Maybe<Member>, store: Store): void {
    const tier = membershipTier(member);
    let applied: string | undefined;
    if (tier) {
      const plainLevel = this.pickPriceRule(menu, mode, member, store).level;
      const choice = this.pickPriceTierRule(menu, mode, member, store);
      applied = applyTierLevel(menu, tier, choice, plainLevel) ? `${tier} ${choice.level}` : undefined;
    }
    this.priceLevelChange ||= applied !== menu.tierPrices;
    menu.tierPrices = applied;
  }

  pickPriceRule(
    menu: Menu,
    mode: string,
    member: Maybe<Member>,
    store: Store,
    spot?: Maybe<SpotData>,
  ): PriceChoice {
    const to = { time: this.getTime(), mode, member, store };
    return pickPriceRule(menu, to, this.spotPeriodLevel(store, spot));
  }

  pickPriceTierRule(menu: Menu, mode: string, member: Maybe<Member>, store: Store): PriceChoice {
    return pickPriceTierRule(menu, { time: this.getTime(), mode, member, store });
  }

  /** The rule that matches best, whatever its priority. */
  pickOrderMinMax(menu: Menu, mode: string, member: Maybe<Member>, store: Store): PriceRule | null {
    let best: PriceRule | null = null;
    let bestMatch = NO_MATCH;
    for (const rule of menu.priceRules ?? []) {
      const match = PriceRule.getMatch(rule, this.getTime(), mode, member, store, false);
      if (match > bestMatch) {
        [best, bestMatch] = [rule, match];
      }
    }
    return best;
  }

  /** The level that the current period grants to tables opened in an earlier one. */
  spotPeriodLevel(store: Store, spot: Maybe<SpotData>): number | undefined {
    const opened = spot?.open && convertNowDateToStoreTimeZone(store.timezone, spot.open).getTime();
    return spotPeriodLevel(store, spot, this.preview.debugSpotOpenTime || opened, this.getTime());
  }

  calculateSpecialPrice(item: Item): void {
    calculateSpecialPrice(item);
  }

  updateMinMaxPrice(menu: Menu): void {
    updateMinMaxPrice(menu);
  }
}
