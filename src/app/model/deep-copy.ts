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
  if (Array.isArray(value)) {
    const list: unknown[] = [];
    copies.set(value, list);
    for (const element of value) {
      list.push(deepCopy(element, copies));
    }
    return list as T;
  }
  const copy = Object.create(Object.getPrototypeOf(value) as object) as Record<string, unknown>;
  copies.set(value, copy);
  for (const key of Object.keys(value)) {
    const field = (value as Record<string, unknown>)[key];
    // Most fields are plain values, and a long menu has very many.
    copy[key] = typeof field === 'object' ? deepCopy(field, copies) : field;
  }
  return copy as T;
}
