import {
  Component,
  DestroyRef,
  type OnDestroy,
  type OnInit,
  computed,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, filter, map, merge, startWith } from 'rxjs';
import { DELIVERY } from '../../core/context/directory-context';
import type { DialogHandle } from '../../core/dialog/dialog-controller';
import { wakeUps } from '../../core/platform/wake-ups';
import { LocationService } from '../../device/location.service';
import type { Address } from '../../model/member/member-records';
import { BaseCrmPage } from '../shell/base-crm-page';
import { StoreAddAddressComponent } from './delivery/store-add-address.component';
import { ADD_ADDRESS, ALL, type LocatorStore, offeredModes } from './locator-facts';
import { type FailedSearch, LocatorSearch } from './locator-search';
import { LocatorStoreListComponent } from './locator-store-list.component';
import { OrderOrLogin } from './order-or-login';
import { PageBarComponent } from './page-bar.component';
import type { SubRegionEvent } from './region-selects.component';
import { StoreBookmarks } from './store-bookmarks';
import { StoreDetailComponent } from './store-detail.component';
import { type FilterChoice, StoreFilterPopupComponent } from './store-filter-popup.component';

/** The route data `options` of the place where the locator is mounted. */
export interface LocatorOptions {
  title?: string;
  /** A guest who has to sign in is invited by a popup first. */
  useLoginPopup?: boolean;
  /** Shows a button for each mode. */
  orderingMode?: boolean;
  displayShowAllBtn?: boolean;
  guestCanPlace?: boolean;
  hideDistrictSelector?: boolean;
  viewOnly?: boolean;
  hideDistance?: boolean;
  classNames?: string;
}

const EVERY_STORE = 9999;

/** Finds a store by position, region, postal code or delivery address. */
@Component({
  selector: 'app-store-locator-page',
  imports: [LocatorStoreListComponent, PageBarComponent, StoreAddAddressComponent, StoreDetailComponent],
  host: { class: 'block h-full' },
  templateUrl: './store-locator-page.component.html',
})
export default class StoreLocatorPageComponent extends BaseCrmPage implements OnInit, OnDestroy {
  protected readonly options: LocatorOptions = { ...this.route.data['options'] };
  protected readonly title =
    this.options.title ||
    (this.options.orderingMode
      ? 'crm.locator.store-locator-page.ordering'
      : 'crm.locator.store-locator-page.stores');

  protected readonly search = new LocatorSearch((error, search) => this.tellFailure(error, search));
  protected readonly bookmarks = new StoreBookmarks(this.search);
  protected readonly modes = offeredModes(this.context.brand?.modes, this.search.allStores);
  protected readonly selectedMode = signal(ALL);
  protected readonly selectedStore = signal<LocatorStore | null>(null);
  /** What covers the list leads back to it. */
  protected readonly hasOwnArrow = computed(
    () => this.selectedMode() === ADD_ADDRESS || !!this.selectedStore(),
  );
  protected readonly selectedRegionIndex = signal<number | null>(null);
  protected readonly selectedSubRegionIndex = signal<number | null>(null);
  protected readonly postalCode = signal('');
  protected readonly gpsLoading = signal(false);

  /** A store's hours are worked out once until the phone has slept: a long list is sorted and filtered many times. */
  protected readonly openingMap = computed(() => {
    const flags = this.openFlags();
    for (const store of [...this.search.filiteredStores(), ...this.bookmarks.savedStore()])
      flags[store.id] ??= this.storeService.isOpen(store);
    return { ...flags };
  });

  private readonly openFlags = linkedSignal({
    source: toSignal(wakeUps),
    computation: (): Record<number, boolean | undefined> => ({}),
  });
  private readonly list = viewChild(LocatorStoreListComponent);
  private readonly locationService = inject(LocationService);
  private readonly orderOrLogin = inject(OrderOrLogin);
  private readonly destroyRef = inject(DestroyRef);
  private filterPopup?: DialogHandle<FilterChoice>;
  /** Counts the guest's searches: a position that arrives after a newer one is of no use. */
  private searches = 0;

