/** A copy that shares nothing with the original. Records keep their classes; what was shared or circular inside stays so. */
export function deepCopy<T>(value: T, copies = new Map<object, object>()): T {
  if (typeof value !== 'object' || value === null) {
    return value;
  }
  const known = copies.get(value);
  if (known) {
    return known as T;
  }
  if (value instanceof Date) {
    return new Date(value) as T;
  }
  const copy = Array.isArray(value) ? [] : Object.create(Object.getPrototypeOf(value));
  copies.set(value, copy);
  for (const key of Object.keys(value)) {
    copy[key] = deepCopy((value as Record<string, unknown>)[key], copies);
  }
  return copy;
}
