/** The path and the query of the page to return to. Escapes of the signs that structure an address stay as they are. */
export function splitPage(page: string): { path: string; query: Record<string, string> } {
  const [path, query = ''] = page.split('?');
  const pairs = decode(query)
    .split('&')
    .map((pair) => pair.split('='))
    .filter(([name]) => name)
    .map(([name, ...value]) => [name, value.join('=')]);
  return { path, query: Object.fromEntries(pairs) };
}

function decode(text: string): string {
  try {
    return decodeURI(text);
  } catch {
    return text;
  }
}
