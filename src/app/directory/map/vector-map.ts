import maplibre from 'maplibre-gl/dist/maplibre-gl-csp.js';
import { type MapView, ZOOM } from './map-view';
import type { LngLat } from './places';

/** Fails without WebGL, or when the style can't be had. */
export async function drawVectorMap(container: HTMLElement, style: string, center: LngLat): Promise<MapView> {
  maplibre.setWorkerUrl(new URL('assets/map/maplibre-gl-csp-worker.js', document.baseURI).href);
  const map = new maplibre.Map({
    container,
    style,
    center,
    zoom: ZOOM,
    dragRotate: false,
    touchPitch: false,
  });
  try {
    await new Promise((resolve, reject) => {
      void map.once('style.load', resolve);
      // Later failures are single tiles: the map goes on without them.
      map.on('error', ({ error }) => reject(error));
    });
  } catch (error) {
    map.remove();
    throw error;
  }
  return {
    setCenter: (lngLat) => map.setCenter(lngLat),
    onDragStart: (listener) => map.on('dragstart', listener),
    onCenterMoved: (listener) => map.on('move', () => listener(map.getCenter().toArray())),
    addPin(draggable, lngLat, onDragEnd) {
      const color = getComputedStyle(container).getPropertyValue('--P');
      const pin = new maplibre.Marker({ draggable, color }).setLngLat(lngLat).addTo(map);
      pin.on('dragend', () => onDragEnd(pin.getLngLat().toArray()));
      return { moveTo: (to) => pin.setLngLat(to) };
    },
    remove: () => map.remove(),
  };
}
