export type Changes = Record<string, unknown>;

function isRecord(value: unknown): value is Changes {
  return !!value && typeof value === 'object' && !Array.isArray(value);
}

/** A copy with the changes laid over it one after the other: records are merged at every depth, all else is replaced. */
export function changed<T extends object>(record: T, ...changes: (Changes | undefined)[]): T {
  const result = { ...record } as Changes;
  for (const [field, value] of changes.flatMap((change) => Object.entries(change ?? {}))) {
    const before = result[field];
    result[field] = isRecord(before) && isRecord(value) ? changed(before, value) : value;
  }
  return result as T;
}
