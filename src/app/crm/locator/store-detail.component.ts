import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TimeService } from '../../core/config/time.service';
import { halfDayIn } from '../../model/time-texts';
import { BaseClassicPage } from '../../ui/bases/base-classic-page';
import { screenParts } from '../../ui/widgets/screen-parts';
import { BackButtonComponent } from '../shell/back-button.component';
import { ALL, type LocatorStore, getTodayOpeningHour, hasMode, storeModes } from './locator-facts';
import { CrmOrdering } from '../shell/crm-ordering';
import { OrderOrLogin } from './order-or-login';

/** One store of the locator, and the ways to order there. */
@Component({
  selector: 'app-store-detail',
  imports: [BackButtonComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-body px-edge' },
  templateUrl: './store-detail.component.html',
})
export class StoreDetailComponent extends BaseClassicPage {
  readonly store = input.required<LocatorStore>();
  readonly isOpened = input(false);
  readonly selectedMode = input(ALL);
  readonly viewOnly = input(false);
  readonly guestCanPlace = input(false);
  readonly backBtnClicked = output();

  protected readonly modes = computed(() => storeModes.filter((mode) => hasMode(this.store(), mode)));
  protected readonly openingHour = computed(() => {
    const store = this.store();
    const now = this.timeService.convertNowDateToStoreTimeZone(store.timezone);
    return getTodayOpeningHour(store, now, (time) => halfDayIn(this.context.userLang, time, this.t));
  });

  private readonly orderOrLogin = inject(OrderOrLogin);
  private readonly ordering = inject(CrmOrdering);
  private readonly timeService = inject(TimeService);

  protected isModeSuspended(mode: string): boolean {
    return ['app', mode].every((name) => this.store().suspended?.includes(name));
  }

  protected orderClicked(mode?: string): void {
    if (mode) this.orderOrLogin.order(mode, this.guestCanPlace());
    else this.orderNow();
  }

  /** Asks nobody to sign in, but looks at the clock again: the page may have been open for long. */
  private orderNow(): void {
    const store = this.store();
    const modes = store.modes?.filter((mode) => storeModes.includes(mode)) ?? [];
    if (!modes.length || !this.storeService.isCurrentStoreOpened()) this.ordering.tellClosed(store);
    else if (modes.length === 1) this.startAt(store, modes[0]);
    else this.ordering.askForMode(modes, (mode) => this.startAt(store, mode));
  }

  private startAt(store: LocatorStore, mode: string): void {
    this.context.store = store;
    this.context.storeId = store.id;
    this.context.save();
    this.storeService.openByod(mode);
  }
}
