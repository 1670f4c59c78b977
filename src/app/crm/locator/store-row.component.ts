import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { screenParts } from '../../ui/widgets/screen-parts';
import { type LocatorStore, kilometreText } from './locator-facts';

@Component({
  selector: 'app-store-row',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-row gap-1 py-0' },
  template: `
    @if (favourite() !== null) {
      <button
        [appIconButton]="favourite() ? 'favorite' : 'favorite_border'"
        class="-ml-3 flex-none text-brand-ink"
        label="crm.locator.store-list.save-store"
        [attr.aria-pressed]="favourite()"
        (throttleClick)="favouriteClicked.emit()"
      ></button>
    }
    <button
      type="button"
      class="ui-row min-w-0 flex-1 py-3 aria-disabled:cursor-default"
      [attr.aria-disabled]="!leadsOn() || null"
      (throttleClick)="selected.emit()"
    >
      <span class="ui-row-text flex flex-col gap-0.5">
        <span
          class="store-name text-base font-semibold"
          [class]="open() ? 'text-brand-ink' : 'text-ink-soft'"
        >
          {{ (store() | i18n: lang() : 'hint') || (store() | i18n: lang()) }}
        </span>
        <span class="font-normal text-ink-soft empty:hidden">{{
          store().location | i18n: lang() : 'full'
        }}</span>
        @if (distance()) {
          <span class="ui-note"
            >{{ 'crm.locator.store-list.distance' | translate }}{{ 'day.colon' | translate
            }}{{ distance() }}</span
          >
        }
      </span>
      @if (!open()) {
        <span class="ui-tag ui-tag-dark flex-none">
          {{ 'crm.locator.store-locator-page.closed' | translate }}
        </span>
      }
      @if (leadsOn()) {
        <app-icon source="mat" name="chevron_right" />
      }
    </button>
  `,
  styles: `
    :host {
      animation: appear 0.5s ease-in-out;
    }
    @keyframes appear {
      from {
        opacity: 0;
      }
    }
  `,
})
export class StoreRowComponent {
  readonly store = input.required<LocatorStore>();
  readonly lang = input<string>();
  readonly open = input(false);
  readonly leadsOn = input(false);
  readonly showDistance = input(false);
  /** Null for a row without a heart. */
  readonly favourite = input<boolean | null>(null);
  readonly selected = output();
  readonly favouriteClicked = output();

  protected readonly distance = computed(() => {
    const { distance = 0 } = this.store();
    return this.showDistance() && distance > 0 ? kilometreText(distance) : '';
  });
}
