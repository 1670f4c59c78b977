import type { IncomingHttpHeaders, IncomingMessage } from 'node:http';

/** What a handler gets: the body is the form's or the JSON's record, whichever was sent. */
export interface ApiRequest {
  method: string;
  path: string;
  params: Record<string, string>;
  query: URLSearchParams;
  body: Record<string, unknown>;
  headers: IncomingHttpHeaders;
}

/** The whole answer: nearly always `{ data }`. */
export type Handler = (request: ApiRequest) => object;

/** Method and path; a part of the path in braces becomes a parameter: "GET /api/v1/menu/store/{id}.json". */
export type Routes = Record<string, Handler>;

/** A refusal; the app shows `message` and tells cases apart by `errorCode`. */
export class ApiError extends Error {
  constructor(
    readonly status: number,
    readonly errorCode: string,
    message: string,
  ) {
    super(message);
  }
}

const MAX_BODY = 1_000_000;

export async function readBody(request: IncomingMessage): Promise<Record<string, unknown>> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    if (size > MAX_BODY) throw new ApiError(413, 'TOO_LARGE', 'The request is too large.');
    chunks.push(chunk);
  }
  const text = Buffer.concat(chunks).toString();
  if (!text) return {};
  if (!request.headers['content-type']?.includes('json'))
    return Object.fromEntries(new URLSearchParams(text));
  try {
    const value: unknown = JSON.parse(text);
    if (value && typeof value === 'object' && !Array.isArray(value)) return value as Record<string, unknown>;
  } catch {
    // refused below
  }
  throw new ApiError(400, 'BAD_JSON', 'The request is not a JSON object.');
}

interface Route {
  method: string;
  pattern: RegExp;
  handler: Handler;
}

export function compileRoutes(routes: Routes): Route[] {
  return Object.entries(routes).map(([name, handler]) => {
    const [method = '', path = ''] = name.split(' ');
    const pattern = path.replaceAll('.', '\\.').replace(/\{(\w+)\}/g, '(?<$1>[^/]+?)');
    return { method, pattern: new RegExp(`^${pattern}$`), handler };
  });
}

export function findRoute(
  routes: Route[],
  method: string,
  path: string,
): { handler: Handler; params: Record<string, string> } {
  const here = routes.filter((route) => route.pattern.test(path));
  if (!here.length) throw new ApiError(404, 'UNKNOWN_PATH', `Nothing is served at ${path}.`);
  const route = here.find((candidate) => candidate.method === method);
  if (!route) throw new ApiError(405, 'WRONG_METHOD', `${method} is not served at ${path}.`);
  return { handler: route.handler, params: { ...route.pattern.exec(path)?.groups } };
}

/** A text field of a query or a body; numbers count as texts. */
export function text(value: unknown): string {
  return typeof value === 'string' ? value : typeof value === 'number' ? String(value) : '';
}