  override ngOnInit(): void {
    super.ngOnInit();
    this.storeService.setUseLoginPopup(!!this.options.useLoginPopup);
    this.selectedMode.set(this.initialMode());
    if (!this.search.shouldFetchOnline && !this.settingManager.get('crm.hideStoresBeforeSelectFilter', false))
      this.sortByPosition();
    if (this.settingManager.get('crm.showStoreFilterPopup', false)) this.openFilterPopup();
    if (this.crmHasFeature('save-store')) this.followBookmarks();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.searches++;
    this.filterPopup?.close();
  }

  protected modeSelected(mode: string): void {
    this.selectedMode.set(mode);
    if (mode === DELIVERY && !this.orderOrLogin.mayOrder(!!this.options.guestCanPlace))
      return this.orderOrLogin.askToLogIn();
    this.postalCode.set('');
    if (mode !== ADD_ADDRESS || this.search.shouldFetchOnline) this.search.showMode(mode);
  }

  protected regionSelected(index: number | null): void {
    this.selectedRegionIndex.set(index);
    this.selectedSubRegionIndex.set(null);
  }

  protected subRegionSelected({ sub, index }: SubRegionEvent): void {
    this.searches++;
    this.selectedSubRegionIndex.set(index);
    this.postalCode.set('');
    this.search.showAround(sub, this.selectedMode());
  }

  protected gpsClicked(silent = false): void {
    const search = ++this.searches;
    this.gpsLoading.set(true);
    this.postalCode.set('');
    this.locationService.getGps((position) => {
      this.gpsLoading.set(false);
      if (!this.wantsPosition(search)) return;
      if (!position) return silent ? undefined : this.tellNoPosition();
      this.regionSelected(null);
      this.search.showAround(position, this.selectedMode());
    }, true);
  }

  protected postalCodeEntered(code: string | null): void {
    this.searches++;
    this.postalCode.set(code ?? '');
    if (code) this.search.searchPostal(code, this.selectedMode());
    else this.search.showMode(ALL);
  }

  protected deliveryFilter(address: Address): void {
    this.searches++;
    this.search.searchDelivery(address);
  }

  private initialMode(): string {
    const { selectedMode } = (this.routerLoc.getState() ?? {}) as { selectedMode?: string };
    const hasNoAll = this.options.orderingMode && !this.options.displayShowAllBtn;
    return (hasNoAll && selectedMode === ALL ? this.modes[0] : selectedMode) || ALL;
  }

  private sortByPosition(): void {
    const search = this.searches;
    this.locationService.getGps((position) => {
      if (position && this.wantsPosition(search)) this.search.getCloestStores(position, EVERY_STORE);
    });
  }

  private wantsPosition(search: number): boolean {
    return search === this.searches && this.selectedMode() !== DELIVERY;
  }

  private openFilterPopup(): void {
    this.filterPopup = this.dialogCtr.open<FilterChoice>(StoreFilterPopupComponent);
    this.filterPopup
      .afterClosed()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((choice) => {
        if (choice?.type === 'gps') this.gpsClicked(true);
        if (choice?.type !== 'filter') return;
        this.regionSelected(choice.regionIndex);
        this.subRegionSelected({ sub: choice.sub, index: choice.subIndex });
      });
  }

  /** The page stays beneath the login, so the member may change while it is open. */
  private followBookmarks(): void {
    merge(this.context.listen('member'), this.context.listen('sessionId'))
      .pipe(
        startWith(null),
        map(() => this.configService.getSessionId()),
        distinctUntilChanged(),
        filter((session) => !!session),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.bookmarks.fetchStoreBookmark());
  }

  /** What was chosen is forgotten, so that the same can be chosen again. */
  private tellFailure(error: unknown, search: FailedSearch): void {
    if (search === 'delivery') this.list()?.selectedAddress.set(null);
    if (search === 'place') this.selectedSubRegionIndex.set(null);
    this.showError(error);
  }

  private tellNoPosition(): void {
    if (!this.platformService.isNative())
      return void this.showAlert('', 'crm.locator.store-locator-page.no-gps-msg');
    this.showConfirm('', 'crm.locator.store-locator-page.gps-settings-msg', {
      okText: 'crm.locator.store-locator-page.open-settings',
    }).subscribe((answer) => answer === 'confirm' && void this.platformService.openSettingsPage());
  }
}
