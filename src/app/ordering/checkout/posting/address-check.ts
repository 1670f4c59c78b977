export interface AddressField {
  name?: string;
  required?: boolean;
  /** The map fills it in. */
  autofill?: boolean;
}

/** Whether the rider has all that the brand asks for. An address in one line lacks only its note, if anything. */
export function checkAddress(
  fields: AddressField[] | null | undefined,
  address: object | null | undefined,
): boolean {
  const isOneLine = fields?.some(({ name }) => name === 'line');
  const values = (address ?? {}) as Record<string, unknown>;
  return (fields ?? [])
    .filter(({ name, autofill }) => (isOneLine ? name === 'note' : name && !autofill))
    .every(({ name = '', required }) => !required || (values[name] ?? '') !== '');
}
