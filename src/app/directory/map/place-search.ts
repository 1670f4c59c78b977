import { edition } from '../../core/config/edition';
import { abortAfter } from '../../core/platform/abort-after';
import type { Suggestion } from './places';

const TIME_OUT = 20_000;

/** Where and with which key the address search and its map are reached. */
export interface SearchAccess {
  region?: string;
  apiKey?: string;
}

function address(host: string, path: string, { region = '', apiKey = '' }: SearchAccess): string {
  return `${host.replace('{region}', encodeURIComponent(region))}${path}?key=${encodeURIComponent(apiKey)}`;
}

export function mapStyleAddress(mapName: string, access: SearchAccess): string {
  return address(edition.hosts.maps, `/maps/v0/maps/${encodeURIComponent(mapName)}/style-descriptor`, access);
}

/** Not through the data service: that would hand the guest's session to an outside host. */
export async function searchPlaces(
  by: 'text' | 'position',
  indexName: string,
  query: object,
  access: SearchAccess,
): Promise<{ Results?: Suggestion[] }> {
  const path = `/places/v0/indexes/${encodeURIComponent(indexName)}/search/${by}`;
  const response = await fetch(address(edition.hosts.places, path, access), {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(query),
    signal: abortAfter(TIME_OUT),
  });
  if (!response.ok) throw new Error(`The address search answered ${response.status}`);
  return (await response.json()) as { Results?: Suggestion[] };
}
