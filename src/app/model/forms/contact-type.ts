import type { FormsRecord } from './form-fields';

export type ContactType = 'email' | 'phone';

interface Programme {
  crm?: { verificationType?: string };
  form?: FormsRecord;
}

/** What a programme's codes prove: one of the two that new members can fill in, unless `asked` names it. */
export function contactTypeOf({ crm, form }: Programme, asked?: unknown): ContactType {
  if (asked === 'email' || asked === 'phone') return asked;
  const types: ContactType[] = crm?.verificationType === 'email' ? ['email', 'phone'] : ['phone', 'email'];
  return types.find((type) => form?.regFields?.some(({ name }) => name === type)) ?? types[0];
}
