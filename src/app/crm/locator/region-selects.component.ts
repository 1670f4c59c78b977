import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import type { Region } from '../../model/store/search-record';
import { fieldParts } from '../../ui/widgets/controls/field-parts';
import { screenParts } from '../../ui/widgets/screen-parts';

export interface RegionEvent {
  region: Region;
  index: number;
}

export interface SubRegionEvent {
  sub: Region;
  index: number;
}

/** The lists of regions and of their sub-regions. The host lays them out, and keeps what is chosen. */
@Component({
  selector: 'app-region-selects',
  imports: [fieldParts, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (field of fields(); track field.title) {
      @let title = field.title | translate;
      <div class="min-w-0">
        <span class="ui-label">{{ title }}</span>
        <mat-form-field class="w-full" appearance="outline" subscriptSizing="dynamic">
          <mat-select
            [aria-label]="title"
            [value]="field.index"
            (selectionChange)="field.choose($event.value)"
          >
            @for (option of field.options; track option) {
              <mat-option [value]="$index">{{ option | i18n: context.userLang }}</mat-option>
            }
          </mat-select>
        </mat-form-field>
      </div>
    }
  `,
})
export class RegionSelectsComponent {
  readonly regionIndex = input<number | null>(null);
  readonly subIndex = input<number | null>(null);
  readonly regionSelected = output<RegionEvent>();
  readonly subRegionSelected = output<SubRegionEvent>();

  protected readonly context = inject(MemberContext);

  protected readonly fields = computed(() => {
    const regions = this.context.form?.regions ?? [];
    const subRegions = regions[this.regionIndex() ?? -1]?.subs ?? [];
    return [
      {
        title: 'crm.locator.store-locator-page.region',
        options: regions,
        index: this.regionIndex(),
        choose: (index: number) => this.regionSelected.emit({ region: regions[index], index }),
      },
      {
        title: 'crm.locator.store-locator-page.subregion',
        options: subRegions,
        index: this.subIndex(),
        choose: (index: number) => this.subRegionSelected.emit({ sub: subRegions[index], index }),
      },
    ];
  });
}
