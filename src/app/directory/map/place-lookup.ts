/*
 * Holds the state of choosing a place and leads the ways to one together: the device's position, a
 * suggestion and the pin. A place that is taken ends in `processResult`, which stores its address
 * and position and calls the callback given to the constructor. `markerLngLat` is where the pin
 * stands and `currentLocation` what was taken last; confirming copies the first to the second.
 * These ways share the `turn` counter, so a slow answer can tell that the guest has gone on.
 * Instances must be built in an injection context.
 */
import { DestroyRef, NgZone, inject, signal } from '@angular/core';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import type { Position } from '../../core/context/directory-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { LocationService } from '../../device/location.service';
import { isoLangCode } from '../../ui/formatters/iso-lang-code';
import { MapService } from './map.service';
import {
  type LngLat,
  type MapType,
  type PinnedPlace,
  type Place,
  type Suggestion,
  formatLocationData,
  placePosition,
  placeText,
  positionOf,
} from './places';

interface MapIntegration {
  type?: string;
  mapName?: string;
  region?: string;
  apiKey?: string;
  indexName?: string;
}

const DEFAULT_CENTER: Position = { latitude: 14.5903947, longitude: 120.9789534 };

/** Finds a place by the device's position, a typed address or a pin on the map. A field of the page that shows the widgets. */
export class PlaceLookup {
  protected readonly context = inject(AppContext);
  protected readonly dialogService = inject(DialogService);
  private readonly locationService = inject(LocationService);
  private readonly zone = inject(NgZone);
  private readonly mapService = new MapService();

  readonly mapType: MapType = this.context.brand?.features?.includes('grabmap') ? 'Grab' : 'Google';
  readonly integration = (this.context.brand?.integrations as MapIntegration[] | undefined)?.find(
    ({ type }) => type === 'location-based-services',
  );
  /** Without a key there is neither a map nor an address search, and the pages offer none. */
  readonly isAvailable = !!(this.mapType === 'Grab' ? this.integration?.apiKey : this.context.gmapKey);
  readonly markerDragOrCentered = inject(SettingManager).get('markerDragOrCentered', false);

  readonly showMap = signal(false);
  readonly mapState = signal<'loading' | 'drawn' | 'failed'>('loading');
  /** What the address fields show. */
  readonly fieldText = signal('');
  readonly currentFullAddress = signal('');
  readonly isMarkerMoved = signal(false);
  readonly isLoadingLocation = signal(false);
  readonly isConfirming = signal(false);
  /**
   * Reads `context`, so it has to be initialised after that field.
   */
  currentLocation = this.startingPoint();
  markerLngLat = this.currentLocation;
  fullAddress?: string;

  /** Goes up whenever the guest goes on, so that what was asked before finds nobody waiting. */
  private turn = 0;

  constructor(private readonly placeFound: (place: PinnedPlace) => void) {
    const { mapType, context, mapService } = this;
    mapService.init({ mapType, gmapKey: context.gmapKey, language: isoLangCode(context.userLang) });
    if (this.integration) mapService.loadAwsLocationClient(this.integration);
    // Raises the turn and removes a shown map, so answers arriving after the page is gone are
    // dropped.
    inject(DestroyRef).onDestroy(() => this.handleShowMap(false));
  }

  // The map

  handleShowMap(show: boolean): void {
    // Raised even if the visibility stays the same, since the call itself means that the guest
    // went on.
    this.turn++;
    if (show === this.showMap()) return;
    this.showMap.set(show);
    this.mapService.removeMap();
    this.isMarkerMoved.set(false);
    this.mapState.set('loading');
    // Opening starts afresh from the store or the default, so a pin left unconfirmed earlier is
    // forgotten.
    if (show) this.markerLngLat = this.currentLocation = this.startingPoint();
  }

  /**
   * Runs when the container appears and again on a retry. Failures end in the failed state and are
   * not thrown.
   */
  async initMap(mapContainer: HTMLElement): Promise<void> {
    const { mapService } = this;
    this.mapState.set('loading');
    try {
      const lngLat = this.format(this.markerLngLat);
      // False means that a newer drawing or a removal took over, and the state is no longer this
      // call's to set.
      if (!(await mapService.loadMap({ ...this.integration, mapContainer, lngLat }))) return;
      // The pin has to exist before the next two steps, which move the first marker.
      mapService.loadMarker(this.markerDragOrCentered, lngLat, (to) => this.onDragEndMarker(to));
      this.markerAlwaysCenter();
      // A place may have been found while the map was on its way.
      this.moveTo(this.markerLngLat);
      this.mapState.set('drawn');
    } catch (error) {
      console.warn('The map is not available', error);
      this.mapState.set('failed');
    }
  }

  /**
   * Works without a map too: the position is kept, and `initMap` applies it once the map is drawn.
   */
  moveTo(position: Position): void {
    const { map, markers } = this.mapService;
    this.zone.runOutsideAngular(() => {
      map?.setCenter(this.format(position));
      markers[0]?.moveTo(this.format(position));
    });
    // Set after the map calls, so that the exact position stands over what the centre listener may
    // have written meanwhile.
    this.markerLngLat = position;
  }

  // Finding a place

