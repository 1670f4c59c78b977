/*
 * Puts two map providers behind one set of calls, choosing by the type given to `init`. Google's
 * work goes through its own module; otherwise a vector map is drawn and addresses are looked up
 * over HTTP with the stored access. `init` and the access come first, and a marker can be added
 * only after `loadMap` has set the map. Maps are drawn outside the Angular zone, so their events
 * do not start change detection.
 */
import { NgZone, inject } from '@angular/core';
import { ConfigService } from '../../core/config/config.service';
import type { MapPin, MapView } from './map-view';
import { type SearchAccess, mapStyleAddress, searchPlaces } from './place-search';
import type { LngLat, MapType, Place, Suggestion } from './places';

const SHEET = 'assets/map/maplibre-gl.css';

interface ProviderOptions {
  mapType: MapType;
  gmapKey?: string;
  language?: string;
}

/**
 * The map and the address search of either provider; a provider's code comes on first use. Each page has its own: one that is kept
 * for the way back keeps its map.
 */
export class MapService {
  map?: MapView;
  markers: MapPin[] = [];

  private readonly zone = inject(NgZone);
  private readonly configService = inject(ConfigService);
  private provider: ProviderOptions = { mapType: 'Google' };
  private access: SearchAccess = {};
  /**
   * Number of the current drawing. `removeMap` raises it, which makes a drawing still loading
   * outdated.
   */
  private drawing = 0;

  init(options: ProviderOptions): void {
    this.provider = options;
  }

  loadAwsLocationClient(access: SearchAccess): void {
    this.access = access;
  }

  /** False when the map was removed or drawn anew meanwhile. */
  async loadMap(
    options: SearchAccess & { mapContainer: HTMLElement; lngLat: LngLat; mapName?: string },
  ): Promise<boolean> {
    // Must come before the number is read. If a first load holds 1 and a second raises the count
    // to 2, the first finds 1 against 2 on arrival and removes its map.
    this.removeMap();
    const { drawing } = this;
    const { mapContainer, lngLat, mapName = '' } = options;
    const map = await this.zone.runOutsideAngular(async () => {
      if (this.provider.mapType === 'Google')
        return (await this.google()).drawGoogleMap(mapContainer, lngLat);
      // The link in the document is the mark that the sheet is loaded, so several instances of
      // this service share it.
      if (!document.querySelector(`link[href="${SHEET}"]`)) this.configService.loadCSS(SHEET);
      const { drawVectorMap } = await import('./vector-map');
      return drawVectorMap(mapContainer, mapStyleAddress(mapName, options), lngLat);
    });
    if (drawing === this.drawing) this.map = map;
    else map.remove();
    return this.map === map;
  }

  /**
   * Does nothing without a map. `onDragEnd` is called outside the zone.
   */
  loadMarker(draggable: boolean, lngLat: LngLat, onDragEnd: (lngLat: LngLat) => void): void {
    const pin = this.zone.runOutsideAngular(() => this.map?.addPin(draggable, lngLat, onDragEnd));
    if (pin) this.markers.push(pin);
  }

  /**
   * Worth calling even with no map drawn, since it also cancels one on its way.
   */
  removeMap(): void {
    this.drawing++;
    this.map?.remove();
    this.map = undefined;
    this.markers = [];
  }

  async searchByReverseGeocoding(options: {
    lat: number;
    lng: number;
    indexName?: string;
  }): Promise<Place | undefined> {
    const { lat, lng, indexName = '' } = options;
    if (this.provider.mapType === 'Google') return (await this.google()).placeAt(lat, lng);
    // The position goes longitude first: lat 14.5 and lng 121 are sent as [121, 14.5].
    const { Results } = await searchPlaces('position', indexName, { Position: [lng, lat] }, this.access);
    return Results?.[0]?.Place;
  }

  searchByGeocoding(options: {
    value: string;
    indexName?: string;
    filterCountries?: string[];
  }): Promise<{ Results?: Suggestion[] }> {
    const { value, indexName = '', filterCountries } = options;
    // Goes over HTTP whatever the map type. An undefined country filter is dropped when the query
    // is turned into JSON.
    return searchPlaces('text', indexName, { Text: value, FilterCountries: filterCountries }, this.access);
  }

  async searchByAutoComplete(options: {
    input: HTMLInputElement;
    componentRestrictions?: { country: string };
    placeChanged: (place: Place) => void;
  }): Promise<void> {
    const { input, componentRestrictions, placeChanged } = options;
    // Uses Google whatever the map type. The chosen place is brought back into the zone, since it
    // changes what the page shows.
    const google = await this.google();
    await google.suggestPlaces(input, componentRestrictions, (place) =>
      this.zone.run(() => placeChanged(place)),
    );
  }

  private async google() {
    const google = await import('./google-map');
    google.configure(this.provider.gmapKey ?? '', this.provider.language);
    return google;
  }
}
