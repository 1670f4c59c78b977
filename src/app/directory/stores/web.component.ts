import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { DirectoryContext, WEB } from '../../core/context/directory-context';
import type { Store } from '../../model/store/store';
import { DirectoryService } from '../directory.service';
import { LastVisitedStoresComponent } from './last-visited-stores.component';
import { StorePagingDirective } from './store-paging.directive';
import { StoreResultsComponent } from './store-results.component';
import { StoreSearch } from './store-search';

/** The stores with a web shop. It scrolls in the height that its host gives it. */
@Component({
  selector: 'app-web',
  imports: [LastVisitedStoresComponent, StorePagingDirective, StoreResultsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-col' },
  template: `
    <div class="ui-body flex flex-col gap-2 px-edge pt-2" [appStorePaging]="search">
      <app-last-visited-stores mode="web" />
      <app-store-results mode="web" [search]="search" />
    </div>
  `,
})
export class WebComponent {
  private readonly directoryContext = inject(DirectoryContext);
  private readonly directoryService = inject(DirectoryService);

  protected readonly search = new StoreSearch({
    mode: () => WEB,
    isPlaceless: true,
    onFirstPage: (stores) => this.takeOnlyStore(stores),
  });

  constructor() {
    this.search.search();
  }

  /** The menu still waits for the tap on its card. */
  private takeOnlyStore(stores: Store[]): void {
    if (stores.length === 1 && this.directoryContext.autoSelectSingleStore)
      void this.directoryService.selectStore(stores[0], WEB);
  }
}
