import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { MatFormField, MatSuffix } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { AppContext } from '../../core/context/app-context';
import type { Region, SearchRecord } from '../../model/store/search-record';
import { FormTranslatePipe } from '../../ui/formatters/form-translate.pipe';
import { screenParts } from '../../ui/widgets/screen-parts';
import type { RegionChoice } from './region-choice';

/** The lists of provinces and cities, under the search bar or in its sheet. */
@Component({
  selector: 'app-region-fields',
  imports: [FormTranslatePipe, MatFormField, MatOption, MatSelect, MatSuffix, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    <h2 class="search-filter-label pb-2 text-base font-semibold">
      {{ 'directory.components.search-bar.filter-by' | translate }}
    </h2>
    <div class="row-select flex flex-wrap gap-2">
      @for (field of fields(); track field.title) {
        @let title = field.title | translate;
        <div class="search-filter-item-wrapper min-w-40 flex-1">
          <span class="ui-label">{{ title }}</span>
          <mat-form-field
            class="search-filter-item rounded-md bg-surface"
            appearance="outline"
            subscriptSizing="dynamic"
          >
            <mat-select
              class="location-choose"
              [aria-label]="title"
              [placeholder]="field.placeholder | translate"
              [compareWith]="matSelectCompare"
              [value]="field.value()"
              (selectionChange)="tell(field.select($event.value))"
            >
              @for (option of field.options(); track option.id) {
                <mat-option [value]="option">{{
                  option | formTranslate: context.userLang : 'name' : 'search'
                }}</mat-option>
              }
            </mat-select>
            @if (field.value()) {
              <button
                appIconButton="close"
                size="18"
                [label]="('buttons.remove' | translate) + ': ' + title"
                matSuffix
                (click)="$event.stopPropagation(); tell(field.clear())"
              ></button>
            }
          </mat-form-field>
        </div>
      }
    </div>
  `,
})
export class RegionFieldsComponent {
  readonly choice = input.required<RegionChoice>();
  readonly chosen = output<SearchRecord>();

  protected readonly context = inject(AppContext);
  protected readonly matSelectCompare = (a?: Region | null, b?: Region | null) => a?.id === b?.id;

  protected readonly fields = computed(() => {
    const choice = this.choice();
    const province = {
      title: 'directory.components.choose-province-bar.province',
      placeholder: 'directory.components.choose-province-bar.select-province',
      options: () => choice.regions,
      value: choice.selectedRegion,
      select: (region: Region) => choice.onSelectRegion(region),
      clear: () => choice.onClearRegion(),
    };
    const city = {
      title: 'directory.components.choose-province-bar.city',
      placeholder: 'directory.components.choose-province-bar.select-city',
      options: choice.subregions,
      value: choice.selectedSubRegion,
      select: (region: Region) => choice.onSelectSubRegion(region),
      clear: () => choice.onClearSubRegion(),
    };
    return choice.allSubregions.length ? [province, city] : [province];
  });

  protected tell(record: SearchRecord | null): void {
    if (record) this.chosen.emit(record);
  }
}
