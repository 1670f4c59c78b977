/** Copies the fields that hold something: not an empty text, 0 or false. */
export function copySet<T extends object>(target: T, record: Partial<T>, fields: readonly (keyof T)[]): T {
  for (const field of fields) {
    const value = record[field];
    if (value) {
      target[field] = value;
    }
  }
  return target;
}
