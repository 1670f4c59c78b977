/** Marks of what the guest has seen, by id. */
export type SeenMap = Record<string, boolean>;

/** A stored value as a map; anything else than a record counts as nothing seen. */
export function asSeenMap(stored: unknown): SeenMap {
  return stored && typeof stored === 'object' && !Array.isArray(stored) ? (stored as SeenMap) : {};
}
