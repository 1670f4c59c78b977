/** Copies what a document gives onto a service; a field of the document never takes the place of an operation. */
export function copyFields(target: object, source: object): void {
  const fields = target as Record<string, unknown>;
  for (const [name, value] of Object.entries(source))
    if (name !== '__proto__' && typeof fields[name] !== 'function') fields[name] = value;
}
