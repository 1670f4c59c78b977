/*
 * Shows the map of a lookup and asks the lookup to draw it as soon as the container element is
 * rendered. The lookup owns the state: its signals decide whether the panel has content, what
 * covers the map and whether the button can be pressed. The container stays in place under the
 * loading and failed states, so a retry draws into the same element. Hiding the map drops the
 * container, and showing it again creates a new one, which starts the next drawing.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterRenderEffect,
  input,
  untracked,
  viewChild,
} from '@angular/core';
import { screenParts } from '../../ui/widgets/screen-parts';
import { PlaceFieldComponent } from './place-field.component';
import type { PlaceLookup } from './place-lookup';

/** An address field, a map that moves under its pin, and the button that takes the place. Its content goes below that button. */
@Component({
  selector: 'app-map-panel',
  imports: [PlaceFieldComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex min-h-0 flex-col bg-surface empty:hidden' },
  template: `
    @let places = lookup();
    @if (places.showMap()) {
      <app-place-field class="px-4 pt-1 pb-3" locate [lookup]="places" />
      <div class="relative isolate min-h-0 flex-1 bg-sunken">
        <div class="absolute inset-0" [class.isMarkerDrag]="places.isMarkerMoved()">
          <div #map id="map" class="size-full"></div>
        </div>
        @if (places.mapState() === 'loading') {
          <app-state class="absolute inset-0" kind="loading" />
        } @else if (places.mapState() === 'failed') {
          <app-state
            class="absolute inset-0 bg-surface"
            kind="failed"
            [text]="'directory.components.map.no-map' | translate"
            (retried)="places.initMap(map)"
          />
        }
      </div>
      <footer class="ui-action-bar">
        <button
          type="button"
          class="ui-btn ui-btn-primary"
          [disabled]="places.mapState() !== 'drawn'"
          [attr.aria-busy]="places.isConfirming()"
          (throttleClick)="places.onUpdateLocation()"
        >
          {{ 'directory.pages.store-list-selector.confirm' | translate }}
        </button>
        <ng-content />
      </footer>
    }
  `,
})
export class MapPanelComponent {
  readonly lookup = input.required<PlaceLookup>();

  /**
   * Undefined while the lookup hides the map.
   */
  private readonly map = viewChild<ElementRef<HTMLElement>>('map');

  constructor() {
    afterRenderEffect(() => {
      const container = this.map()?.nativeElement;
      // Only the container may trigger a drawing. Without `untracked`, signals read through the
      // lookup would become dependencies, and a change in them would draw the map again. `initMap`
      // reports a failure through `mapState`, so its promise can be dropped.
      if (container) untracked(() => void this.lookup().initMap(container));
    });
  }
}
