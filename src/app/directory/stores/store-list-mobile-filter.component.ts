import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_BOTTOM_SHEET_DATA, MatBottomSheetRef } from '@angular/material/bottom-sheet';
import { TranslatePipe } from '@ngx-translate/core';
import type { SearchRecord } from '../../model/store/search-record';
import type { RegionChoice } from './region-choice';
import { RegionFieldsComponent } from './region-fields.component';

/** The filter by province and city in a phone app. Nothing counts until it is applied. */
@Component({
  selector: 'app-store-list-mobile-filter',
  imports: [RegionFieldsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'store-filter-container block py-4' },
  template: `
    <app-region-fields [choice]="choice" (chosen)="pending = $event" />
    <button
      type="button"
      class="btn-confirm ui-btn ui-btn-primary mt-6 w-full"
      (click)="sheet.dismiss(pending)"
    >
      {{ 'directory.pages.store-list-selector.apply' | translate }}
    </button>
  `,
})
export class StoreListMobileFilterComponent {
  protected readonly choice = inject<RegionChoice>(MAT_BOTTOM_SHEET_DATA).copy();
  protected readonly sheet = inject<MatBottomSheetRef<unknown, SearchRecord>>(MatBottomSheetRef);
  protected pending?: SearchRecord;
}
