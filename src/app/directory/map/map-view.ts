import type { LngLat } from './places';

export const ZOOM = 16;

export interface MapPin {
  moveTo(lngLat: LngLat): void;
}

/** A drawn map, whoever provides it. It calls back outside the zone. */
export interface MapView {
  setCenter(lngLat: LngLat): void;
  onDragStart(listener: () => void): void;
  onCenterMoved(listener: (center: LngLat) => void): void;
  addPin(draggable: boolean, lngLat: LngLat, onDragEnd: (lngLat: LngLat) => void): MapPin;
  remove(): void;
}
