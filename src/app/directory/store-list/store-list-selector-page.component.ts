import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, type OnInit, computed, signal, viewChild } from '@angular/core';
import { edition } from '../../core/config/edition';
import { DELIVERY, TAKEAWAY } from '../../core/context/directory-context';
import { STALL_ONLY, STORE_ONLY } from '../../engine/flow/store-only';
import type { Address } from '../../model/member/member-records';
import type { SearchRecord } from '../../model/store/search-record';
import { timeIn } from '../../model/written-times';
import { redrawWithApp } from '../../ui/services/redraw';
import { screenParts } from '../../ui/widgets/screen-parts';
import { DeliveryChoice } from '../address/delivery-choice';
import { DeliveryComponent } from '../address/delivery.component';
import { MapPanelComponent } from '../map/map-panel.component';
import { PlaceFieldComponent } from '../map/place-field.component';
import { BaseModePage } from '../modes/base-mode-page';
import { SearchBarComponent } from '../stores/search-bar.component';
import { StoreListComponent } from '../stores/store-list.component';
import { StorePagingDirective } from '../stores/store-paging.directive';
import { StoreResultsComponent } from '../stores/store-results.component';
import { StoreSearch } from '../stores/store-search';
import { StoreListPlaces } from './store-list-places';

/** The stores for the chosen mode: found by a search, by a place on the map or, in delivery, by an address. */
@Component({
  selector: 'app-store-list-selector-page',
  imports: [
    DeliveryComponent,
    MapPanelComponent,
    NgTemplateOutlet,
    PlaceFieldComponent,
    SearchBarComponent,
    StoreListComponent,
    StorePagingDirective,
    StoreResultsComponent,
    screenParts,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    class: 'ui-page bg-surface',
    // Only the phone shell raises these.
    '(window:keyboardDidShow)': 'keyboardOpened.set(true)',
    '(window:keyboardDidHide)': 'keyboardOpened.set(false)',
  },
  templateUrl: './store-list-selector-page.component.html',
})
export default class StoreListSelectorPageComponent extends BaseModePage implements OnInit {
  private readonly staysAtAddress = this.routingService.getAuxInput() === STALL_ONLY;
  readonly storeSelectionOnly = this.staysAtAddress || this.routingService.getAuxInput() === STORE_ONLY;
  readonly selectedMode = this.takeMode();

  protected readonly isDelivery = this.selectedMode === DELIVERY;
  protected readonly isTakeaway = this.selectedMode === TAKEAWAY;
  protected readonly isInApp = this.platformService.isNative() || this.platformService.isSDK();
  protected readonly isQxPh = !!edition.qxPhBrandId && this.context.brandId === edition.qxPhBrandId;
  protected readonly keyboardOpened = signal(false);

  protected readonly search = new StoreSearch({
    mode: () => this.selectedMode,
    pages: () => this.isTakeaway,
    endsAtEmptyPage: true,
    hidesDistanceWithoutPosition: true,
  });
  protected readonly delivery = new DeliveryChoice(true);
  protected readonly places = new StoreListPlaces({
    isDelivery: () => this.isDelivery,
    selectedDeliveryAddress: (address) => this.selectedDeliveryAddress(address),
    updateToCurrentAddress: (text) => this.searchBar()?.updateToCurrentAddress(text),
    onSearch: (record) => this.search.onSearch(record),
  });
  protected readonly showStoreDeliveryMode = computed(() => !!this.delivery.selectedAddress());

  private readonly searchBar = viewChild(SearchBarComponent);

  constructor() {
    super();
    redrawWithApp();
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // Whoever gives up the address on the way to the checkout stays at the menu. What a link has asked for goes on there.
    if (this.storeSelectionOnly) this.holdPendingActions(({ action }) => action === 'openCart');
    // The search bar repeats a saved search by itself.
    if (!this.isDelivery && !this.directoryContext.searchState) this.search.search();
    if (this.places.isAvailable) void this.places.getCurrentLocation(false, true);
    const { deliveryAddress } = this.directoryContext.tempState;
    if (this.staysAtAddress && deliveryAddress) void this.delivery.choose(deliveryAddress, true);
  }

  /** A place that is still being looked for no longer counts. */
  protected onSearch(record: SearchRecord): void {
    this.places.handleShowMap(false);
    this.search.onSearch(record);
  }

  selectedDeliveryAddress(address: Address): void {
    this.places.fieldText.set(address.full ?? '');
    this.places.handleShowMap(false);
    void this.delivery.choose(address);
  }

  /** Its stores would open a menu without an address. */
  protected addressDeleted({ id }: Address): void {
    if (this.delivery.selectedAddress()?.id === id) this.dropAddress();
  }

  /** On a phone the map and the stores of an address each cover what led to them. */
  protected stepBack(): void {
    if (this.places.showMap()) return this.places.handleShowMap(false);
    if (!this.showStoreDeliveryMode() || !this.platformService.isMobile())
      return this.routingService.navigateCloseModal();
    this.dropAddress();
  }

  protected title(): string {
    if (this.places.showMap()) return 'directory.pages.store-list-selector.select-from-map';
    return this.isDelivery
      ? 'directory.components.delivery.enter-delivery-location'
      : 'directory.pages.store-list-selector.select-store';
  }

  protected timeText(): string {
    const { asap, scheduleDate, scheduleTime, humanScheduleTime } = this.directoryContext.tempState;
    if (!this.isDelivery && scheduleDate && scheduleTime)
      return timeIn(this.context.userLang, humanScheduleTime ?? '');
    return this.t.instant(`directory.pages.time-selection-page.${asap ? 'now' : 'schedule-for-later'}`);
  }

  private dropAddress(): void {
    this.places.fieldText.set('');
    this.delivery.reset();
  }

  private takeMode(): string {
    const { directoryContext } = this;
    if (this.storeSelectionOnly) {
      directoryContext.cloneStateToTemp();
      const { distributeMethod, mode } = directoryContext.tempState;
      // A catering order is picked up or delivered.
      directoryContext.tempState.mode = distributeMethod ?? mode;
    }
    return directoryContext.tempState.mode ?? '';
  }
}
