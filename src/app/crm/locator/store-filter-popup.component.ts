import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import type { Region } from '../../model/store/search-record';
import { screenParts } from '../../ui/widgets/screen-parts';
import { type RegionEvent, RegionSelectsComponent, type SubRegionEvent } from './region-selects.component';

export type FilterChoice =
  { type: 'gps' } | { type: 'filter'; region: Region; regionIndex: number; sub: Region; subIndex: number };

/** Asks where to look for stores, and closes with the answer. */
@Component({
  selector: 'app-store-filter-popup',
  imports: [MatDialogTitle, RegionSelectsComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block w-80 max-w-full' },
  template: `
    <h2 mat-dialog-title>{{ 'crm.locator.store-locator-page.select-region-subregion' | translate }}</h2>
    <div class="flex flex-col gap-6 px-6 pb-6">
      <app-region-selects
        class="grid gap-3"
        [regionIndex]="chosen()?.index ?? null"
        (regionSelected)="chosen.set($event)"
        (subRegionSelected)="subRegionSelected($event)"
      />
      <button type="button" class="ui-btn ui-btn-primary" (throttleClick)="gpsClicked()">
        <app-icon source="mat" name="gps_fixed" [size]="20" />
        {{ 'crm.locator.store-locator-page.gps-btn' | translate }}
      </button>
    </div>
  `,
})
export class StoreFilterPopupComponent {
  protected readonly chosen = signal<RegionEvent | null>(null);

  private readonly dialogRef = inject<MatDialogRef<unknown, FilterChoice>>(MatDialogRef);

  protected subRegionSelected({ sub, index: subIndex }: SubRegionEvent): void {
    const chosen = this.chosen();
    if (chosen)
      this.dialogRef.close({
        type: 'filter',
        region: chosen.region,
        regionIndex: chosen.index,
        sub,
        subIndex,
      });
  }

  protected gpsClicked(): void {
    this.dialogRef.close({ type: 'gps' });
  }
}
