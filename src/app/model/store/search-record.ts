/** A province with its cities, or one of those. */
export interface Region {
  id: number | string;
  name: string;
  title?: string;
  code?: string;
  latitude?: number;
  longitude?: number;
  subs?: Region[];
}

/** What a guest looks for stores by. */
export interface SearchRecord {
  type: 'keyword' | 'postal' | 'region' | 'useCurrentLocation';
  /** The words, or the postal code. */
  keyword?: string | null;
  useCurrentLocation?: boolean;
  lat?: number | null;
  lng?: number | null;
  selectedRegion?: Region | null;
  selectedSubRegion?: Region | null;
  clearRegion?: boolean;
}
