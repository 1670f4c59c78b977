import { Injectable } from '@angular/core';
import type { Item } from '../../model/items/item';
import type { Member } from '../../model/member/member';
import type { SpotData } from '../../model/store/order-session';
import type { PriceRule } from '../../model/store/price-rule';
import type { Menu, Store } from '../../model/store/store';

type Maybe<T> = T | null | undefined;

export interface PriceChoice {
  priceRule: PriceRule | null;
  level: number;
}

/** Finds the price level that applies now and writes its prices into the menu. */
@Injectable({ providedIn: 'root' })
export class PriceManager {
  level = 1;
  /** Whether the last run changed the level of the menu. */
  priceLevelChange = false;
  /** The time chosen for the order; set it before each run. */
  declare directoryUnixTime?: number;
  declare debugTime?: number;
  declare debugSpotOpenTime?: number;

  getTime(): number {
    return this.debugTime || this.directoryUnixTime || Date.now();
  }

  setDebugTime(time: number | undefined): void {
    this.debugTime = time;
  }

  setDebugSpotOpenTime(time: number | undefined): void {
    this.debugSpotOpenTime = time;
  }

  updateBasePrice(
    _menu: Menu,
    _mode: string,
    _member: Maybe<Member>,
    _store: Store,
    _spot?: Maybe<SpotData>,
  ): void {
    throw new Error('not built yet');
  }

  memberTierPrice(_menu: Menu, _mode: string, _member: Maybe<Member>, _store: Store): void {
    throw new Error('not built yet');
  }

  pickPriceRule(
    _menu: Menu,
    _mode: string,
    _member: Maybe<Member>,
    _store: Store,
    _spot?: Maybe<SpotData>,
  ): PriceChoice {
    throw new Error('not built yet');
  }

  pickPriceTierRule(_menu: Menu, _mode: string, _member: Maybe<Member>, _store: Store): PriceChoice {
    throw new Error('not built yet');
  }

  pickOrderMinMax(_menu: Menu, _mode: string, _member: Maybe<Member>, _store: Store): PriceRule | null {
    throw new Error('not built yet');
  }

  /** The level that the current period grants to tables opened in an earlier one. */
  spotPeriodLevel(_store: Store, _spot: Maybe<SpotData>): number | undefined {
    throw new Error('not built yet');
  }

  calculateSpecialPrice(_item: Item): void {
    throw new Error('not built yet');
  }

  updateMinMaxPrice(_menu: Menu): void {
    throw new Error('not built yet');
  }
}
