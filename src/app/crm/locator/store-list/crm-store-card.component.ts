import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import type { Store } from '../../../model/store/store';
import { StoreService } from '../../../ui/services/classic/store.service';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { distanceText, storeTitle } from './store-texts';

@Component({
  selector: 'app-store-card',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-card px-3' },
  template: `
    <button type="button" class="ui-row py-3" (throttleClick)="selected.emit()">
      @if (store().images?.['default']) {
        <div class="w-18 flex-none overflow-hidden rounded-md bg-sunken">
          <app-img [content]="store()" [pw]="200" />
        </div>
      }
      <span class="ui-row-text flex flex-col items-start gap-0.5">
        <span class="store-name text-base font-semibold">{{ name() }}</span>
        @if (closed()) {
          <span class="ui-tag ui-tag-dark">{{ 'crm.store-list.closed' | translate }}</span>
        }
        @if (store().location) {
          <span class="font-normal text-ink-soft">{{ store().location | i18n: lang() : 'full' }}</span>
        }
        @if (distance()) {
          <span class="ui-note"
            >{{ 'crm.store-list.distance' | translate }}{{ 'day.colon' | translate }}{{ distance() }}</span
          >
        }
      </span>
      <app-icon source="mat" name="chevron_right" />
    </button>
  `,
})
export class CrmStoreCardComponent {
  private readonly storeService = inject(StoreService);

  readonly store = input.required<Store>();
  readonly lang = input<string>();
  readonly selected = output();

  protected readonly name = computed(() => storeTitle(this.store(), this.lang()));
  protected readonly closed = computed(() => !this.storeService.isOpen(this.store()));
  protected readonly distance = computed(() => distanceText(this.store().distance));
}
