import { decodeOrKeep } from '../../../model/links';

/** The path and the query of the page to return to. */
export function splitPage(page: string): { path: string; query: Record<string, string> } {
  const [path, query = ''] = page.split('?');
  const pairs = query
    .split('&')
    .map((pair) => pair.split('='))
    .filter(([name]) => name)
    // Every escape: the router would escape one that is left once more, and a table's key with a "+" would be another key.
    .map(([name, ...value]) => [decodeOrKeep(name), decodeOrKeep(value.join('='))]);
  return { path, query: Object.fromEntries(pairs) };
}
