import { inject } from '@angular/core';
import { MenuPreview } from '../../core/config/menu-preview';
import { TimeService } from '../../core/config/time.service';
import { MemberContext } from '../../core/context/member-context';
import { PlatformService } from '../../core/platform/platform.service';
import { Category } from '../../model/items/category';
import type { Item, ItemGroup } from '../../model/items/item';
import { isMember } from '../../model/member/member';
import {
  Restrictions,
  isBetweenStartAndEnd,
  isBlocked,
  isForChannel,
  isForMemberTier,
  isForMode,
  isForPeriodModes,
  isForUserTypes,
  isInPeriods,
  isPastPrestop,
  isPeriodOpen,
  isPublished,
  isUnavailableDate,
} from '../../model/store/availability';
import { MenuPeriodHelper } from '../../model/store/menu-period-helper';
import { OpeningHours, OpeningHoursRecord, publicHolidays } from '../../model/store/opening-hours';
import type { Period } from '../../model/store/period';
import { Menu, Store } from '../../model/store/store';
import { InventoryManager } from './inventory-manager';

type Maybe<T> = T | null | undefined;

export interface Hours extends Restrictions {
  openings?: OpeningHoursRecord;
  periods?: string[];
}

/** Who looks at the menu, and for when. */
interface Viewer {
  readonly userTypes: string[];
  getTime(): number;
}

/** The tests that one entry of a menu has to pass: guest, mode, channel, dates and hours. */
export class MenuFilters {
  private readonly inventoryManager = inject(InventoryManager);
  private readonly memberContext = inject(MemberContext);
  private readonly platformService = inject(PlatformService);
  private readonly timeService = inject(TimeService);
  private readonly preview = inject(MenuPreview);
  /** What was worked out last for a store and a time; a whole menu is tested in a row. */
  private hours?: { menu: Menu; time: number; open: Map<string | number, boolean> };
  private windows?: { store: Store; time: number; periods: Period[] };

  constructor(
    private readonly viewer: Viewer,
    private readonly device: () => string | null,
  ) {}

  passesItem(
    store: Store,
    category: Maybe<Category>,
    item: Item,
    takeaway: boolean,
    moment: number,
    mode: Maybe<string>,
  ): boolean {
    return (
      !item.suspended &&
      !this.inventoryManager.isHidden(item) &&
      this.isAvailableByUserGroup(item) &&
      this.isItemMemberTierAvailable(item, category) &&
      this.isAvailablebyModes(item, takeaway, mode) &&
      this.isWithinDates(store, item, moment) &&
      this.isAvailabeByDate(store, item.unavailableDate, moment) &&
      this.isAvailabeByBlockPeriods(store, item.blockPeriods) &&
      this.isWithinItemHours(store, item, moment) &&
      this.isAvailabeByPeriods(store, item.periods, moment) &&
      this.isAvailableByMenuPeriodMode(store, item.periods, moment, mode)
    );
  }

  passesCategory(
    store: Store,
    category: Category,
    takeaway: boolean,
    checkPublished: boolean,
    moment: number,
    mode: Maybe<string>,
  ): boolean {
    return (
      this.isAvailabeByBlockPeriods(store, category.blockPeriods) &&
      this.isAvailableByUserGroup(category) &&
      this.isItemMemberTierAvailable(null, category) &&
      !category.suspended &&
      (!checkPublished || !!category.published) &&
      this.isAvailablebyModes(category, takeaway, mode) &&
      (category.openings
        ? OpeningHours.isTimeOpen(publicHolidays(store), category.openings, moment)
        : this.isWithinDates(store, category, moment) &&
          this.isAvailabeByDate(store, category.unavailableDate, moment) &&
          this.isAvailabeByPeriods(store, category.periods, moment) &&
          this.isAvailableByMenuPeriodMode(store, category.periods, moment, mode))
    );
  }

  isItemMemberTierAvailable(item: Maybe<Item>, category: Maybe<Category>): boolean {
    const { member } = this.memberContext;
    return isForMemberTier(item, category, isMember(member) ? member : null);
  }

  isAvailableByUserGroup(entity: Restrictions): boolean {
    return isForUserTypes(entity.users, this.viewer.userTypes);
  }

