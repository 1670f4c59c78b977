import type { ContextRecord } from '../../model/page-global';

/** With a script and a region at most: browsers write no time in what they can't read as a language. */
const CODE = /^[a-z]{2,3}(-[a-z]{4})?(-([a-z]{2}|\d{3}))?$/;

/** The language that the page's address asks for. It becomes part of a file name, so only a language code counts. */
export function addressLanguage(): string | null {
  const code = new URLSearchParams(location.search).get('locale')?.toLowerCase() ?? '';
  return CODE.test(code) ? code : null;
}

/** A language counts when the context offers it, or names no list; one from the address needs no offer. */
export function isOffered(language: string, context: Pick<ContextRecord, 'languages'>): boolean {
  return !context.languages || context.languages.includes(language) || language === addressLanguage();
}
