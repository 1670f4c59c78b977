import type { RoutingService } from '../../core/routing/routing.service';
import { type Query, objectToParams } from '../../model/query-text';

/** The home page that fits the source address, with that address's own query. */
export function homeLink(routing: RoutingService, source: string): string {
  const [path, homeQuery] = routing.getHome(source);
  return withQuery(path, { ...routing.paramsToObject(source), ...homeQuery });
}

/** Empty values are left out. */
export function withQuery(path: string, record: Query): string {
  const query = objectToParams(record);
  return query ? `${path}?${query}` : path;
}
