import { signal } from '@angular/core';
import type { Region, SearchRecord } from '../../model/store/search-record';

const byName = (regions: Region[]) =>
  [...regions].sort((a, b) => Number(a.name > b.name) - Number(a.name < b.name));
const holds = (region: Region, city: Region | null) => !!region.subs?.some(({ id }) => id === city?.id);

/** A province and one of its cities. Each change answers the search that it stands for. */
export class RegionChoice {
  readonly regions: Region[];
  readonly allSubregions: Region[];
  /** The cities that are offered now. */
  readonly subregions = signal<Region[]>([]);
  readonly selectedRegion = signal<Region | null>(null);
  readonly selectedSubRegion = signal<Region | null>(null);

  constructor(regions: Region[]) {
    this.regions = regions.map((region) => ({ ...region, subs: byName(region.subs ?? []) }));
    this.allSubregions = byName(regions.flatMap(({ subs }) => subs ?? []));
    this.subregions.set(this.allSubregions);
  }

  /** To try changes on. */
  copy(): RegionChoice {
    const copy = new RegionChoice(this.regions);
    copy.take(this.record());
    return copy;
  }

  take({ selectedRegion = null, selectedSubRegion = null }: Partial<SearchRecord>): void {
    this.selectedRegion.set(selectedRegion);
    this.selectedSubRegion.set(selectedSubRegion);
    this.subregions.set(selectedRegion?.subs ?? this.allSubregions);
  }

  onSelectRegion(selectedRegion: Region): SearchRecord {
    const city = this.selectedSubRegion();
    this.take({ selectedRegion, selectedSubRegion: holds(selectedRegion, city) ? city : null });
    return this.record(selectedRegion);
  }

  onClearRegion(): SearchRecord {
    this.take({});
    return { ...this.record(), clearRegion: true };
  }

  onSelectSubRegion(city: Region): SearchRecord {
    this.take({
      selectedRegion: this.regions.find((region) => holds(region, city)),
      selectedSubRegion: city,
    });
    return this.record(city);
  }

  onClearSubRegion(): SearchRecord | null {
    this.selectedSubRegion.set(null);
    const region = this.selectedRegion();
    return region && this.record(region);
  }

  private record(centre?: Region): SearchRecord {
    return {
      type: 'region',
      keyword: null,
      useCurrentLocation: false,
      lat: centre?.latitude ?? null,
      lng: centre?.longitude ?? null,
      selectedRegion: this.selectedRegion(),
      selectedSubRegion: this.selectedSubRegion(),
    };
  }
}
