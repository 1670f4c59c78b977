import type { IncomingHttpHeaders, IncomingMessage, OutgoingHttpHeaders } from 'node:http';

/** What a handler gets: the body is the form's or the JSON's record, whichever was sent. An uploaded file is an `Upload` in it. */
export interface ApiRequest {
  method: string;
  path: string;
  params: Record<string, string>;
  query: URLSearchParams;
  body: Record<string, unknown>;
  headers: IncomingHttpHeaders;
}

export class Upload {
  constructor(
    readonly name: string,
    readonly type: string,
    readonly bytes: Buffer,
  ) {}
}

/** An answer that is no JSON. */
export class Reply {
  constructor(
    readonly body: string | Buffer,
    readonly headers: OutgoingHttpHeaders,
    readonly status = 200,
  ) {}

  /** Values from the request go into the page through `escapeHtml`. */
  static page(html: string, headers: OutgoingHttpHeaders = {}): Reply {
    return new Reply(html, { 'content-type': 'text/html; charset=utf-8', ...headers });
  }

  static script(code: string | Buffer): Reply {
    return new Reply(code, { 'content-type': 'text/javascript; charset=utf-8' });
  }

  static text(words: string): Reply {
    return new Reply(words, { 'content-type': 'text/plain; charset=utf-8' });
  }

  /** The browser goes on by GET, also after a form. */
  static redirect(location: string): Reply {
    return new Reply('', { location }, 303);
  }
}

/** The whole answer: nearly always `{ data }`, else a `Reply`. */
export type Handler = (request: ApiRequest) => object | Promise<object>;

/** Method and path; a part of the path in braces becomes a parameter: "GET /api/v1/menu/store/{id}.json". */
export type Routes = Record<string, Handler>;

/** A refusal; the app shows `message` and tells cases apart by `errorCode`. */
export class ApiError extends Error {
  constructor(
    readonly status: number,
    readonly errorCode: string,
    message: string,
    /** A second sentence: what to do about it. */
    readonly summary?: string,
  ) {
    super(message);
  }
}

const MAX_BODY = 1_000_000;
const MAX_UPLOAD = 5_000_000;

async function readParts(bytes: Buffer, type: string): Promise<Record<string, unknown>> {
  const form = await new Response(new Uint8Array(bytes), { headers: { 'content-type': type } })
    .formData()
    .catch(() => {
      throw new ApiError(400, 'BAD_FORM', 'The upload is not readable.');
    });
  const parts = [...form].map(async ([name, value]) => [
    name,
    typeof value === 'string'
      ? value
      : new Upload(value.name, value.type, Buffer.from(await value.arrayBuffer())),
  ]);
  return Object.fromEntries(await Promise.all(parts));
}

export async function readBody(request: IncomingMessage): Promise<Record<string, unknown>> {
  const type = request.headers['content-type'] ?? '';
  const hasParts = type.startsWith('multipart/');
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    if (size > (hasParts ? MAX_UPLOAD : MAX_BODY))
      throw new ApiError(413, 'TOO_LARGE', 'The request is too large.');
    chunks.push(chunk);
  }
  if (hasParts) return readParts(Buffer.concat(chunks), type);
  const text = Buffer.concat(chunks).toString();
  if (!text) return {};
  if (!type.includes('json')) return Object.fromEntries(new URLSearchParams(text));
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

export function compileRoutes(tables: Routes[]): Route[] {
  const known = new Set<string>();
  return tables
    .flatMap((table) => Object.entries(table))
    .map(([name, handler]) => {
      if (known.has(name)) throw new Error(`Two handlers for ${name}`);
      known.add(name);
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

export function escapeHtml(value: unknown): string {
  return text(value).replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);
}
