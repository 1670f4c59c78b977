/// <reference types="google.maps" />
import { importLibrary, setOptions } from '@googlemaps/js-api-loader';
import { type MapView, ZOOM } from './map-view';
import { type GeocodedPlace, type LngLat, positionOf } from './places';

/**
 * Kept at module level because every map and search on the page shares one loader.
 */
let isConfigured = false;

/** The script takes its key and language once for the whole page. */
export function configure(key: string, language?: string): void {
  // Has to run before the first importLibrary call. A later call with another key or language
  // changes nothing.
  if (!isConfigured) setOptions({ key, language, libraries: ['places'] });
  isConfigured = true;
}

function literal(lngLat: LngLat): google.maps.LatLngLiteral {
  const { latitude, longitude } = positionOf(lngLat);
  return { lat: latitude, lng: longitude };
}

/**
 * Draws the map and returns it behind the provider-neutral interface. Both libraries load side by
 * side, and a failure of either rejects.
 */
export async function drawGoogleMap(container: HTMLElement, center: LngLat): Promise<MapView> {
  const [{ Map }, { Marker }] = await Promise.all([importLibrary('maps'), importLibrary('marker')]);
  const map = new Map(container, {
    center: literal(center),
    zoom: ZOOM,
    gestureHandling: 'greedy',
    mapTypeControl: false,
    fullscreenControl: false,
    streetViewControl: false,
    zoomControl: false,
  });
  // Gathers the listeners of the map and its pins, so that `remove` can detach them together.
  const listeners: google.maps.MapsEventListener[] = [];
  // The map's centre or a pin's position can be missing, and then nothing is reported. Google's
  // accessor methods are turned into plain numbers here.
  const report = (point: google.maps.LatLng | null | undefined, listener: (lngLat: LngLat) => void) =>
    point && listener({ lat: point.lat(), lng: point.lng() });
  return {
    setCenter: (lngLat) => map.setCenter(literal(lngLat)),
    onDragStart: (listener) => listeners.push(map.addListener('dragstart', listener)),
    onCenterMoved: (listener) =>
      listeners.push(map.addListener('center_changed', () => report(map.getCenter(), listener))),
    addPin(draggable, lngLat, onDragEnd) {
      const pin = new Marker({ map, draggable, position: literal(lngLat) });
      listeners.push(pin.addListener('dragend', () => report(pin.getPosition(), onDragEnd)));
      return { moveTo: (to) => pin.setPosition(literal(to)) };
    },
    // A Google map has no destroy method, so its listeners are detached and the container is
    // emptied for the next drawing.
    remove() {
      for (const listener of listeners) listener.remove();
      container.replaceChildren();
    },
  };
}

/**
 * Gives the first result, or undefined for an empty list. A failed request rejects and is left to
 * the caller.
 */
export async function placeAt(lat: number, lng: number): Promise<GeocodedPlace | undefined> {
  const { Geocoder } = await importLibrary('geocoding');
  return (await new Geocoder().geocode({ location: { lat, lng } })).results[0];
}

/**
 * Google draws the list under the input itself; only the place finally chosen comes back through
 * `placeChanged`.
 */
export async function suggestPlaces(
  input: HTMLInputElement,
  componentRestrictions: { country: string } | undefined,
  placeChanged: (place: GeocodedPlace) => void,
): Promise<void> {
  const { Autocomplete } = await importLibrary('places');
  // Limits what `getPlace` returns to the address parts, the position and the text.
  const fields = ['address_components', 'geometry', 'formatted_address'];
  const autocomplete = new Autocomplete(input, { componentRestrictions, fields });
  // Also fires when the guest presses Enter without choosing a suggestion. Such a place has just a
  // name and no geometry, so the receiver must cope with a missing position.
  autocomplete.addListener('place_changed', () => placeChanged(autocomplete.getPlace()));
}
