export interface DocumentAddress {
  collection: string;
  id: string;
}

/** Which database a status URL belongs to. */
export interface Project {
  projectId: string;
  apiKey?: string;
}

const segmentsOf = (url: string) => url.split('?')[0].split('/');

/** The document that a status URL means: a path of the database's own API, or one of the backend's (".../order/7.json"). */
export function documentAddress(url: string): DocumentAddress {
  const segments = segmentsOf(url);
  const at = segments.indexOf('documents');
  if (at >= 0) {
    const collection = segments[at + 1] ?? '';
    return { collection, id: segments[segments.indexOf(collection) + 1] ?? '' };
  }
  const name = segments.at(-3) ?? '';
  return {
    collection: name.charAt(0).toUpperCase() + name.slice(1),
    id: (segments.at(-1) ?? '').replace(/\.json$/, ''),
  };
}

export function projectOf(url: string | null | undefined): Project | null {
  if (!url) return null;
  const segments = segmentsOf(url);
  const at = segments.indexOf('projects');
  const projectId = at >= 0 ? segments[at + 1] : undefined;
  if (!projectId) return null;
  const apiKey = new URLSearchParams(url.split('?')[1]).get('apiKey');
  return { projectId, ...(apiKey && { apiKey }) };
}
