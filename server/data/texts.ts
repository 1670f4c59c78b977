/** English, Chinese and Japanese; a single text serves all languages. */
export type Texts = string | readonly [en: string, zh: string, ja: string];

/** The fields of one text, as the app looks them up: `name`, `name_zh`, `name_ja`. */
export function texts<F extends string>(field: F, value: Texts): Record<F, string> {
  const [en, zh, ja] = typeof value === 'string' ? [value] : value;
  return { [field]: en, ...(zh && { [`${field}_zh`]: zh, [`${field}_ja`]: ja }) } as Record<F, string>;
}