  /** Without `fill` it only learns the address; with `restore` that is kept as the device's own. */
  async getCurrentLocation(fill = true, restore = false): Promise<void> {
    // A call that fills takes a new turn and outdates earlier ones; a quiet call only notes the
    // present turn.
    const turn = fill ? ++this.turn : this.turn;
    this.isLoadingLocation.set(true);
    const position = await new Promise<Position | null>((resolve) =>
      this.locationService.getGps(resolve, fill),
    );
    this.isLoadingLocation.set(false);
    // A filling call is dropped once the guest has gone on. A quiet one may still use its
    // position, as it only sets the device's address, but without a position it ends here and asks
    // nothing.
    if (turn !== this.turn && (fill || !position)) return;
    if (!position) {
      // Nobody has tapped for it, and the guest may be choosing a time by now.
      if (!fill && this.dialogService.isAsking) return;
      this.dialogService.showConfirm('', 'crm.locator.store-locator-page.gps-settings-msg').subscribe();
    } else if (fill) {
      // Must come first, because `onUpdateLocation` takes whatever place the pin is at.
      this.moveTo(position);
      await this.onUpdateLocation(restore);
    } else if (restore) {
      this.currentFullAddress.set(placeText((await this.placeAt(position)) ?? {}));
    }
  }

  /** Takes the place under the pin. */
  async onUpdateLocation(restore = false): Promise<void> {
    this.currentLocation = this.markerLngLat;
    // Centres the map on a pin that was dragged away from the middle.
    this.moveTo(this.currentLocation);
    this.isMarkerMoved.set(false);
    if (this.hidesMapOnConfirm()) this.handleShowMap(false);

    // Taken after `handleShowMap`, which raises the turn itself. Taken earlier, this call would
    // find its own answer outdated.
    const turn = ++this.turn;
    this.isConfirming.set(true);
    const place = await this.placeAt(this.currentLocation);
    // Cleared before the turn is compared, so that an outdated answer does not leave the button
    // busy.
    this.isConfirming.set(false);
    if (turn !== this.turn) return;
    const { latitude, longitude } = this.currentLocation;
    // With no address, a page that hides its map still gets a place made of a bare point,
    // longitude first. Other pages show a toast, and `placeFound` is not called.
    if (place) this.processResult(place, restore);
    // Stores are found around a position, too.
    else if (this.hidesMapOnConfirm()) this.processResult({ Geometry: { Point: [longitude, latitude] } });
    else this.dialogService.showToast('directory.components.map.no-place', 4000);
  }

  processResult(place: Place, restore = false): void {
    const position = placePosition(place);
    // A place without a position changes nothing and leaves pending requests valid.
    if (!position) return;
    // Outdates a position or address request still under way, so that it cannot replace this
    // place.
    this.turn++;
    this.fullAddress = placeText(place);
    this.fieldText.set(this.fullAddress);
    if (restore) this.currentFullAddress.set(this.fullAddress);
    this.currentLocation = position;
    this.moveTo(position);
    // Called last, so that the page finds the text and position already updated.
    this.placeFound({ ...place, lat: position.latitude, lng: position.longitude });
  }

  /**
   * A failed search rejects; the field that asks has to catch it.
   */
  async suggest(value: string): Promise<Suggestion[]> {
    const country = this.context.brand?.country2;
    const { Results } = await this.mapService.searchByGeocoding({
      value,
      indexName: this.integration?.indexName,
      filterCountries: country ? [country] : undefined,
    });
    return Results ?? [];
  }

  /** The web map draws its suggestions itself. */
  attachSuggestions(input: HTMLInputElement): Promise<void> {
    const { country } = this.context;
    return this.mapService.searchByAutoComplete({
      input,
      componentRestrictions: country ? { country } : undefined,
      placeChanged: (place) => this.processResult(place),
    });
  }

  /**
   * A subclass that returns true closes the map on confirming and accepts a position without an
   * address.
   */
  protected hidesMapOnConfirm(): boolean {
    return false;
  }

  /**
   * Keeps the pin in the middle while the map moves beneath it. Only a drag sets `isMarkerMoved`;
   * a centre set by code moves the pin without marking it.
   */
  private markerAlwaysCenter(): void {
    const { map, markers } = this.mapService;
    map?.onDragStart(() => this.isMarkerMoved.set(true));
    map?.onCenterMoved((center) => {
      markers[0]?.moveTo(center);
      this.markerLngLat = positionOf(center);
    });
  }

  /**
   * Only notes where the pin was dropped; the place is taken on confirming.
   */
  private onDragEndMarker(lngLat: LngLat): void {
    this.isMarkerMoved.set(true);
    this.markerLngLat = positionOf(lngLat);
  }

  /**
   * Gives undefined without a key or after a failed request, so callers handle just one case of no
   * address.
   */
  private async placeAt({ latitude: lat, longitude: lng }: Position): Promise<Place | undefined> {
    if (!this.isAvailable) return undefined;
    return this.mapService
      .searchByReverseGeocoding({ lat, lng, indexName: this.integration?.indexName })
      .catch((error: unknown) => void console.warn('No address for this position', error));
  }

  /**
   * The store's location comes first, then the default location, then the constant. A store that
   * has a latitude but no longitude leads straight to the constant.
   */
  private startingPoint(): Position {
    const { store, defaultLocation } = this.context;
    const { latitude, longitude } = store?.location?.latitude ? store.location : (defaultLocation ?? {});
    return latitude && longitude ? { latitude, longitude } : DEFAULT_CENTER;
  }

  /**
   * Gives a position the form that the map type in use expects.
   */
  private format(position: Position): LngLat {
    return formatLocationData(this.mapType, position);
  }
}
