import type { Position } from '../../core/context/directory-context';

export type MapType = 'Grab' | 'Google';

/** A position as a provider takes it: "Grab" as longitude and latitude, "Google" as a record. */
export type LngLat = [lng: number, lat: number] | { lat: number; lng: number };

/** A place of the address search. */
export interface SearchedPlace {
  Label?: string;
  AddressNumber?: string;
  Street?: string;
  Municipality?: string;
  SubRegion?: string;
  PostalCode?: string;
  Geometry?: { Point?: [lng: number, lat: number] };
}

/** A place of the web map. */
export interface GeocodedPlace {
  formatted_address?: string;
  address_components?: { long_name: string; types: string[] }[];
  geometry?: { location?: { lat(): number; lng(): number } };
}

/** It has the fields of the provider that found it. */
export type Place = SearchedPlace & GeocodedPlace;

export type PinnedPlace = Place & { lat: number; lng: number };

export interface Suggestion {
  Place: SearchedPlace;
}

export function formatLocationData(mapType: MapType, { latitude, longitude }: Position): LngLat {
  return mapType === 'Grab' ? [longitude, latitude] : { lat: latitude, lng: longitude };
}

export function positionOf(lngLat: LngLat): Position {
  const [longitude, latitude] = Array.isArray(lngLat) ? lngLat : [lngLat.lng, lngLat.lat];
  return { latitude, longitude };
}

export function placeText(place: Place): string {
  return place.Label ?? place.formatted_address ?? '';
}

/** None for a text that was typed without choosing a suggestion. */
export function placePosition({ Geometry, geometry }: Place): Position | null {
  if (Geometry?.Point) return positionOf(Geometry.Point);
  const point = geometry?.location;
  return point ? { latitude: point.lat(), longitude: point.lng() } : null;
}

/** What a place knows of an address, by the names of the address form's fields. */
export function placeFields(place: Place): Record<string, string> {
  const part = (type: string) =>
    place.address_components?.find(({ types }) => types.includes(type))?.long_name;
  const line = placeText(place);
  const road = place.Street ?? part('route');
  const number = place.AddressNumber ?? part('street_number');
  return {
    line,
    street: road ? [number, road].filter(Boolean).join(' ') : line.split(',')[0],
    city: place.Municipality ?? place.SubRegion ?? part('locality') ?? '',
    postal: place.PostalCode ?? part('postal_code') ?? '',
  };
}
