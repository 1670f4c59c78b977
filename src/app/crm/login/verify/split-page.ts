/** The path and the query of the page to return to. */
export function splitPage(page: string): { path: string; query: Record<string, string> } {
  const [path, query = ''] = page.split('?');
  const pairs = query
    .split('&')
    .map((pair) => pair.split('='))
    .filter(([name]) => name)
    .map(([name, ...value]) => [decode(name), decode(value.join('='))]);
  return { path, query: Object.fromEntries(pairs) };
}

/** Every escape: the router would escape one that is left once more, and a table's key with a "+" would be another key. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
