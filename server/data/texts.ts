/** English, Chinese and Japanese; a single text serves all languages. */
export type Texts = string | readonly [en: string, zh: string, ja: string];

/** The fields of one text, as the app looks them up: `name`, `name_zh`, `name_ja`. */
export function texts(field: string, value: Texts): Record<string, string> {
  if (typeof value === 'string') return { [field]: value };
  const [en, zh, ja] = value;
  return { [field]: en, [`${field}_zh`]: zh, [`${field}_zh-cn`]: zh, [`${field}_ja`]: ja };
}
