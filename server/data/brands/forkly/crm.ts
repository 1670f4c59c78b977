/** The loyalty programme. */
export const crm = { id: 1, type: 'standard', features: [] as string[], modes: [] as string[] };