  isAvailablebyModes(entity: Restrictions, takeaway: boolean, mode?: Maybe<string>): boolean {
    return isForMode(entity.modes, takeaway, mode, this.device(), this.preview.debugMode);
  }

  isAvailabeByPeriods(store: Store, codes: Maybe<string[]>, time?: Maybe<number>): boolean {
    return !codes?.length || isInPeriods(store, codes, time || this.viewer.getTime(), this.now(store));
  }

  /** Blocked days are judged by today, so the time doesn't count. */
  isAvailabeByBlockPeriods(store: Store, ids: Maybe<number[]>, _time?: Maybe<number>): boolean {
    return !ids?.length || !isBlocked(store.menu?.blockPeriods, ids, this.now(store));
  }

  isAvailableByMenuPeriodMode(
    store: Store,
    codes: Maybe<string[]>,
    time?: Maybe<number>,
    mode?: Maybe<string>,
  ): boolean {
    return (
      !codes?.length ||
      isForPeriodModes(
        store.menu?.periods,
        this.periodsInForce(store, time || this.viewer.getTime()),
        codes,
        this.preview.debugMode || mode,
      )
    );
  }

  isAvailabeByStartEnd(entity: Restrictions, time?: Maybe<number>): boolean {
    return isBetweenStartAndEnd(entity, time || this.viewer.getTime());
  }

  isAvailabeByDate(_store: Store, dates: Maybe<string>, time?: Maybe<number>): boolean {
    return !dates || !isUnavailableDate(dates, time || this.viewer.getTime());
  }

  isAvailableChannel(entity: Restrictions, channel: Maybe<string>, container?: Maybe<string>): boolean {
    return isForChannel(entity, channel, container);
  }

  isItemPublished(category: Maybe<Category>, group: Maybe<ItemGroup>, item: Item): boolean {
    return isPublished(category, group, item);
  }

  isPeriodAvailable(brandOpenings: Maybe<OpeningHoursRecord>, period: Period, time?: Maybe<number>): boolean {
    return isPeriodOpen(brandOpenings, period, time || this.viewer.getTime());
  }

  checkPrestopFromStart(time: number, period: Period): boolean {
    return isPastPrestop(time, period);
  }

  isWithinOwnHours(store: Store, entity: Hours, time: Maybe<number>): boolean {
    const moment = time || this.viewer.getTime();
    return entity.openings
      ? OpeningHours.isTimeOpen(publicHolidays(store), entity.openings, moment)
      : this.isWithinDates(store, entity, moment) && this.isAvailabeByPeriods(store, entity.periods, moment);
  }

  isOnThisChannel(entity: Restrictions): boolean {
    return (
      (!entity.channels?.length && !entity.containers?.length) ||
      isForChannel(entity, this.platformService.getChannel(), this.platformService.getContainer())
    );
  }

  /** The clock of the store, which a guest abroad doesn't share. */
  private now(store: Store): number {
    return this.timeService.convertNowDateToStoreTimeZone(store.timezone);
  }

  /** Start and end are real moments, the time in question is what the store's clock shows. */
  private isWithinDates(store: Store, entity: Restrictions, time: number): boolean {
    return (
      (!entity.start && !entity.end) ||
      this.isAvailabeByStartEnd(
        entity,
        store.timezone ? this.timeService.changeStoreLocalTimeZone(store.timezone, time) : time,
      )
    );
  }

  private isWithinItemHours(store: Store, item: Item, time: number): boolean {
    const menu = store.menu;
    const openings = item.ohId ? menu?.itemOpenings?.[item.ohId] : undefined;
    if (!menu || !item.ohId || !openings) {
      return true;
    }
    if (this.hours?.menu !== menu || this.hours.time !== time) {
      this.hours = { menu, time, open: new Map() };
    }
    let open = this.hours.open.get(item.ohId);
    if (open === undefined) {
      open = OpeningHours.isTimeOpen(publicHolidays(store), openings, time);
      this.hours.open.set(item.ohId, open);
    }
    return open;
  }

  private periodsInForce(store: Store, time: number): Period[] {
    if (this.windows?.store !== store || this.windows.time !== time) {
      this.windows = { store, time, periods: MenuPeriodHelper.getRelatedMenuPeriod(time, store) };
    }
    return this.windows.periods;
  }
}
