const names: Partial<Record<string, string>> = { zh: 'zh-Hant', 'zh-cn': 'zh-Hans' };

/** The name by which browsers, screen readers and maps know a language of the app. */
export function isoLangCode(language?: string): string {
  return names[language ?? ''] ?? (language || 'en');
}
