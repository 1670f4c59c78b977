/*
 * Leads from a map to a form to the delivery stores, with signals deciding which of the three is
 * shown. A place from the lookup, or the button for typing the address, closes the map and opens
 * the form; the form's answer fills `saved`, which brings up the stores. From there the guest can
 * start again with another address. Where the lookup is not available, the form comes first.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { RoutingService } from '../../core/routing/routing.service';
import type { Address } from '../../model/member/member-records';
import { screenParts } from '../../ui/widgets/screen-parts';
import { MapPanelComponent } from '../map/map-panel.component';
import { PlaceLookup } from '../map/place-lookup';
import type { PinnedPlace } from '../map/places';
import { AddressFormComponent } from './address-form.component';
import { DeliveryComponent } from './delivery.component';

/** A new address: its place, its details, and on to the store that delivers there. */
@Component({
  selector: 'app-address-flow-page',
  imports: [AddressFormComponent, DeliveryComponent, MapPanelComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar
      data-back
      [title]="(saved() ? 'modes.delivery' : 'directory.pages.delivery-add-address-page.title') | translate"
      (backed)="goBack()"
    />
    @if (saved(); as address) {
      <app-delivery class="ui-body px-4 pb-4" [startWith]="address" (addAddress)="start()" />
    } @else if (places.showMap()) {
      <app-map-panel class="flex-1" [lookup]="places">
        <button type="button" class="ui-btn ui-btn-text" (click)="showForm(null)">
          {{ 'directory.pages.delivery-add-address-page.enter-yourself' | translate }}
        </button>
      </app-map-panel>
    } @else {
      <app-address-form class="flex-1" [place]="place()" (answered)="saved.set($event.address)" />
    }
  `,
})
export default class AddressFlowPageComponent {
  /**
   * A reported place leaves the map the same way as the button does, except that the button passes
   * null.
   */
  protected readonly places = new PlaceLookup((place) => this.showForm(place));
  protected readonly place = signal<PinnedPlace | null>(null);
  protected readonly saved = signal<Address | null>(null);

  private readonly routingService = inject(RoutingService);

  constructor() {
    this.start();
  }

  /**
   * Also runs when the stores ask for another address. `saved` has to be cleared, because the
   * template checks it before the map and would go on showing the stores.
   */
  protected start(): void {
    this.saved.set(null);
    this.place.set(null);
    this.places.fieldText.set('');
    this.places.handleShowMap(this.places.isAvailable);
  }

  protected showForm(place: PinnedPlace | null): void {
    this.place.set(place);
    this.places.handleShowMap(false);
  }

  protected goBack(): void {
    const { places } = this;
    // Leaves the page from the stores, from the map, and from the form where no map is available.
    // A form that came after the map goes back to the map instead.
    if (this.saved() || places.showMap() || !places.isAvailable) return this.routingService.back();
    places.handleShowMap(true);
    const place = this.place();
    // An address that was typed has no place, so the map is then not moved.
    if (place) places.moveTo({ latitude: place.lat, longitude: place.lng });
  }
}
