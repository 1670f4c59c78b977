import type { FormFieldRecord } from '../../../model/forms/form-fields';

type Fields = readonly FormFieldRecord[] | null | undefined;
type Values = object | null | undefined;

export function isOneLineAddress(fields: Fields): boolean {
  return !!fields?.some(({ name }) => name === 'line');
}

/** What is still to be asked: the required fields without a value, and the note. */
export function openAddressFields(fields: Fields, address: Values): FormFieldRecord[] {
  return typedFields(fields).filter((field) => field.name === 'note' || isMissing(field, address));
}

/** Whether the rider has all that the brand asks for. */
export function checkAddress(fields: Fields, address: Values): boolean {
  return !typedFields(fields).some((field) => isMissing(field, address));
}

/** The map fills in the others. An address in one line lacks only its note, if anything. */
function typedFields(fields: Fields): FormFieldRecord[] {
  const isOneLine = isOneLineAddress(fields);
  return (fields ?? []).filter(({ name, autofill }) => (isOneLine ? name === 'note' : name && !autofill));
}

function isMissing({ name, required }: FormFieldRecord, address: Values): boolean {
  return !!required && ((address as Record<string, unknown> | null | undefined)?.[name] ?? '') === '';
}
