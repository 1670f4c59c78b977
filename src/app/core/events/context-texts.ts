import type { TranslateService } from '@ngx-translate/core';

type Texts = Parameters<TranslateService['setTranslation']>[1];

/** Lays the context's own texts over those of a language that is already loaded: a language with texts would not load its file. */
export function mergeContextTexts(
  textService: TranslateService,
  translations: Record<string, unknown> | undefined,
  language: string,
): void {
  const texts = translations?.[language];
  if (texts && textService.getTranslations(language))
    textService.setTranslation(language, texts as Texts, true);
}
