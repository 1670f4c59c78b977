import {
  Component,
  type ElementRef,
  type OnDestroy,
  type OnInit,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { type Subscription, finalize } from 'rxjs';
import { edition } from '../../../core/config/edition';
import { type GpsReading, LocationService } from '../../../device/location.service';
import { BlockedLocationAlertDialogComponent } from '../../../directory/stores/blocked-location-alert-dialog.component';
import { SearchBarComponent } from '../../../directory/stores/search-bar.component';
import { Data, type Json } from '../../../model/data';
import type { SearchRecord } from '../../../model/store/search-record';
import { Store } from '../../../model/store/store';
import { AppNavBarComponent } from '../../../ui/widgets/nav-bar/app-nav-bar.component';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseCrmPage } from '../../shell/base-crm-page';
import { LastFifthDirective } from '../last-fifth.directive';
import { CrmStoreCardComponent } from './crm-store-card.component';
import type { StoreListLook } from './store-list.routes';

const PAGE_SIZE = 10;
const RADIUS = 1_000_000;

const sortLabels: Record<SearchRecord['type'], string> = {
  region: 'directory.components.takeaway.province-city',
  postal: 'directory.components.takeaway.postal-zip-code',
  keyword: 'directory.components.takeaway.search-result',
  useCurrentLocation: 'directory.components.takeaway.current-location',
};

/** The brand's stores to read about, searched and paged by the backend. */
@Component({
  selector: 'app-store-list-page',
  imports: [AppNavBarComponent, CrmStoreCardComponent, LastFifthDirective, SearchBarComponent, screenParts],
  host: { class: 'ui-page bg-page', 'data-page': 'crm-store-list' },
  templateUrl: './crm-store-list-page.component.html',
})
export default class CrmStoreListPageComponent extends BaseCrmPage implements OnInit, OnDestroy {
  protected readonly look: StoreListLook = this.route.data['storeListLook'] ?? {};
  protected readonly stores = signal<Store[]>([]);
  protected readonly isLoading = signal(false);
  protected readonly sortLabel = signal('');
  /** Where the request that has failed began. */
  protected readonly failedOffset = signal<number | null>(null);

  private readonly locationService = inject(LocationService);
  private readonly searchBar = viewChild.required(SearchBarComponent);
  private readonly scroller = viewChild<ElementRef<HTMLElement>>('scroller');
  private keyword?: string | null;
  private postal?: string | null;
  private position: GpsReading | null = null;
  /** Of the last page that has arrived; none until the first page of a search has. */
  private offset?: number;
  private request?: Subscription;
  /** A position that arrives after a newer search is of no use. */
  private searches = 0;

  override ngOnInit(): void {
    super.ngOnInit();
    this.load(0);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.searches++;
    this.request?.unsubscribe();
  }

  protected search({ type, keyword, lat, lng }: SearchRecord): void {
    this.searches++;
    this.sortLabel.set(sortLabels[type]);
    this.position = lat && lng ? { latitude: lat, longitude: lng } : null;
    this.keyword = type === 'postal' ? null : keyword;
    if (type === 'postal') this.postal = keyword;
    if (type === 'region' && !this.position) this.stores.set([]);
    this.load(0);
  }

  protected searchHere(): void {
    const search = ++this.searches;
    const around = (position: GpsReading | null) => {
      if (search !== this.searches) return;
      this.searchBar().clear();
      this.postal = null;
      this.search({ type: 'useCurrentLocation', lat: position?.latitude, lng: position?.longitude });
      if (!position) this.sortLabel.set('');
    };
    this.locationService.getGps((position) => {
      if (position || search !== this.searches) return around(position);
      this.dialogCtr
        .open(BlockedLocationAlertDialogComponent)
        .afterClosed()
        .subscribe(() => around(null));
    }, true);
  }

  protected loadMore(): void {
    if (this.offset !== undefined && !this.isLoading()) this.load(this.offset + PAGE_SIZE);
  }

  protected openDetails(store: Store): void {
    const path = `crm/brand/${this.context.brandId}/store-list/details/${store.id}`;
    this.coreRoutingService.navigateModal(path, {}, { state: { store } });
  }

  protected load(offset: number): void {
    this.request?.unsubscribe();
    if (!offset) this.offset = undefined;
    this.failedOffset.set(null);
    this.isLoading.set(true);
    const query = {
      q: this.keyword ? `${this.keyword} ` : '',
      postal: this.postal || undefined,
      brandId: this.context.brandId,
      locale: 'multi',
      limit: PAGE_SIZE,
      offset,
      ...(this.position && { ...this.position, radius: RADIUS }),
    };
    this.request = this.dataService
      .get<Json[] | null>('/api/v1/store/store.json', query)
      .pipe(finalize(() => this.isLoading.set(false)))
      .subscribe({
        next: (records) => this.show(this.withoutDummies(Data.toDataArray(Store, records ?? [])), offset),
        error: () => this.failedOffset.set(offset),
      });
  }

  private show(stores: Store[], offset: number): void {
    this.offset = offset;
    this.stores.update((shown) => (offset ? [...shown, ...stores] : stores));
    if (!offset)
      setTimeout(() => this.scroller()?.nativeElement.scrollTo({ top: 0, behavior: 'smooth' }), 10);
  }

  private withoutDummies(stores: Store[]): Store[] {
    const flags = (this.coreContext.config?.data?.app ?? {}) as {
      showDummyStore?: boolean;
      dummyStores?: (string | number)[];
    };
    if (this.look.keepsDummyStores || flags.showDummyStore) return stores;
    const dummies = (flags.dummyStores ?? edition.placeholderStoreIds).map(String);
    return stores.filter(({ id }) => !dummies.includes(String(id)));
  }
}
