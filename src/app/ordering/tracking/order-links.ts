import type { RoutingService } from '../../core/routing/routing.service';

/** The home page that fits the source address, with that address's own query. */
export function homeLink(routing: RoutingService, source: string, withoutStore: boolean): string {
  const [path, homeQuery] = routing.getHome(source, withoutStore);
  const query = objectToParams({ ...routing.paramsToObject(source), ...homeQuery });
  return query ? `${path}?${query}` : path;
}

function objectToParams(record: Record<string, string | number | boolean | null | undefined>): string {
  return Object.entries(record)
    .flatMap(([key, value]) => (value ? `${encodeURIComponent(key)}=${encodeURIComponent(value)}` : []))
    .join('&');
}
